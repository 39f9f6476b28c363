/*
 * Puts counts, phase panels and the wipe's animation states on the screen. The setters write
 * straight to their labels and objects; only the wipe needs OnCreate first, which finds the
 * animator that Play uses.
 */
#include "battle/ui/UIBattleInfo.h"
#include "ui/base/Show.h"

namespace UIBattle {

DESCRIBE(UIBattleTurnCount) {
    FIELD(m_CountText);
    FIELD(m_PanelObj).Entries<PlayingPhase>().Hidden();
}
DESCRIBE(UIBattleItemBox) { FIELD(m_IconObj).Entries<ICON_TYPE>().Text("0"); }
DESCRIBE(UIBattleDropItemEffect) {
    d.Needs<engine::Animator>();
    FIELD(m_CountRoot);
    FIELD(m_Text_Count);
}
DESCRIBE(UIBattleWipeAttackScreen) {
    d.Needs<engine::Animator>();
    FIELD(m_StateName_IN_LtoR);
    FIELD(m_StateName_IN_RtoL);
    FIELD(m_StateName_OUT_LtoR);
    FIELD(m_StateName_OUT_RtoL);
}

void UIBattleTurnCount::SetCount(int count) { Write(m_CountText, std::clamp(count, 0, 999)); }
void UIBattleTurnCount::ChangePlayingPhase(PlayingPhase phase) {
    // A phase that matches no index hides the whole list.
    for (size_t i = 0; i < m_PanelObj.size(); ++i) Show(m_PanelObj[i], static_cast<int>(i) == Idx(phase));
}

void UIBattleItemBox::SetCount(ICON_TYPE icon_type, int count) {
    // A negative type becomes a huge size_t, so this one test covers both ends.
    if (auto i = static_cast<size_t>(icon_type); i < m_IconObj.size()) Write(m_IconObj[i], count);
}
void UIBattleDropItemEffect::SetCount(int count, bool isVisibleCount) {
    Write(m_Text_Count, count);
    Show(m_CountRoot, isVisibleCount);
}

void UIBattleWipeAttackScreen::OnCreate() {
    // Without an animator Play does nothing and IsEnd is true, so a wipe that can't run holds
    // nobody up.
    if (auto animator = Owner().GetBelow<engine::Animator>(true)) m_UIAnimatorCtrl.emplace(animator, 0);
    else Log::Error("Not Found Animator");
}
void UIBattleWipeAttackScreen::Play(const std::string& state) {
    if (m_UIAnimatorCtrl) m_UIAnimatorCtrl->Play(state);
}

}  // namespace UIBattle
