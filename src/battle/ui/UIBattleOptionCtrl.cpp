#include "battle/ui/UIBattleOptionCtrl.h"

#include "engine/AltText.h"
#include "ui/base/Show.h"

namespace UIBattle {

DESCRIBE(UIBattleOptionCtrl) {
    FIELD(m_OptionBtnList).Entries<BTN_KIND>();
    FIELD(m_SpeedText).Inside("SPEED_UP").Text("x1");
}

void UIBattleOptionCtrl::OnCreate() {
    for (size_t i = 0; i < m_OptionBtnList.size(); ++i)
        if (auto& button = m_OptionBtnList[i]) button->OnClick.Add([this, i] { m_Clicks.Press(static_cast<BTN_KIND>(i)); });
}
void UIBattleOptionCtrl::ChangeDispMode(DISP_MODE mode) {
    bool isAllowed = m_DispMode != DISP_MODE::TUTORIAL || mode == DISP_MODE::TUTORIAL2 || mode == DISP_MODE::GELDA_SP_SELECT;
    if (mode == DISP_MODE::NONE || !isAllowed) return;
    m_IsAutoPlayHidden = m_IsAutoPlayHidden && mode == m_DispMode;  // a scene asks for its mode again when it begins
    m_DispMode = mode;
    m_IsChange = true;
}
void UIBattleOptionCtrl::OnEnable() {
    if (m_DispMode == DISP_MODE::TUTORIAL) ShowMode();
}
void UIBattleOptionCtrl::OnFrame() {
    if (m_IsChange) ShowMode();
}

void UIBattleOptionCtrl::ShowMode() {
    // For each button whether it is shown (capital) and takes taps ('+').
    constexpr std::array<const char*, 9> Modes = {
        "M+C+R+s+a+k+t+",  // OPERATION_PHASE
        "M+C+R+S+A+k+T+",  // FIELD
        "M-C-R-S-A+K-t-",  // ATTACK_PREDICTION
        "M-C+R+S+A+k-T-",  // ATTACK_AFTER
        "M-C+R+S+A+k-T-",  // BOOT_SKILL
        "m+c+r+s+A+K+t+",  // FULL_SCREEN
        "M-C+R+S+A-k+T-",  // GELDA_SP_SELECT
        "m-c-r-s-a-k-t-",  // TUTORIAL
        "M-C-r-S-A+k-t-",  // TUTORIAL2
    };
    m_IsChange = false;
    const char* mode = Modes[static_cast<size_t>(m_DispMode)];
    for (size_t i = 0; i < m_IsIdle.size(); ++i)
        SetBtnStatus(static_cast<BTN_KIND>(i), mode[2 * i] < 'a', mode[2 * i + 1] == '+' && !m_IsIdle[i]);
    if (m_IsAutoPlayHidden) SetBtnStatus(BTN_KIND::AUTO_PLAY, false, false);
}
void UIBattleOptionCtrl::SetIdle(BTN_KIND kind, bool isIdle) {
    m_IsChange |= std::exchange(m_IsIdle[static_cast<size_t>(kind)], isIdle) != isIdle;
}
void UIBattleOptionCtrl::SetBtnStatus(BTN_KIND kind, bool is_visible, bool is_enable) {
    auto i = static_cast<size_t>(kind);
    if (i >= m_OptionBtnList.size() || !m_OptionBtnList[i]) return;
    m_OptionBtnList[i]->Owner().SetActive(is_visible);
    m_OptionBtnList[i]->Interactable = is_enable;
}
engine::Ref<engine::SceneObject> UIBattleOptionCtrl::GetButtonObject(BTN_KIND kind) const {
    auto i = static_cast<size_t>(kind);
    return i < m_OptionBtnList.size() && m_OptionBtnList[i] ? &m_OptionBtnList[i]->Owner() : nullptr;
}
bool UIBattleOptionCtrl::IsBtnEnable(BTN_KIND kind) const {
    auto button = GetButtonObject(kind);
    return Owner().Active() && button && button->ActiveSelf() && button->Get<engine::Button>()->Interactable;
}

void UIBattleOptionCtrl::SetSpeed(int speed) {
    Write(m_SpeedText, Str("x", speed));
    if (m_SpeedText) m_SpeedText->Color = speed == 1 ? engine::Color(1, 1, 1) : engine::Color(1, 1, 0);
}
void UIBattleOptionCtrl::SetAutoPlay(bool isOn) {
    auto button = GetButtonObject(BTN_KIND::AUTO_PLAY);
    if (!button) return;
    engine::AltText::SetState(*button, isOn ? "on" : "");
    if (auto animator = button->Get<engine::Animator>()) animator->Play(isOn ? "on" : "off");
}

}  // namespace UIBattle
