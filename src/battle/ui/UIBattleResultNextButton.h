// The buttons below a result: to the next step, and at the end to play the quest again or to its skill eggs.
#pragma once
#include "engine/Widgets.h"
#include "quest/widgets/UIQuestEggEditBtn.h"
#include "ui/base/ButtonLatch.h"

namespace UIBattle {

class UIBattleResultNextButton : public engine::Component {
    COMPONENT(UIBattleResultNextButton, engine::Component)
    void OnNextButton() { m_Buttons.Press(BtnKind::Next); }
    void OnRetryButton() { m_Buttons.Press(BtnKind::Retry); }
    void OnEggGeneratorButton() { m_Buttons.Press(BtnKind::EggGenerator); }
    bool IsPush() const;  // or the back key
    bool IsRetryPush() const { return m_Buttons.IsTrig(BtnKind::Retry); }
    bool IsEggGeneratorPush() const { return m_Buttons.IsTrig(BtnKind::EggGenerator); }

    engine::Ref<engine::Button> m_NextBtn, m_RetryBtn;
    engine::Ref<OutGame::UIQuestEggEditBtn> m_EggGeneratorBtn;

private:
    MEMBER_ENUM(BtnKind, Next = 0, Retry, EggGenerator, Num)
    ButtonLatch<BtnKind> m_Buttons;
};

}  // namespace UIBattle
