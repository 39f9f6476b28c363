// What is open, new and possible among the quests.
#include <gtest/gtest.h>

#include "../TestWorld.h"
#include "engine/Sort.h"
#include "engine/Str.h"
#include "masterdata/Table.h"
#include "net/Records.h"
#include "player/UserParam.h"
#include "quest/QuestRecords.h"
#include "quest/rules/Entry.h"
#include "quest/rules/Lists.h"
#include "quest/rules/Progress.h"
#include "quest/rules/Story.h"
#include "units/QuestParam.h"

using namespace Quest;
using namespace OutGame;
using QuestKind = ::QuestKind;

namespace {

DB::DBQuestHeadline Headline(u64 id, const char* title = "", const char* openDay = "0") {
    DB::DBQuestHeadline quest;
    quest.m_QuestID = id;
    quest.m_Title = title;
    quest.m_OpenDay = openDay;
    return quest;
}
Progress Played(const std::vector<u64>& quests) {
    auto answer = Shared<Progress::result_t>::Make();
    for (u64 id : quests) AddRecord(answer->quest_list).quest_id = id;
    return Progress(answer);
}
template <class Cells>
std::string Statuses(const Cells& cells) {
    std::string text;
    for (auto& cell : cells) text += Str(NameOf(cell->m_Status), cell->m_IsCursor ? "* " : " ");
    return text;
}

// Two chapters, the first with four battles; a third that only debug mode lists, and the tutorial's and the training's.
struct StoryRules : testing::Test {
    StoryRules() {
        std::vector<DB::DBQuestHeadline> quests{Headline(1000001011)};
        for (int battle : {1001001010, 1001001020, 1001002010, 1001002020, 1002001010, 1003001010})
            for (int difficulty : {1, 2, 3}) quests.push_back(Headline(static_cast<u64>(battle + difficulty)));
        quests[quests.size() - 3].m_IsDebug = quests[quests.size() - 2].m_IsDebug = quests.back().m_IsDebug = true;
        quests.push_back(Headline(1009001011));
        table = Table<DB::DBQuestHeadline>(quests);
        tree = DB::DBQuestHeadlineList(table).GetMainQuestList();
    }
    std::string Chapter(int no, const Progress& progress, u64 latest = 0) const {
        return Statuses(StoryCells(tree.At(no), no, progress, latest, false));
    }
    Table<DB::DBQuestHeadline> table;
    MainQuests tree;
};

}  // namespace

TEST_F(StoryRules, TheFirstBattleThatIsNotWonIsOpen) {
    EXPECT_EQ(Chapter(1, Played({})), "OPEN_1ST DISABLE DISABLE DISABLE ");
    EXPECT_EQ(Chapter(1, Played({1001001011})), "CLEAR OPEN_1ST DISABLE DISABLE ");
    // One that was won before another stays open, whatever lies between.
    EXPECT_EQ(Chapter(1, Played({1001001012, 1001002011}), 1001002011), "CLEAR OPEN_1ST OPEN_1ST* DISABLE ");
    EXPECT_EQ(Chapter(3, Played({})), "");
}

TEST_F(StoryRules, AChapterOpensWhenTheOneBeforeIsWon) {
    std::vector<u64> first{1001001011, 1001001021, 1001002012, 1001002021};
    auto walk = [this](const std::vector<u64>& played) { return WalkStory(tree, Played(played), false); };
    EXPECT_EQ(walk({}).m_AllChapterCount, 3);
    EXPECT_EQ(WalkStory(tree, Played({}), true).m_AllChapterCount, 4);
    EXPECT_EQ(walk({1001001011}).m_LatestChapter, 0);
    EXPECT_EQ(walk(first).m_LatestChapter, 1);

    // The player comes back to where he was, or sees what his last battle has opened.
    u64 before = walk({1001001011}).m_LatestQuest, now = walk(first).m_LatestQuest;
    EXPECT_EQ(FirstChapter(before, 0, 0), 1);
    EXPECT_EQ(FirstChapter(now, before, 1001002021), 2);
    EXPECT_EQ(FirstChapter(now, now, 1001002021), 1);
    EXPECT_EQ(FirstChapter(0, 0, 0), 1);

    EXPECT_TRUE(walk({1001001011, 1001001021}).m_IsNew);
    EXPECT_FALSE(walk({1001001011, 1001001021, 1001002011}).m_IsNew);
    EXPECT_TRUE(HasNewStory(tree, Played(first), false));
    EXPECT_TRUE(HasNewStory(tree, Played({1001001011, 1001001021, 1001002012, 1001002021, 1002001011}), false));
    EXPECT_FALSE(HasNewStory(tree, Played({1001001011, 1001001021, 1001002011, 1001002021, 1002001011}), false));
}

TEST_F(StoryRules, TheReportCountsChallengesOfAllDifficulties) {
    auto rate = [this](u64 challenges) {
        auto answer = Shared<Progress::result_t>::Make();
        for (int id : {1001001011, 1001001012, 1001001013}) {
            auto& quest = AddRecord(answer->quest_list);
            quest.quest_id = static_cast<u64>(id);
            for (int i = 0; i < 3 && challenges > 0; ++i, --challenges) AddRecord(quest.quest_challenge_list);
        }
        return StoryCells(tree.At(1), 1, Progress(answer), 0, false)[0]->m_Report;
    };
    EXPECT_EQ(rate(8).m_AchieveRate, 89);
    EXPECT_FALSE(rate(8).IsComplete());
    EXPECT_TRUE(rate(9).IsComplete());
    EXPECT_EQ(rate(0).m_Difficulty_Count, 3);
}

TEST(QuestLists, ADailyGroupHoldsWhatIsOpenToday) {
    Table<DB::DBQuestHeadline> table{Headline(1001001011, "物語"),
                                     Headline(2001001011, "日曜の初級", "1000000"),
                                     Headline(2001001012, "日曜の中級", "1000000"),
                                     Headline(2001001013, "土曜の上級", "0000001"),
                                     Headline(2001002011, "毎日", "1111111"),
                                     Headline(2001003011, "月曜", "0100000"),
                                     Headline(2001004011, "週末", "1000001"),
                                     Headline(2001004012, "月曜の終わり", "0100000")};
    // Title, number of difficulties, whether it is new, and the day on which it ends.
    auto shown = [&](int day, const std::vector<u64>& played = {}) {
        std::string text;
        for (auto& cell : DailyCells(DB::DBQuestHeadlineList(table), Played(played), DateTime(2021, 5, day, 23, 59, 0)))
            text += Str(cell->m_Title, cell->m_QuestIds.size(), cell->m_IsNew ? "!" : "", cell->m_LimitTime.Format("dd "));
        return text;
    };
    EXPECT_EQ(shown(2), "日曜の中級2!03 毎日1!03 週末1!03 ");  // a Sunday
    EXPECT_EQ(shown(3), "毎日1!04 月曜1!04 月曜の終わり1!04 ");
    EXPECT_EQ(shown(4, {2001001011}), "毎日1!05 ");
    EXPECT_EQ(shown(2, {2001001012, 2001002011, 2001004011}), "日曜の中級2!03 毎日103 週末103 ");
}

TEST(QuestLists, EventsStandByKindAndDate) {
    QuestCells cells;
    auto add = [&](QuestKind kind, u64 event, int day) {
        auto& cell = cells.emplace_back(Shared<QuestCellData>::Make());
        cell->m_QuestKind = kind;
        cell->m_EventId = event;
        cell->m_EventStartDateTime = DateTime(2021, 5, day, 0, 0, 0);
    };
    add(QuestKind::GrowthSupport, 7, 1);
    add(QuestKind::GrowthSupport, 6, 3);
    add(QuestKind::NewCharacter, 5, 9);
    add(QuestKind::Advent, 4, 2);
    add(QuestKind::Advent, 3, 4);
    engine::StableSort(cells, [](auto& a, auto& b) { return EventQuestComparer(*a, *b); });
    std::string order;
    for (auto& cell : cells) order += std::to_string(cell->m_EventId);
    EXPECT_EQ(order, "34567");
}

TEST(QuestLists, MarksOfHighDifficultyAreRed) {
    QuestCellData cell;
    cell.SetTitleAddColorTag("！高難度！底なしの海");
    EXPECT_EQ(cell.m_Title, "<color=red>！高難度！</color>底なしの海");
    cell.SetTitleAddColorTag(nullptr);  // changes nothing
    EXPECT_EQ(cell.GetTitleRemoveColorTag(), "！高難度！底なしの海");
}

TEST(QuestEntry, ADifficultyOpensWithTheOneBefore) {
    List<u64> ids{11, 12, 13};
    for (auto& [played, open] : std::vector<std::pair<std::vector<u64>, std::vector<bool>>>{
             {{}, {true, false, false}}, {{11}, {true, true, false}}, {{11, 12, 13}, {true, true, true}}, {{5}, {true, false, false}}})
        EXPECT_EQ(OpenDifficulties(Played(played), ids), open);
}

TEST(QuestEntry, AnUnknownChallengeChangesNothing) {
    auto answer = Shared<Progress::result_t>::Make();
    auto& cleared = AddRecord(answer->quest_list);
    cleared.quest_id = 11;
    for (int id : {103, 999, 101}) AddRecord(cleared.quest_challenge_list).quest_challenge_id = static_cast<u64>(id);
    QuestParam quest;
    quest.m_QuestID = 11;
    quest.m_Challenge1ConditionID = 101;
    quest.m_Challenge2ConditionID = 102;
    quest.m_Challenge3ConditionID = 103;
    EXPECT_EQ(AchievedChallenges(Progress(answer), quest, false), (std::array{true, false, true}));
}

TEST(QuestEntry, AnyRunningEventHalvesTheStamina) {
    DateTime now(2021, 5, 2, 0, 0, 0);
    auto event = [&](u64 id, EventType type, double from, double to) {
        return User::EventData{id, type, now.AddDays(from), now.AddDays(to)};
    };
    auto half = event(1, EventType::MainQuestStamina_1l2, -1, 1), gold = event(2, EventType::MainQuestGold_x2, -1, 2),
         over = event(3, EventType::MainQuestStamina_1l2, -2, -1), rare = event(4, EventType::RareCharaPickup, -2, 3),
         other = event(5, EventType::RareCharaPickup, -2, 1);
    auto cost = [&](QuestKind kind, int stamina, const std::vector<User::EventData>& events) {
        QuestParam quest;
        quest.m_QuestKind = Idx(kind);
        quest.m_NeedAP = stamina;
        return NeedValue(quest, RunningBonuses(events, 0, now));
    };
    EXPECT_EQ(cost(QuestKind::Main, 20, {half, gold, over}), 10);
    EXPECT_EQ(cost(QuestKind::Main, 5, {half}), 2);
    EXPECT_EQ(cost(QuestKind::Main, 1, {half}), 1);  // never for free
    EXPECT_EQ(cost(QuestKind::Main, 20, {over, gold}), 20);
    EXPECT_EQ(cost(QuestKind::Factor, 20, {half}), 1);  // an attempt

    EXPECT_EQ(BonusText(RunningBonuses({half, gold, rare}, 0, now)), "ゴールド量2倍 05/04 00:00まで");
    EXPECT_EQ(BonusText(RunningBonuses({half, other, rare, gold}, 4, now)), "レア怪獣出現中 05/05 00:00まで");
    EXPECT_EQ(BonusText(RunningBonuses({over}, 0, now)), "");
}

TEST(QuestEntry, TheFirstObstacleIsTold) {
    Entry free{.m_CharaNum = 5, .m_CharaStorageMax = 6, .m_NeedValue = 10, .m_PossibleValue = 10};
    Entry all{.m_IsEventOver = true, .m_IsDayOver = true, .m_CharaNum = 6, .m_CharaStorageMax = 6, .m_NeedValue = 10, .m_PossibleValue = 9};
    EXPECT_EQ(CheckEntry(free), EntryStop::None);
    EXPECT_EQ(CheckEntry(all), EntryStop::Closed);
    all.m_IsEventOver = false;
    EXPECT_EQ(CheckEntry(all), EntryStop::DayOver);
    all.m_IsDayOver = false;
    EXPECT_EQ(CheckEntry(all), EntryStop::BoxFull);
    all.m_IsTutorial = true;
    EXPECT_EQ(CheckEntry(all), EntryStop::CostLack);
    all.m_IsTutorial = false;
    all.m_IsEventOver = all.m_IsOffline = true;  // offline nothing ends, and every kaiju finds room
    EXPECT_EQ(CheckEntry(all), EntryStop::CostLack);
}
