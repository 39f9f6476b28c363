/*
 * Plays the battle's banners, alone or in sets of which one is shown. A set first loads its
 * prefabs in a fixed order; its Play methods then pick an index, Show activates that object and
 * hides the others, and the banner on it starts its animation. IsEnd asks the banner at the index
 * shown last, and Stop ends and hides the whole set. While a banner runs, its BackGuard object is
 * active.
 */
#include "battle/ui/UIBattleMsg.h"

#include "assets/PrefabLoader.h"
#include "engine/Template.h"

namespace UIBattle {

DESCRIBE(UIBattleMsgCommon) {
    d.Needs<engine::Animator>();
    FIELD(m_AnimatorStateName);
}
DESCRIBE(UIBattleMsgRemainTurn) {
    FIELD(m_DispModeNum);
    FIELD(m_DispModeLast);
    FIELD(m_NumTexts).Count(1);
}
DESCRIBE(UIBattleMsgAttack) { FIELD(m_CounterText); }
DESCRIBE(UIBattleMsgSpAttack) {
    FIELD(m_SpNameText_1);
    FIELD(m_SpNameText_2);
}
DESCRIBE(UIBattleMsgSet) {}
DESCRIBE(UIBattleMsgPhaseMsgCtrl) {}
DESCRIBE(UIBattleMsgAttackCtrl) {}

// ---- One banner --------------------------------------------------------------------------------------

void UIBattleMsgCommon::OnCreate() {
    if (auto animator = Owner().GetBelow<engine::Animator>()) m_UIAnimatorCtrl.emplace(animator, 0);
    else Log::Error("Not Found Animator");
    // Optional: later uses test for null, so a banner without this child still plays.
    m_BackGuard = Owner().FindChild("BackGuard");
    if (m_BackGuard) m_BackGuard->SetActive(false);
}
void UIBattleMsgCommon::Play() {
    if (m_UIAnimatorCtrl) m_UIAnimatorCtrl->Play(m_AnimatorStateName);
    if (m_BackGuard) m_BackGuard->SetActive(true);
}
void UIBattleMsgCommon::Stop() {
    if (m_UIAnimatorCtrl) m_UIAnimatorCtrl->Stop();
    if (m_BackGuard) m_BackGuard->SetActive(false);
}
void UIBattleMsgCommon::OnFrame() {
    // Takes the guard away when the animation ends by itself; Stop does it for a banner that is
    // cut short. Without an animator IsEnd is true, so the guard goes at the next frame.
    if (m_BackGuard && m_BackGuard->ActiveSelf() && IsEnd()) m_BackGuard->SetActive(false);
}

void UIBattleMsgRemainTurn::SetLast(bool isLast) {
    if (m_DispModeNum) m_DispModeNum->SetActive(!isLast);
    if (m_DispModeLast) m_DispModeLast->SetActive(isLast);
}
void UIBattleMsgRemainTurn::SetNumber(int number) {
    for (auto& text : m_NumTexts)
        if (text) text->Text = Str(number);
}

void UIBattleMsgAttack::OnCreate() {
    // The base finds the animator and the guard; without this call Play would have nothing to run.
    UIBattleMsgCommon::OnCreate();
    if (m_CounterText) m_CounterText->SetActive(false);
}
void UIBattleMsgAttack::Play(bool counter) {
    UIBattleMsgCommon::Play();
    if (m_CounterText) m_CounterText->SetActive(counter);
}
void UIBattleMsgSpAttack::Play(const std::string& spName) {
    // The base Play isn't virtual and takes no name: a call through UIBattleMsgCommon starts the
    // banner but leaves the texts as they were.
    UIBattleMsgCommon::Play();
    for (auto& text : {m_SpNameText_1, m_SpNameText_2})
        if (text) text->Text = spName;
}

// ---- Several -------------------------------------------------------------------------------------------

engine::Routine UIBattleMsgSet::Load(std::vector<std::string> paths) {
    for (auto& path : paths) {
        PrefabLoader loader;
        loader.LoadAsync(path);
        co_await loader.WaitAsync();
        auto prefab = loader.GetPrefabObject();
        // A failed load still takes its place as null, so the indexes hold: if the second path
        // fails, the third banner is still at 2.
        m_Obj.push_back(prefab ? engine::Instantiate(prefab->Root, &Owner()) : nullptr);
        if (m_Obj.back()) m_Obj.back()->SetActive(false);
        else Log::Error("m_Obj=null ", path);
    }
}
engine::Ref<engine::SceneObject> UIBattleMsgSet::Show(size_t i) {
    // Stored even when out of range; IsEnd then finds no object and returns true.
    m_Current = i;
    for (size_t j = 0; j < m_Obj.size(); ++j)
        if (m_Obj[j]) m_Obj[j]->SetActive(i == j);
    return i < m_Obj.size() ? m_Obj[i] : nullptr;
}
bool UIBattleMsgSet::IsEnd() {
    auto obj = m_Current < m_Obj.size() ? m_Obj[m_Current] : nullptr;
    auto banner = obj ? obj->Get<UIBattleMsgCommon>() : nullptr;
    return !banner || banner->IsEnd();
}
void UIBattleMsgSet::Stop() {
    for (auto& obj : m_Obj) {
        if (!obj) continue;
        if (auto banner = obj->Get<UIBattleMsgCommon>()) banner->Stop();
        obj->SetActive(false);
    }
}

engine::Routine UIBattleMsgPhaseMsgCtrl::InitAsync() {
    return Load({"UI/Battle/BattleMsg/pfb_ui_BattleMsg_PhaseMsg_1P", "UI/Battle/BattleMsg/pfb_ui_BattleMsg_PhaseMsg_2P",
                 "UI/Battle/BattleMsg/pfb_ui_BattleMsg_PhaseMsg_NPC"});
}
void UIBattleMsgPhaseMsgCtrl::Play(PlayingPhase playingPhase) {
    // The phase is the index, so the paths in InitAsync have to stand in the order of
    // PlayingPhase.
    auto obj = Show(static_cast<size_t>(playingPhase));
    if (auto banner = obj ? obj->Get<UIBattleMsgCommon>() : nullptr) banner->Play();
}

engine::Routine UIBattleMsgAttackCtrl::InitAsync() {
    return Load({"UI/Battle/BattleMsg/pfb_ui_BattleMsg_Attack_1P", "UI/Battle/BattleMsg/pfb_ui_BattleMsg_Attack_2P",
                 "UI/Battle/BattleMsg/pfb_ui_BattleMsg_SpAttack_1P", "UI/Battle/BattleMsg/pfb_ui_BattleMsg_SpAttack_2P"});
}
void UIBattleMsgAttackCtrl::PlayAttackMsg(PlayerSide half, bool counter) {
    auto obj = Show(half == PlayerSide::Player ? 0 : 1);
    if (auto banner = obj ? obj->Get<UIBattleMsgAttack>() : nullptr) banner->Play(counter);
}
void UIBattleMsgAttackCtrl::PlaySpAttackMsg(PlayerSide half, const std::string& spName) {
    // The special banners follow the two normal ones in InitAsync: 2 for Player, 3 for any other
    // side.
    auto obj = Show(half == PlayerSide::Player ? 2 : 3);
    if (auto banner = obj ? obj->Get<UIBattleMsgSpAttack>() : nullptr) banner->Play(spName);
}

}  // namespace UIBattle
