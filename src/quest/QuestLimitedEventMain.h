// The quests of running events.
#pragma once
#include "quest/QuestBannerMain.h"
#include "quest/widgets/UIQuestCell.h"

namespace OutGame {

class QuestLimitedEventMain : public QuestBannerMain<UIQuestDailyScrollListView, QuestCellData> {
    using Banners = QuestBannerMain<UIQuestDailyScrollListView, QuestCellData>;
    COMPONENT(QuestLimitedEventMain, Banners)
    QuestLimitedEventMain();

private:
    engine::Wait<bool> Prepare() override;
    void OnChosen(const Shared<QuestCellData>& cell) override;
    engine::Wait<bool> AskProgress(QuestKind kind);
    engine::Routine OpenQuest(Shared<QuestCellData> cell);
};

}  // namespace OutGame
