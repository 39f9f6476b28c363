// One difficulty of a quest: its strength, opponents, challenges and cost; and the list of them.
#pragma once
#include "quest/QuestRecords.h"
#include "quest/widgets/UIQuestBtn.h"
#include "ui/lists/UIScrollListView.h"

namespace UICommon {
class UIGauge;
}

namespace OutGame {

class UIQuestChallenge;
class UIQuestEggEditBtn;

class UIQuestDifficultyCell : public UICommon::UIScrollListCellBase<QuestDifficultyCellData> {
    COMPONENT(UIQuestDifficultyCell, UICommon::UIScrollListCellBase<QuestDifficultyCellData>)
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, DETAIL, START_DEFAULT, START_BOOST, NUM)
    using UIScrollListCellBase::SetUpCell;
    void SetUpCell(const Shared<QuestDifficultyCellData>& data) override;
    void Update_Disp() override;

    engine::Ref<UICommon::UITextCtrl> m_Title, m_RecommendPower, m_Lock, m_CostDefault, m_CostBoost;
    std::array<engine::Ref<engine::Image>, 4> ref_Compatibility;  // by CompatibilityType, from the first on
    std::array<engine::Ref<UIQuestChallenge>, 3> ref_Challenges;
    engine::Ref<UICommon::UICounter> m_UICounter;
    engine::Ref<UICommon::UITextCtrl> ref_RemainHp, ref_MaxHp;
    List<engine::Ref<UICommon::UIGauge>> ref_UIGauges;  // by colour, the fullest first

private:
    engine::Ref<UIQuestBtn> Start(CELL_BTN_KIND btn);
    void ShowHp(const DispCharaData& data);
    void ShowCost(const UICommon::UICounter::Data& counter);
};

class UIQuestDifficultyScrollListView : public UICommon::UIScrollListView<QuestDifficultyCellData> {
    COMPONENT(UIQuestDifficultyScrollListView, UICommon::UIScrollListView<QuestDifficultyCellData>)
    void Init();
    void MakeItemDataList(const List<Shared<QuestDifficultyCellData>>& item_data_list) override;
    bool IsClickEggEdit() const { return m_IsClickEggEditBtn; }
    void OnLateFrame() override;

    engine::Ref<UIQuestEggEditBtn> m_EggEditBtn;
    engine::Ref<UICommon::UITextCtrl> m_SubTitle, m_TeamPower;

private:
    bool m_IsClickEggEditBtn = false;  // in this frame
};

}  // namespace OutGame
