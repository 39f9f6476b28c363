// Strengthening the special attack: the chart, and the result with the attack before and after.
#pragma once
#include "labo/parts/UILaboChart.h"
#include "labo/parts/UILaboItemSlotCtrl.h"
#include "labo/parts/UILaboPair.h"
#include "outgame/ScreenKind.h"

namespace OutGame {

class UILaboStrengthenSpParam : public engine::Component {
    COMPONENT(UILaboStrengthenSpParam, engine::Component)
    void Init(const Shared<CharaData>& kaiju);  // none: "-"

    engine::Ref<UICommon::UITextCtrl> SP_NAME;
    engine::Ref<UICommon::UITextFraction> LEVEL;
    engine::Ref<UICommon::UITextCtrl> POWER, ref_Description;
};

class UILaboStrengthenSpChart : public UILaboChart {
    COMPONENT(UILaboStrengthenSpChart, UILaboChart)
    MEMBER_ENUM(BTN_KIND, NONE = -1, BASE_SELECT, DETAIL, NUM)

    engine::Ref<UILaboItemSlotCtrl> ADD_SELECT;
    engine::Ref<UILaboStrengthenSpParam> BEFORE_STATUS, AFTER_STATUS;
};

// A bar that leads back. It decides nothing yet.
class UILaboStrengthenSp : public UICommon::UIOutGameBase {
    COMPONENT(UILaboStrengthenSp, UICommon::UIOutGameBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, DECIDE, RETURN, NUM)
    OutGameDef::SCREEN_KIND GetClickBtn();  // where the tapped button leads, or NONE
    void OnStart() override;
};

class UILaboStrengthenSpResult : public UILaboPair<UILaboStrengthenSpParam> {
    COMPONENT(UILaboStrengthenSpResult, UILaboPair<UILaboStrengthenSpParam>)
    MEMBER_ENUM(BTN_KIND, NONE = -1, OK, NUM)
};

}  // namespace OutGame
