#include "labo/home/UILaboButton.h"

#include "core/ByName.h"

namespace OutGame {

DESCRIBE(UILaboButton) {
    d.Needs<engine::Animator>();
    METHOD(OnPress).On("OnPress");
    METHOD(OnExit).On("OnExit");
}

void UILaboButton::OnCreate() {
    Base::OnCreate();
    m_AnimCtrl = std::make_unique<UIAnimatorCtrl>(Get<engine::Animator>(), 0);
}
void UILaboButton::SetEnable(bool flag) {
    SetButtonState(flag ? STATE::IDLE : STATE::ENABLE);
    SetEnableInput(flag);
    if (auto pointer = Get<engine::EventTrigger>()) pointer->SetEnabled(flag);
}
void UILaboButton::OnClick() {
    Base::OnClick();
    SetButtonState(STATE::IDLE);
}
// Each look stands at its first frame.
void UILaboButton::OnFrame() {
    static constexpr ByName<STATE, const char*> m_AnimationClipName = {
        {STATE::IDLE, "idle"}, {STATE::PRESS, "press"}, {STATE::ENABLE, "disable"}};
    if (m_State != STATE::NONE) m_AnimCtrl->Play(m_AnimationClipName[m_State]);
}

}  // namespace OutGame
