// Strengthening a skill: the chart, and the result with the skill before and after.
#pragma once
#include "labo/parts/UILaboChart.h"
#include "labo/parts/UILaboItemSlotCtrl.h"
#include "labo/parts/UILaboPair.h"
#include "labo/skill/UILaboSkillSlotCtrl.h"
#include "ui/widgets/SpriteSet.h"

namespace OutGame {

class UILaboStrengthenSkillParam : public engine::Component {
    COMPONENT(UILaboStrengthenSkillParam, engine::Component)
    // None of either: "-". Without its level where there is no such one.
    void Init(const Shared<CharaData>& kaiju, const Shared<CharaData::SkillParam>& skill, bool hasLevel);

    engine::Ref<UICommon::UITextCtrl> SKILL_NAME;
    engine::Ref<UICommon::UITextFraction> LEVEL;
    engine::Ref<UICommon::UITextCtrl> DESCRIPTION;
    engine::Ref<engine::SceneObject> AWAKENING_LABEL;
    engine::Ref<engine::Image> AWAKENING_MARK;

private:
    void ShowAwakening(Skill::UniqueSkillStep step);
    UICommon::SpriteSet<Skill::UniqueSkillStep> m_Marks{{"", "UI/Common/Icon/IconAwake/Materials/img_ui_IconAwake/img_ui_IconAwake_01",
                                                         "UI/Common/Icon/IconAwake/Materials/img_ui_IconAwake/img_ui_IconAwake_02"}};
};

class UILaboStrengthenSkillChart : public UILaboChart {
    COMPONENT(UILaboStrengthenSkillChart, UILaboChart)
    MEMBER_ENUM(BTN_KIND, NONE = -1, BASE_SELECT, DETAIL, MORE, NUM)

    engine::Ref<UILaboSkillSlotCtrl> SKILL_SLOT_LIST;
    engine::Ref<UILaboItemSlotCtrl> ADD_SELECT;
    engine::Ref<UILaboStrengthenSkillParam> BEFORE_STATUS, AFTER_STATUS;
    engine::Ref<engine::SceneObject> CAUTION_SKILL_SELECT;
};

class UILaboStrengthenSkillResult : public UILaboPair<UILaboStrengthenSkillParam> {
    COMPONENT(UILaboStrengthenSkillResult, UILaboPair<UILaboStrengthenSkillParam>)
    MEMBER_ENUM(BTN_KIND, NONE = -1, OK, MORE, NUM)
};

}  // namespace OutGame
