// A button with an animated look for each of its states.
#pragma once
#include "ui/base/UIOutGameBase.h"

namespace OutGame {

class UILaboButton : public UICommon::UIOutGameBtnBase {
    COMPONENT(UILaboButton, UICommon::UIOutGameBtnBase)
    MEMBER_ENUM(STATE, NONE = -1, IDLE, PRESS, ENABLE, NUM)  // ENABLE is the look without it
    void SetButtonState(STATE state) { m_State = state; }
    void SetEnable(bool flag) override;
    void OnClick() override;
    void OnPress() { SetButtonState(STATE::PRESS); }
    void OnExit() { SetButtonState(STATE::IDLE); }
    void OnCreate() override;
    void OnFrame() override;

private:
    STATE m_State = STATE::NONE;
    std::unique_ptr<UIAnimatorCtrl> m_AnimCtrl;
};

}  // namespace OutGame
