// A group of entries of which one is chosen. Each entry has two buttons: one shows while it is chosen, the other while not.
#pragma once
#include "ui/widgets/UIRadioButton.h"

namespace UICommon {

class UIRadioButtonSwapElem : public engine::Component {
    COMPONENT(UIRadioButtonSwapElem, engine::Component)
    void SetVisible(bool isVisible);  // both buttons
    bool IsVisible() const;
    void SetStatus(bool isActive);

    engine::Ref<engine::Button> m_Active, m_Inactive;
};

class UIRadioButtonSwap : public RadioGroup<UIRadioButtonSwapElem> {
    COMPONENT(UIRadioButtonSwap, engine::Component)
protected:
    void Show(UIRadioButtonSwapElem& entry, bool isChosen) override { entry.SetStatus(isChosen); }
    void Listen(UIRadioButtonSwapElem& entry, std::function<void()> onPress) override;
};

}  // namespace UICommon
