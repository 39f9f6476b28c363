// A labelled button of the sort and filter windows, in one of four looks.
#pragma once
#include "engine/Graphics.h"
#include "engine/Widgets.h"

namespace UICommon {

class UISearchBtn : public engine::Component {
    COMPONENT(UISearchBtn, engine::Component)
    MEMBER_ENUM(BtnType, On = 0, Off, Disable, On_Blue, Num)

    void Init(const std::string& btnText);
    void SwitchBtn(BtnType btnType);
    void SetBttonAction(std::function<void()> action);  // after those that it has
    void ResetButtonAction();

    engine::Ref<engine::Label> m_BtnText;
    engine::Ref<engine::Button> m_Button;
    std::array<engine::Ref<engine::SceneObject>, static_cast<size_t>(BtnType::Num)> m_BtnTypeObj;  // the looks
};

}  // namespace UICommon
