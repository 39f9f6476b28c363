#include "ui/widgets/UIRadioButtonSwap.h"

#include "ui/base/Show.h"

namespace UICommon {

DESCRIBE(UIRadioButton) {
    FIELD(m_Buttons).Count(3);
    FIELD(m_DefaultON).On("m_Buttons/0");
}
DESCRIBE(UIRadioButtonSwap) {
    FIELD(m_Buttons).Count(2);
    FIELD(m_DefaultON).On("m_Buttons/0");
}
DESCRIBE(UIRadioButtonSwapElem) {
    FIELD(m_Active);
    FIELD(m_Inactive);
}

void UIRadioButtonSwap::Listen(UIRadioButtonSwapElem& entry, std::function<void()> onPress) {
    for (auto& button : {entry.m_Active, entry.m_Inactive})
        if (button) {
            button->OnClick.Add(onPress);
            engine::AltText::SetLook(button->Owner(), entry.Owner(), button == entry.m_Active ? "on" : "");
        }
}

void UIRadioButtonSwapElem::SetStatus(bool isActive) {
    if (!m_Active || !m_Inactive) return;
    m_Active->Owner().SetActive(isActive);
    m_Inactive->Owner().SetActive(!isActive);
}
void UIRadioButtonSwapElem::SetVisible(bool isVisible) {
    for (auto& button : {m_Active, m_Inactive}) Show(button, isVisible);
}
bool UIRadioButtonSwapElem::IsVisible() const {
    return m_Active && m_Inactive && (m_Active->Owner().ActiveSelf() || m_Inactive->Owner().ActiveSelf());
}

}  // namespace UICommon
