// The parts of the screen that hands a skill from one kaiju to another.
#pragma once
#include "collection/UIKaijuListCell.h"
#include "labo/parts/UILaboChart.h"
#include "labo/parts/UILaboResultParam.h"
#include "labo/rules/Inheritance.h"
#include "labo/skill/UILaboSkillSlotCtrl.h"
#include "ui/dialogs/Dialogs.h"

namespace OutGame {

// One of the two, with its skills.
class UILaboTakeOverSkillSlot : public UILaboChart {
    COMPONENT(UILaboTakeOverSkillSlot, UILaboChart)
    MEMBER_ENUM(BTN_KIND, NONE = -1, SELECT, DETAIL, NUM)
    void Init(const Shared<CharaData>& kaiju, Labo::SlotUse use, int chosen, bool isCovered);

    engine::Ref<UICommon::UITextCtrl> KAIJU_NAME;
    engine::Ref<UILaboSkillSlotCtrl> SKILL_SLOT;
};

// Between them: the skill that goes, and the price.
class UILaboTakeOverSkillIndicator : public engine::Component {
    COMPONENT(UILaboTakeOverSkillIndicator, engine::Component)
    void Init(const std::string& skillName, const Labo::Plan& plan);  // without a name: none is chosen

    engine::Ref<engine::SceneObject> SKILL_SELECT;
    engine::Ref<UICommon::UITextCtrl> SKILL_READY, COST_MONEY;
};

class UILaboTakeOverSkillCaution : public UICommon::UIOutGameBase {
    COMPONENT(UILaboTakeOverSkillCaution, UICommon::UIOutGameBase)
    void SetCautionText(Labo::CautionType caution) { Write(m_CautionText, Labo::CautionText(caution)); }

    engine::Ref<UICommon::UITextCtrl> m_CautionText;
};

class UILaboTakeOverSkillParam : public engine::Component {
    COMPONENT(UILaboTakeOverSkillParam, engine::Component)
    void Init(const CharaData& kaiju, int slot);  // an empty slot: "-"

    engine::Ref<UICommon::UITextCtrl> SKILL_NAME;
    engine::Ref<UICommon::UITextFraction> LEVEL;
    engine::Ref<UICommon::UITextCtrl> DESCRIPTION;
};

// The last question: which skill goes, which one comes, and who is gone then.
class UILaboTakeOverSkillDialog : public UICommon::UISimpleDialog {
    COMPONENT(UILaboTakeOverSkillDialog, UICommon::UISimpleDialog)
    void SetDispSkillData(const Shared<CharaData>& to, int toSlot, const Shared<CharaData>& from, int fromSlot);

    engine::Ref<UILaboTakeOverSkillParam> IMPORT, OUTPUT;
    engine::Ref<UIKaijuListCell> tmpl_KaijuCell;
    engine::Ref<engine::SceneObject> ref_AttachPos;

private:
    engine::Ref<UIKaijuListCell> m_Icon;
};

class UILaboTakeOverSkillResult : public UILaboResultParam {
    COMPONENT(UILaboTakeOverSkillResult, UILaboResultParam)
    MEMBER_ENUM(BTN_KIND, NONE = -1, OK, NUM)

    engine::Ref<UICommon::UITextCtrl> ref_Title;
    engine::Ref<UILaboTakeOverSkillParam> m_ref_UILaboTakeOverSkillParam;
};

}  // namespace OutGame
