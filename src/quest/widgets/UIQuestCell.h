// A quest as a banner with the time that is left, and the list of them.
#pragma once
#include "quest/QuestRecords.h"
#include "ui/lists/UIScrollListView.h"

namespace UICommon {
class UIIcon;
}

namespace OutGame {

class UIQuestCell : public UICommon::UIScrollListCellBase<QuestCellData> {
    COMPONENT(UIQuestCell, UICommon::UIScrollListCellBase<QuestCellData>)
    MEMBER_ENUM(CELL_BTN_KIND, NONE = -1, BUTTON, NUM)
    using UIScrollListCellBase::SetUpCell;
    void SetUpCell(const Shared<QuestCellData>& data) override;
    void Update_Disp() override;

    engine::Ref<engine::Label> m_Title, m_TimeLimit, m_BalloonTitle, m_BalloonText;
    engine::Ref<UICommon::UIIcon> m_Banner;
    engine::Ref<engine::SceneObject> ref_Balloon, m_Badge;
};

class UIQuestDailyScrollListView : public UICommon::UIScrollListView<QuestCellData> {
    COMPONENT(UIQuestDailyScrollListView, UICommon::UIScrollListView<QuestCellData>)
};

}  // namespace OutGame
