// Makes icons and labels of a button follow its tints when it is pressed or disabled.
#pragma once
#include "engine/Graphics.h"
#include "engine/Widgets.h"

namespace UICommon {

class UIButtonColorSync : public engine::Component, public engine::PressHandler, public engine::HoverHandler {
    COMPONENT(UIButtonColorSync, engine::Component)
    bool CheckDisable();  // true: the button is disabled, and so look its graphics

    void OnCreate() override;
    void OnEnable() override;
    void OnPointerDown(const engine::PointerEvent& e) override;
    void OnPointerUp(const engine::PointerEvent& e) override;
    void OnPointerEnter(const engine::PointerEvent& e) override;
    void OnPointerExit(const engine::PointerEvent& e) override;

    List<engine::Ref<engine::Graphic>> m_TargetImages;
    float m_EnterTime = 0.1f, m_ExitTime = 0.2f;  // of the fades, in seconds

private:
    void ChangeColor();  // to the pressed tint
    void DefaultColor();
    void SetColors(const std::vector<engine::Color>& colors);
    void StartFade(std::vector<engine::Color> goals, float seconds);
    engine::Routine Fade(std::vector<engine::Color> goals, float seconds);
    std::vector<engine::Color> m_DefaultColors;
    bool m_IsPressed = false;
};

}  // namespace UICommon
