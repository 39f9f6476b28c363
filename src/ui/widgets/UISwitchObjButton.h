// A button with two looks, on and off: a tab, a mark that can be set. Lists of them say
//
//     FIELD(ref_BtnList).Entries<BTN_KIND>().Only<UICommon::UISwitchObjButton>();
#pragma once
#include "ui/base/UITabBar.h"

namespace UICommon {

class UISwitchObjButton : public UITabBtn {
    COMPONENT(UISwitchObjButton, UITabBtn)
    MEMBER_ENUM(STATE, NONE = -1, OFF, ON, NUM)

    void SetButtonState(STATE state);
    void SetOn(bool isOn) override { SetButtonState(isOn ? STATE::ON : STATE::OFF); }
    bool IsOn() const { return m_State == STATE::ON; }
    void SetEnable(bool enable) override;  // its input; enabled, it starts anew as off
    void OnClick() override;
    void OnPress();
    void OnPointerExit() { SetButtonState(STATE::OFF); }

    std::array<engine::Ref<engine::SceneObject>, static_cast<size_t>(STATE::NUM)> ref_BtnObj;  // the looks
    bool ref_IsSelf = false;  // another click turns it off; else the screen does

private:
    STATE m_State = STATE::NONE;
};

}  // namespace UICommon
