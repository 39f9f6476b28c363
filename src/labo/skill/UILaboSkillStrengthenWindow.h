// Several levels of a skill or of the special attack at once.
#pragma once
#include "collection/rules/DetailRules.h"
#include "labo/parts/UISmallItemCell.h"
#include "labo/rules/Skills.h"
#include "labo/skill/UILaboStrengthenSkill.h"
#include "labo/skill/UILaboStrengthenSp.h"
#include "ui/base/UIWindowBase.h"
#include "ui/widgets/UICounter.h"

namespace OutGame {

class UILaboSkillStrengthenWindow : public UICommon::UIWindowBase {
    COMPONENT(UILaboSkillStrengthenWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, Cancel, Ok, Max, More, Num)
    void SetupDisplay(const Shared<User::UserCharaData>& kaiju, int slot);
    const Labo::SkillPlan& Plan() const { return m_Plan; }  // as it shows
    const UIDetail::MoreText& More() const { return m_More; }
    int GetSelectLevel() const { return m_Counter->m_PlayCount; }
    Row<DB::DBItem> TappedItem();
    void OnFrame() override;

    engine::Ref<UICommon::UITextCtrl> m_Title, m_BeforeLevelText, m_CostNum;
    engine::Ref<UICommon::UICounter> m_UICounter;
    engine::Ref<UILaboStrengthenSkillParam> m_SkillParam;
    engine::Ref<UILaboStrengthenSpParam> m_SpParamBefore, m_SpParamAfter;
    engine::Ref<UISmallItemScrollListView> m_ScrollView;

private:
    void UpdateDisplay();
    Shared<User::UserCharaData> m_Kaiju;
    int m_Slot = Labo::NoSlot;
    Shared<UICommon::UICounter::Data> m_Counter = Shared<UICommon::UICounter::Data>::Make();
    Labo::SkillPlan m_Plan;
    UIDetail::MoreText m_More;
};

}  // namespace OutGame
