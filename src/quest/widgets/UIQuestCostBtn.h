// Buttons that tell what a battle costs, and the one that leads back from a battle that isn't fought.
#pragma once
#include "ui/base/UIOutGameBase.h"
#include "ui/widgets/UITextCtrl.h"

namespace OutGame {

class UIQuestCostBtn : public UICommon::UIOutGameBtnBase {
    COMPONENT(UIQuestCostBtn, UICommon::UIOutGameBtnBase)
    engine::Ref<UICommon::UITextCtrl> Ref_Cost;
};

class UIQuestBattleDummy : public UICommon::UIOutGameBase {
    COMPONENT(UIQuestBattleDummy, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, TO_DIFFICULTY, NUM)
    void OnStart() override { SetupButton(); }
};

}  // namespace OutGame
