#include "battle/ui/UIBattleCommands.h"

#include "engine/Clock.h"
#include "ui/base/Show.h"

namespace UIBattle {

DESCRIBE(UIBattleSpSelectRadioBtn) {
    FIELD(m_Buttons).Entries<CMD_KIND>();
    FIELD(m_DefaultON).On("m_Buttons/0");
    FIELD(m_Telop).Hidden();
    METHOD(OnToggleButton).Button();
    METHOD(OnBlockerButton);
}
DESCRIBE(UIBattleCommandBtns) { FIELD(BattleBtnList); }
DESCRIBE(UIBattleWaitCmdPopup) { FIELD(BattleBtnList).Entries<CMD_KIND>(); }
DESCRIBE(UIAttackSelect) { FIELD(BattleBtnList).Entries<CMD_KIND>(); }
DESCRIBE(UIBattleCmdPopup) { FIELD(BattleBtnList).Entries<CMD_KIND>(); }
DESCRIBE(UIBattleSpSelectCmdPopup) { FIELD(BattleBtnList).Entries<CMD_KIND>(); }
DESCRIBE(UIBattleSpDecision) { FIELD(BattleBtnList).Entries<CMD_KIND>(); }

// ---- Which attack ------------------------------------------------------------------------------------

void UIBattleSpSelectRadioBtn::Init() {
    SetTelopActive(false);
    m_IsTelopViewed = false;
}
void UIBattleSpSelectRadioBtn::SetBtnActive(CMD_KIND kind, bool isActive) {
    auto i = static_cast<size_t>(kind);
    if (i >= m_Buttons.size() || !m_Buttons[i]) return;
    if (isActive) SetActiveButton(m_Current);
    else m_Buttons[i]->SetVisible(false);
}
void UIBattleSpSelectRadioBtn::OnToggleButton() {
    m_IsAnyPush = true;
    auto next = GetKind() == CMD_KIND::HISSATSU ? CMD_KIND::ATTACK : CMD_KIND::HISSATSU;
    auto i = static_cast<size_t>(next);
    if (i >= m_Buttons.size() || !m_Buttons[i] || !m_Buttons[i]->IsVisible()) return;
    SetSelectKind(next);
    m_IsChangedByToggle = true;
}
void UIBattleSpSelectRadioBtn::SetTelopActive(bool isActive) {
    if (isActive && m_IsTelopViewed) return;
    if (isActive) m_IsTelopViewed = true;
    m_TelopDispTime = isActive ? TELOP_DISP_TIME : 0;
    ::Show(m_Telop, isActive);
}
void UIBattleSpSelectRadioBtn::OnUpdate() {
    Base::OnUpdate();
    m_IsChangedByToggle = false;
    if (m_TelopDispTime > 0 && (m_TelopDispTime -= engine::Time::DeltaTime()) <= 0) ::Show(m_Telop, false);
}

// ---- Commands ----------------------------------------------------------------------------------------

void UIBattleCommandBtns::OnCreate() {
    for (size_t i = 0; i < BattleBtnList.size(); ++i)
        if (auto& button = BattleBtnList[i]) button->OnClick.Add([this, i] { m_Kind = static_cast<int>(i); });
}
void UIBattleCommandBtns::Init() {
    m_Kind = -1;
    for (auto& button : BattleBtnList)
        if (button) button->Interactable = true;
}
void UIBattleCommandBtns::SetBtnActive(int kind, bool flag) {
    if (auto button = GetButtonObject(kind)) button->Get<engine::Button>()->Interactable = flag;
}
engine::Ref<engine::SceneObject> UIBattleCommandBtns::GetButtonObject(int kind) const {
    auto i = static_cast<size_t>(kind);
    return i < BattleBtnList.size() && BattleBtnList[i] ? &BattleBtnList[i]->Owner() : nullptr;
}

}  // namespace UIBattle
