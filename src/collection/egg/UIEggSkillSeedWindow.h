// Chooses the skill seed that is set in a blank egg.
#pragma once
#include "collection/UIItemScrollCell.h"
#include "collection/egg/UIEggEditSeedCell.h"
#include "ui/base/UIWindowBase.h"

namespace OutGame {

class UIEggSkillSeedWindow : public UICommon::UIWindowBase {
    COMPONENT(UIEggSkillSeedWindow, UICommon::UIWindowBase)
    MEMBER_ENUM(BTN_KIND, NONE = -1, CLOSE, BUY_ORDER, SET_ORDER, NUM)
    struct Held {
        RewardType m_Type = RewardType::None;
        u64 m_Id = 0;  // 0: nothing is held
    };
    void Open(u64 blankEggId, const std::string& anim);
    Held Update();  // once a frame: takes a tap, and tells what to show the details of
    BTN_KIND GetClickBtn() { return ClickBtn<BTN_KIND>(); }
    const Shared<EggEditSeedCellData>& GetSelectSkillSeedData() const { return m_Set; }  // none until one is chosen

    engine::Ref<UIEggEditSeedCell> m_UIPreviewSeed;
    engine::Ref<UIItemScrollListView> ref_ScrollView;

private:
    void Preview(const Shared<EggEditSeedCellData>& data);
    void Choose(const Shared<ItemCellData>& seed);
    u64 m_BlankEggId = 0;
    Shared<ItemCellData> m_Chosen;
    Shared<EggEditSeedCellData> m_Set;
};

}  // namespace OutGame
