// The quests for materials that are open today. A new day brings a new list.
#pragma once
#include "quest/QuestBannerMain.h"
#include "quest/widgets/UIQuestCell.h"

namespace OutGame {

class QuestDailyMain : public QuestBannerMain<UIQuestDailyScrollListView, QuestCellData> {
    using Banners = QuestBannerMain<UIQuestDailyScrollListView, QuestCellData>;
    COMPONENT(QuestDailyMain, Banners)
    QuestDailyMain();

private:
    engine::Wait<bool> Prepare() override;
    void OnLoaded() override;
    void OnUncovered() override;
    void OnChosen(const Shared<QuestCellData>& cell) override { Open(cell->m_QuestIds, cell->m_Title, SCREEN_KIND::QUEST__LEVEL_SELECT); }
    engine::Routine ReloadQuest();
};

}  // namespace OutGame
