// Where a player comes back to after a battle, and which quest screens have something new.
#include "OutGameClient.h"
#include "masterdata/DBQuestHeadline.h"
#include "net/api/quest.h"

using enum OutGameDef::SCREEN_KIND;
using OutGame::OutGameCtrl;

namespace {

struct QuestProgressTest : OutGameClient {
    void AddEvent(u64 id, EventType type, u64 end = 20210201000000) {
        auto& event = AddRecord(info->result->event_list);
        event.event_id = id;
        event.event_type = static_cast<u64>(type);
        event.start_date = 20210101000000;
        event.end_date = end;
    }
    void KnowPlayer() {
        AnswerInfo();
        Run(Connect());
    }
    engine::Routine Connect() { EXPECT_TRUE(co_await ctrl.ConnectionUserInfo()); }
    void AnswerCleared(const std::vector<u64>& quests) {
        auto answer = ApiServer::Success<webif::quest::progress::Response>();
        NewRecord(answer.result);
        for (u64 id : quests) AddRecord(answer.result->quest_list).quest_id = id;
        server.Answer(webif::quest::progress::Request::url, answer);
    }
    static void Run(engine::Routine routine) {
        while (routine.Step()) Frames(1);
    }
    OutGameCtrl& ctrl = *OutGameCtrl::I();
};

TEST_F(QuestProgressTest, ABattleLeadsBackToItsQuests) {
    AddEvent(1000001, EventType::Advent);
    AddEvent(1000002, EventType::Advent, 20210102000000);  // is over
    KnowPlayer();
    struct Case {
        u64 quest;
        SCREEN screen;
        u64 event;
    };
    for (auto& [quest, screen, event] : std::vector<Case>{{0, HOME, 0},
                                                          {1001002011, QUEST__STORY, 1001002011},
                                                          {2001001011, QUEST__DAILY, 2001001011},
                                                          {3000101011, QUEST__DNA, 3000101011},
                                                          {4001001011, QUEST__LIMITED_EVENT__TOP, 1000001},
                                                          {4001002011, QUEST__LIMITED_EVENT, 4001002011},
                                                          {5001001011, QUEST__LIMITED_EVENT, 5001001011},
                                                          {7001001011, TOWER__TOP, 7001001011},
                                                          {8001001011, QUEST, 8001001011},
                                                          {9001001011, HOME, 9001001011}}) {
        SCOPED_TRACE(quest);
        ctrl.SetReturnQuestScreen(quest);
        EXPECT_EQ(NameOf(ctrl.GetNextScreenKind()), NameOf(screen));
        EXPECT_EQ(ctrl.prop_EventId(), event);
    }
    // The story goes on behind the latest quest.
    EXPECT_EQ(ctrl.prop_StoryPlace().PrevLatestQuest, 0u);
    ctrl.prop_StoryPlace({0, 1001002011});
    for (u64 quest : {1001001011, 1001003021, 1001002011}) ctrl.SetReturnQuestScreen(quest);
    EXPECT_EQ(ctrl.prop_StoryPlace().PrevLatestQuest, 1001003021u);
    EXPECT_EQ(ctrl.prop_StoryPlace().FocusMainQuest, 1001002011u);
}

TEST_F(QuestProgressTest, ABadgeTellsOfAnUnplayedQuest) {
    AddEvent(1000001, EventType::Advent);
    KnowPlayer();
    using enum OutGameDef::QUEST_KIND;
    auto hasNew = [&](OutGameDef::QUEST_KIND kind) { return ctrl.prop_QuestList(kind).IsBadge; };
    auto ask = [&](const std::vector<u64>& cleared) {
        AnswerCleared(cleared);
        for (auto kind : {MAIN, MATERIAL, LIMITED_EVENT}) ctrl.SetIsUpdateQuestBadges(kind, true);
        Run(ctrl.RequestQuestProgressMain());
        Run(ctrl.RequestQuestProgressMaterial());
        Run(ctrl.RequestQuestProgressLimitedEvent());
    };
    std::vector<u64> all;
    for (auto headline : GameDataMgr::I()->GetDBQuestHeadlineList().DataList()) all.push_back(headline->m_QuestID);
    ask(all);
    EXPECT_FALSE(hasNew(MAIN) || hasNew(MATERIAL) || hasNew(LIMITED_EVENT));
    EXPECT_EQ(ctrl.prop_IsOpens(), OutGameDef::CONTENTS_OPEN::ALL);

    // Answered for this visit: nothing is asked again.
    size_t asked = CountOf("/quest/progress");
    Run(ctrl.RequestQuestProgressMain());
    EXPECT_EQ(CountOf("/quest/progress"), asked);

    auto without = [&](u64 quest) {
        auto rest = all;
        std::erase(rest, quest);
        return rest;
    };
    ask(without(1001003022));  // a higher difficulty isn't new
    EXPECT_FALSE(hasNew(MAIN));
    ask(without(1001003021));
    EXPECT_TRUE(hasNew(MAIN));
    ask(without(4001001011));
    EXPECT_TRUE(hasNew(LIMITED_EVENT));
    EXPECT_FALSE(hasNew(MAIN));
    ask(without(4001002011));  // its event isn't on
    EXPECT_FALSE(hasNew(LIMITED_EVENT));
    ask(without(2001001011));  // open on every day
    EXPECT_FALSE(hasNew(MATERIAL));
    ctrl.prop_QuestList(MATERIAL).SetBadge(true);  // as the list itself says
    ask(all);
    EXPECT_TRUE(hasNew(MATERIAL));

    // A failure leaves the question open.
    server.Refuse(webif::quest::progress::Request::url, "E0001", 200);
    ctrl.SetIsUpdateQuestBadges(MAIN, true);
    auto routine = ctrl.RequestQuestProgressMain();
    for (int i = 0; i < 200 && routine.Step(); ++i) Frames(1);
    EXPECT_TRUE(ctrl.prop_QuestList(MAIN).IsUpdateBadge);
}

TEST_F(QuestProgressTest, TowerAreasAreNamedByLayerAndLetter) {
    Run(GameDataMgr::I()->InitAsync_Tower());
    EXPECT_EQ(OutGameCtrl::GetTowerAreaName(1001001), "レイヤー1 エリアA");
    EXPECT_EQ(OutGameCtrl::GetTowerAreaShortName(1001001), "1-A");
    EXPECT_EQ(OutGameCtrl::GetTowerAreaName(5), "");
}

}  // namespace
