// Raising the level limit: the chart, and the result with the level before and after.
#pragma once
#include "labo/parts/UILaboChart.h"
#include "labo/parts/UILaboItemSlotCtrl.h"
#include "labo/parts/UILaboPair.h"

namespace OutGame {

class UILaboLevelLimitUpParam : public UILaboResultParam {
    COMPONENT(UILaboLevelLimitUpParam, UILaboResultParam)
    MEMBER_ENUM(TEXT_KIND, NONE = -1, NOW_LEVEL, MAX_LEVEL, NUM)
    struct DispValue {
        int m_NowLevel = 0, m_MaxLevel = 0;
    };
    void Init(const DispValue& value);
};

class UILaboLevelLimitUpChart : public UILaboChart {
    COMPONENT(UILaboLevelLimitUpChart, UILaboChart)
    MEMBER_ENUM(BTN_KIND, NONE = -1, BASE_SELECT, DETAIL, NUM)

    engine::Ref<UILaboItemSlotCtrl> ADD_SELECT;
    engine::Ref<engine::SceneObject> MARK_ADD_OK;
    engine::Ref<UILaboLevelLimitUpParam> BEFORE_STATUS, AFTER_STATUS;
};

class UILaboLevelLimitUpResult : public UILaboPair<UILaboLevelLimitUpParam> {
    COMPONENT(UILaboLevelLimitUpResult, UILaboPair<UILaboLevelLimitUpParam>)
    void Init(const UILaboLevelLimitUpParam::DispValue& before, const UILaboLevelLimitUpParam::DispValue& after);
};

}  // namespace OutGame
