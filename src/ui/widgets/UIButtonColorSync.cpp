#include "ui/widgets/UIButtonColorSync.h"

#include "engine/Clock.h"

using engine::Color;
using engine::PointerEvent;

namespace UICommon {

DESCRIBE(UIButtonColorSync) {
    FIELD(m_TargetImages);
    FIELD(m_EnterTime);
    FIELD(m_ExitTime);
}

void UIButtonColorSync::OnCreate() {
    for (auto& image : m_TargetImages) m_DefaultColors.push_back(image ? image->Color : Color());
    CheckDisable();
}
void UIButtonColorSync::OnEnable() {
    if (!CheckDisable()) SetColors(m_DefaultColors);
}

bool UIButtonColorSync::CheckDisable() {
    auto button = Get<engine::Button>();
    if (!button || button->Interactable) return false;
    StopAllRoutines();
    SetColors(std::vector<Color>(m_TargetImages.size(), button->DisabledColor));
    return true;
}

// ---- The finger

void UIButtonColorSync::OnPointerDown(const PointerEvent&) {
    if (CheckDisable()) return;
    m_IsPressed = true;
    ChangeColor();
}
void UIButtonColorSync::OnPointerUp(const PointerEvent&) {
    if (CheckDisable()) return;
    m_IsPressed = false;
    DefaultColor();
}
void UIButtonColorSync::OnPointerEnter(const PointerEvent&) {
    if (m_IsPressed && !CheckDisable()) ChangeColor();
}
void UIButtonColorSync::OnPointerExit(const PointerEvent&) {
    if (m_IsPressed && !CheckDisable()) DefaultColor();
}

// ---- The fades

void UIButtonColorSync::ChangeColor() {
    if (auto button = Get<engine::Button>()) StartFade(std::vector<Color>(m_TargetImages.size(), button->PressedColor), m_EnterTime);
}
void UIButtonColorSync::DefaultColor() { StartFade(m_DefaultColors, m_ExitTime); }

void UIButtonColorSync::StartFade(std::vector<Color> goals, float seconds) {
    StopAllRoutines();
    if (IsActiveAndEnabled()) StartRoutine(Fade(std::move(goals), seconds));
}
engine::Routine UIButtonColorSync::Fade(std::vector<Color> goals, float seconds) {
    for (float t = 0; t < seconds; t += engine::Time::DeltaTime()) {
        for (size_t i = 0; i < std::min(m_TargetImages.size(), goals.size()); ++i)
            if (auto& image = m_TargetImages[i]) image->Color = Color::Lerp(image->Color, goals[i], t / seconds);
        co_await engine::NextFrame();
    }
    SetColors(goals);
}
void UIButtonColorSync::SetColors(const std::vector<Color>& colors) {
    for (size_t i = 0; i < m_TargetImages.size() && i < colors.size(); ++i)
        if (auto& image = m_TargetImages[i]) image->Color = colors[i];
}

}  // namespace UICommon
