#include "quest/widgets/UIQuestCell.h"

#include "../TestWorld.h"
#include "../ui/MakeWidget.h"

using namespace engine;
using OutGame::QuestCellData;
using OutGame::UIQuestDailyScrollListView;

TEST(QuestCellTest, TellsHowLongTheQuestIsStillOpen) {
    struct Case {
        TimeSpan left;
        bool isPeriodDisplay;
        const char* text;
    };
    auto list = MakeWidget<UIQuestDailyScrollListView>();
    for (auto& [left, isPeriodDisplay, text] : {Case{TimeSpan(2, 3, 0, 0), true, "残り2日"},
                                                {TimeSpan(0, 23, 59, 0), true, "残り23時間"},
                                                {TimeSpan(0, 0, 45, 30), true, "残り45分"},
                                                {TimeSpan(-1, 0, 0, 0), true, "残り0分"},
                                                {TimeSpan(2, 0, 0, 0), false, "期間なし"}}) {
        auto quest = Shared<QuestCellData>::Make();
        quest->m_Title = "経験の[LF]洞窟";
        quest->m_LimitTime = Time::DeviceNow() + left;
        quest->m_IsPeriodDisplay = isPeriodDisplay;
        list->MakeItemDataList({quest});
        EXPECT_TRUE(Driver::Sees(text)) << text;
        EXPECT_TRUE(Driver::Sees("経験の洞窟"));
    }
}

TEST(QuestCellTest, TheTimeRunsWhileTheListIsOpen) {
    auto list = MakeWidget<UIQuestDailyScrollListView>();
    auto quest = Shared<QuestCellData>::Make();
    quest->m_LimitTime = Time::DeviceNow() + TimeSpan(0, 1, 0, 30);
    list->MakeItemDataList({quest});
    EXPECT_TRUE(Driver::Sees("残り1時間"));
    Driver::Wait(60);
    EXPECT_TRUE(Driver::Sees("残り59分"));
}
