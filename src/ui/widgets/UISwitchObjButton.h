// A button with two looks, on and off: a tab, a mark that can be set. Lists of them say
//
//     FIELD(ref_BtnList).Entries<BTN_KIND>().Only<UICommon::UISwitchObjButton>();
#pragma once
#include "ui/base/UIOutGameBase.h"

namespace UICommon {

class UISwitchObjButton : public UIOutGameBtnBase {
    COMPONENT(UISwitchObjButton, UIOutGameBtnBase)
    MEMBER_ENUM(STATE, NONE = -1, OFF, ON, NUM)

    void SetButtonState(STATE state);
    bool IsOn() const { return m_State == STATE::ON; }
    void BadgeAttach(const engine::Ref<engine::SceneObject>& badge);  // replaces the one before; none removes it
    void SetEnable(bool enable) override;                             // its input; enabled, it starts anew as off
    void OnClick() override;
    void OnPress();
    void OnPointerExit() { SetButtonState(STATE::OFF); }

    std::array<engine::Ref<engine::SceneObject>, static_cast<size_t>(STATE::NUM)> ref_BtnObj;  // the looks
    engine::Ref<engine::SceneObject> ref_BadgeAttach;
    bool ref_IsSelf = false;  // another click turns it off; else the screen does

protected:
    bool m_IsDispUpdate = false;

private:
    engine::Ref<engine::SceneObject> m_Badge;
    STATE m_State = STATE::NONE;
};

}  // namespace UICommon
