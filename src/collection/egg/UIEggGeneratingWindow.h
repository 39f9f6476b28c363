// Shows after a quest how far the seeds in the egg device have come.
#pragma once
#include "collection/egg/UIEggEditSeedCell.h"
#include "net/api/quest.h"
#include "ui/base/UIWindowBase.h"

namespace OutGame {

class UIEggGeneratingWindow : public UICommon::UIWindowBase {
    COMPONENT(UIEggGeneratingWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, CLOSE, TO_SKILL_EGG_GENERATOR, NUM)
    void Init(const List<Shared<webif::quest::skill_seed_progress_list_t>>& seeds, bool isToGenerator);  // whether a way leads there
    bool IsEditing() const { return ref_SkillSeedScrollView->DataCount() > 0; }
    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
    engine::Ref<UIEggEditSeedScrollListView> ref_SkillSeedScrollView;
};

}  // namespace OutGame
