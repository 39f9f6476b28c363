// The buttons below a result: to the next step, and at the end to play the quest again.
#pragma once
#include "engine/Widgets.h"
#include "ui/base/ButtonLatch.h"

namespace UIBattle {

class UIBattleResultNextButton : public engine::Component {
    COMPONENT(UIBattleResultNextButton, engine::Component)
    void OnNextButton() { m_Buttons.Press(BtnKind::Next); }
    void OnRetryButton() { m_Buttons.Press(BtnKind::Retry); }
    bool IsPush() const;  // or the back key
    bool IsRetryPush() const { return m_Buttons.IsTrig(BtnKind::Retry); }
    void ResetButton() { m_Buttons.Clear(); }
    void OnFrame() override { m_Buttons.Update(); }

    engine::Ref<engine::Button> m_NextBtn, m_RetryBtn;

private:
    MEMBER_ENUM(BtnKind, Next = 0, Retry, Num)
    ButtonLatch<BtnKind> m_Buttons;
};

}  // namespace UIBattle
