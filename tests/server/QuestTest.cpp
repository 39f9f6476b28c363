// Quests and towers of a kept player.
#include "KeptServerTest.h"
#include "assets/AssetServer.h"
#include "assets/PrefabLoader.h"
#include "debug/TestBattle.h"
#include "masterdata/DBEgg.h"
#include "masterdata/DBMission.h"
#include "masterdata/DBReward.h"
#include "masterdata/DBTower.h"
#include "masterdata/DBUserRank.h"
#include "masterdata/enums/Chara.h"
#include "masterdata/enums/ConstCategory.h"
#include "masterdata/enums/MissionCategory.h"
#include "masterdata/enums/QuestKind.h"
#include "net/QuestEndParam.h"
#include "net/WebRequest.h"
#include "net/api/AccountApi.h"
#include "net/api/CharaApi.h"
#include "net/api/HatchApi.h"
#include "net/api/QuestApi.h"
#include "net/api/TowerApi.h"
#include "net/api/common.h"
#include "net/api/hatch.h"
#include "net/api/quest.h"
#include "net/api/tower.h"
#include "player/localsave/BattleRestore.h"
#include "quest/start/QuestParamLoader.h"
#include "quest/start/QuestParamPfb.h"

using engine::Time;
using Net = GameNetworkMgr;

namespace {

// Plays quests and towers through the client's request classes and checks refusal codes, replies
// and the kept player. The fixture logs a player in and wraps the three steps of a battle: a start
// request, its commit, and the report of its end, where an empty string means that a step was
// accepted. Tests prepare the player with Change, and read the outcome from the reply that net
// holds or from Kept. StartAnew followed by LogIn puts a restart between two steps, to show what
// survives it.
constexpr u64 First = 1001001011, Event = 4001001011, Wounded = 4001002011, DnaOfAnEnemy = 3000101011, TowerArea = 7001001011;
constexpr u64 Leader = 100100101101;  // of the first one: イワガラド

struct LocalQuestTest : KeptServerTest {
    void SetUp() override {
        KeptServerTest::SetUp();
        // Stepped by hand, with a frame between the steps, so that the tower tables are complete
        // before the login and before a test reads them.
        auto loading = data.InitAsync_Tower();
        while (loading.Step()) Frames(1);
        // A fatal failure in SetUp makes GoogleTest skip the test body, so no test runs without a
        // logged-in player.
        ASSERT_TRUE(LogIn());
    }
    // Sends the start request alone, without a commit and without a helper (the 0). Tests use it
    // for a refusal, or for a battle that is asked for but never begins.
    std::string AskFor(u64 quest, u32 boost = 1) {  // the code of its refusal
        return Refusal([&] { net.Quest()->RequestQuestStart(u64(1), u64(0), quest, boost, false, std::optional<u64>()); });
    }
    // Start and commit in one. The commit is sent only after an accepted start, because BattleId
    // reads the result of that reply. The first refusal is returned, so "" means that both were
    // accepted.
    std::string Start(u64 quest, u32 boost = 1) {
        std::string refusal = AskFor(quest, boost);
        return refusal.empty() ? Refusal([&] { net.Quest()->RequestQuestCommit(BattleId()); }) : refusal;
    }
    // Reads the latest start reply that net holds, so a start must have been accepted before. It
    // still names the same battle after End.
    u64 BattleId() { return net.Quest()->ResQuestStart()->result->battle_id; }
    // Reports Leader as the one enemy, whatever the quest, and empty battle counts. Tests that
    // need other claims or counts call RequestQuestEnd themselves.
    std::string End(u64 battle, const List<u64>& challenges = List<u64>::Empty()) {
        return Refusal([&] { net.Quest()->RequestQuestEnd(battle, List<u64>{Leader}, challenges, Shared<QuestEndParam>::Make()); });
    }
    // Writes a victory with all three challenges straight into the kept player, which a boosted
    // start requires, and enough stamina to pay for one.
    void AchieveChallenges() {  // of the first one
        auto quest = QuestParamLoader::DebugLoadQuestFile(First)->GetElem(0);
        Change([&](KeptPlayer& player) {
            player.ResUserInfo->vitality->stamina = 900;
            // The assignment yields the record inside the list, so the loop below adds its
            // challenges to the kept record and not to a copy.
            auto& cleared = AddRecord(player.ResQuestProgress->quest_list) = {1, First, {}};
            for (u64 id : {quest.m_Challenge1ConditionID, quest.m_Challenge2ConditionID, quest.m_Challenge3ConditionID})
                AddRecord(cleared.quest_challenge_list) = {id};
        });
    }
    // Asks the server anew on each call. The result refers into the reply that net holds, so read
    // it before the next request of this kind.
    const webif::quest::progress::result_t& Progress() {
        EXPECT_TRUE(Ask([&] { net.Quest()->RequestQuestProgress(u64(1)); }));
        return *net.Quest()->ResQuestProgress()->result;
    }
    // Fetches the user info first, then joins stamina, gold, free currency and experience into one
    // string. A single comparison thus shows whether a request has cost or brought anything.
    std::string Purse() {
        EXPECT_TRUE(Ask([&] { net.Account()->RequestUserInfo(); }));
        return Str(Player().vitality->stamina, " ", Player().property->gold, " ", Player().property->free_currency, " ",
                   Player().user->exp);
    }
};

// Breaks off twice, once during the battle and once after its end, and repeats the last requests
// each time. A repeated request must be answered, but must neither charge nor pay again.
TEST_F(LocalQuestTest, AVictoryCountsOnce) {
    auto quest = QuestParamLoader::DebugLoadQuestFile(First)->GetElem(0);
    EXPECT_TRUE(Progress().quest_list.empty());
    EXPECT_TRUE(Progress().dna_chara_list.empty());
    EXPECT_EQ(Start(First), "");
    auto paid = Purse();
    u64 battle = BattleId();
    StartAnew();  // in the middle of it
    ASSERT_TRUE(LogIn());
    // Start has committed this battle already. As long as it isn't ended, a second commit is
    // accepted, and the purse shows that it costs nothing more.
    EXPECT_EQ(Refusal([&] { net.Quest()->RequestQuestCommit(battle); }), "");
    EXPECT_EQ(Purse(), paid);
    // The second challenge is left out here, so that the later victory has one that is new and one
    // that is repeated.
    EXPECT_EQ(End(battle, {quest.m_Challenge1ConditionID, quest.m_Challenge3ConditionID}), "");
    EXPECT_EQ(net.Quest()->ResQuestEnd()->result->quest_challenge_reward->get_chara_list.size(), 1u);
    ASSERT_EQ(net.Quest()->ResQuestEnd()->result->chara_list.size(), 1u);
    EXPECT_EQ(net.Quest()->ResQuestEnd()->result->chara_list[0]->user_chara_id, 1u);
    auto won = Purse();
    EXPECT_NE(won, paid);
    StartAnew();  // before the client has heard of it
    ASSERT_TRUE(LogIn());
    // Once ended, a battle can't be committed again.
    EXPECT_EQ(Refusal([&] { net.Quest()->RequestQuestCommit(battle); }), "E0603");
    // The same end is accepted again and its reply still names the experience, though the purse
    // below stays as it was after the first report.
    EXPECT_EQ(End(battle, {quest.m_Challenge1ConditionID}), "");
    EXPECT_EQ(net.Quest()->ResQuestEnd()->result->get_user_exp, static_cast<u64>(quest.m_RewardUserExp));
    EXPECT_EQ(Purse(), won);

    EXPECT_EQ(Start(First), "");
    // The first challenge was achieved before, so its character isn't given a second time. The
    // second one is new, but brings no character.
    EXPECT_EQ(End(BattleId(), {quest.m_Challenge1ConditionID, quest.m_Challenge2ConditionID}), "");
    EXPECT_TRUE(net.Quest()->ResQuestEnd()->result->quest_challenge_reward->get_chara_list.empty());
    auto& cleared = Progress().quest_list;
    ASSERT_EQ(cleared.size(), 1u);
    EXPECT_EQ(cleared[0]->quest_id, First);
    // Read from net and not through Progress, which would ask again while cleared still refers
    // into this reply.
    ASSERT_EQ(net.Quest()->ResQuestProgress()->result->dna_chara_list.size(), 1u);  // where its leader is at home
    EXPECT_EQ(net.Quest()->ResQuestProgress()->result->dna_chara_list[0]->chara_param_id, 101u);
    // Challenges 1 and 3 from the first victory, 1 and 2 from the second: four reports, three
    // different ones.
    EXPECT_EQ(cleared[0]->quest_challenge_list.size(), 3u);
    EXPECT_EQ(Refusal([&] { net.Quest()->RequestQuestCommit(battle); }), "E0603");
    // Unlike the repeated end above, another battle has been started and ended since, so this old
    // one is refused.
    EXPECT_FALSE(Ask([&] { net.Quest()->RequestQuestEnd(battle, List<u64>(), List<u64>(), Shared<QuestEndParam>::Make()); }));
    EXPECT_TRUE(engine::Driver::WaitFor("別に起動したゲームで終了しています", 5));  // why it leads to the title
}

TEST_F(LocalQuestTest, ABoostedVictoryBringsAllThatItHasCost) {
    constexpr u32 Boost = 3, HadByHim = 1;
    constexpr u64 ItsKaiju = 101;
    auto quest = QuestParamLoader::DebugLoadQuestFile(First)->GetElem(0);
    AchieveChallenges();
    Change([&](KeptPlayer& player) {
        // Leaves him exactly three rewards short of rank 2. With a reward of r he starts at total
        // - 3r, so a boost that counted only twice would leave him r below the rank.
        player.ResUserInfo->user->exp = data.GetDBUserRank(2)->m_TotalExp - Boost * static_cast<u64>(quest.m_RewardUserExp);
        AddRecord(player.ResBookStatusList->status_list) = {ItsKaiju, HadByHim};
    });
    // Taken before the start, so that the gold at the end can be split into the quest's reward and
    // the coins dropped.
    u64 gold = Player().property->gold, drops = 0;
    ASSERT_EQ(Start(First, Boost), "");
    // The start reply already fixes what each enemy will drop. The sum is that of one unboosted
    // victory.
    for (auto& enemy : net.Quest()->ResQuestStart()->result->enemy_list)
        if (enemy->enemy_id == Leader)
            for (auto& drop : enemy->reward_list) drops += data.GetDBRewardDetail(drop->reward_detail_id)->Value();
    ASSERT_GT(drops, 0u);
    // Twenty claims of the same enemy must count as one: the expected sum is 3 * drops, not 60 *
    // drops.
    List<u64> claimed(20, Leader);  // he drops it once
    auto battle = Shared<QuestEndParam>::Make();
    // Two breaks in a battle with boost 3 advance the mission by 2 * 3 = 6, while the victory
    // itself counts as 3 clears.
    battle->m_KaijuBreakNum[Idx(CompatibilityType::Power)] = 2;
    ASSERT_TRUE(Ask([&] { net.Quest()->RequestQuestEnd(BattleId(), claimed, {}, battle); }));
    constexpr u64 ClearTen = 2001, DefeatFifty = 2003;
    auto missions = Kept().memory.m_Missions;
    EXPECT_EQ(missions[ClearTen].progress, Boost);
    EXPECT_EQ(missions[DefeatFifty].progress, Boost * 2);
    auto& won = *net.Quest()->ResQuestEnd()->result;
    auto& told = *won.quest_drop_reward;
    // Drops come as coins, currency, characters, items or DNA, so all of these are added up as
    // amounts to compare them with the values summed before the battle.
    u64 given = told.get_coin + told.get_free_currency + told.get_chara_list.size();
    for (auto& item : told.get_item_list) given += item->num;
    for (auto& dna : told.get_dna_list) given += dna->dna_num;
    EXPECT_EQ(given, Boost * drops);
    // get_coin is the boosted amount already, so only the quest's own money is multiplied here.
    EXPECT_EQ(won.property->gold, gold + Boost * static_cast<u64>(quest.m_RewardMoney) + told.get_coin);
    EXPECT_EQ(won.user_rank, 2u);  // with exactly what it takes
    ASSERT_TRUE(Ask([&] { net.Chara()->RequestBookStatusList(); }));
    for (auto& entry : net.Chara()->ResBookStatusList()->result->status_list)
        if (entry->chara_param_id == ItsKaiju) EXPECT_EQ(entry->status, HadByHim);  // not only beaten
}

// The codes differ by reason: E0601 is for a quest that exists but isn't open to him now, E9000
// for one that is unknown, used up or too expensive.
TEST_F(LocalQuestTest, WhatCannotBePlayedIsRefusedAndCostsNothing) {
    EXPECT_EQ(Start(4), "E9000");
    auto before = Purse();
    EXPECT_EQ(Start(TowerArea), "E0601");   // he has chosen no tower
    // Holds only while the clock of the test stands on another day.
    EXPECT_EQ(Start(2001003011), "E0601");  // that is for Mondays
    EXPECT_EQ(Purse(), before);
    // Four starts are accepted and the fifth is refused. None of these battles is ended, so the
    // starts are what counts. This comes after the comparison of the purse, because accepted
    // starts are paid for.
    for (int i = 0; i < 4; ++i) EXPECT_EQ(Start(DnaOfAnEnemy), "");
    EXPECT_EQ(Start(DnaOfAnEnemy), "E9000");
    Change([](KeptPlayer& player) {
        player.ResUserInfo->vitality->stamina = 3;
        // Moved to the present along with the stamina, so that time already passed can't refill
        // the 3 points before the start is judged.
        player.ResUserInfo->vitality->stamina_recovery_date = Time::DeviceNow().ToNumber();
    });
    EXPECT_EQ(Start(First), "E9000");
    Change([](KeptPlayer& player) {
        // Enough stamina again, otherwise the refusal below could be the E9000 of a player who
        // can't pay. Each event then ends the moment it starts, which closes its quests.
        player.ResUserInfo->vitality->stamina = 30;
        for (auto& event : player.ResUserInfo->event_list) event->end_date = event->start_date;
    });
    EXPECT_EQ(Start(Event), "E0601");
}

// It claims more than a battle can bring.
TEST_F(LocalQuestTest, AClientThatCheatsGainsNothing) {
    auto mostBoost = static_cast<u32>(data.GetDBConstVlaue(ConstCategory::BoostRateLimit));
    EXPECT_EQ(AskFor(First, 2), "E9000");  // its challenges are still to be achieved
    AchieveChallenges();
    // With the challenges achieved, only the limit from the tables is left as a reason to refuse.
    EXPECT_EQ(AskFor(First, mostBoost + 1), "E9000");
    ASSERT_EQ(Start(First), "");
    // Filled by hand, since RequestQuestEnd builds its report from a QuestEndParam, and this one
    // needs many records of the same category.
    webif::quest::end::Request report;
    report.battle_id = BattleId();
    for (u64 i = 0; i < 100; ++i) AddRecord(report.challenge_list) = {i};
    // A hundred records of 1000000 each claim 100000000 per category. Neither a huge number nor
    // its repetition may complete a mission.
    for (u64 i = 0; i < 100; ++i)
        for (auto category : {MissionCategory::KaijuBreakNum, MissionCategory::DnaRestoreNum})
            AddRecord(report.mission_info) = {static_cast<u64>(Idx(category)), 0, 1000000};
    Network::WebRequest::Post post("local:/quest/end", report);
    post.Send();
    ASSERT_TRUE(engine::Driver::WaitUntil([&] { return post.isDone(); }, 5) && !post.isError());
    constexpr u64 DefeatFifty = 2003, RestoreDna = 2026, AchieveTen = 2034;
    auto missions = Kept().memory.m_Missions;
    // Some breaks may count, as a real battle has them, but fewer than the mission asks for.
    // Restored DNA and the hundred made-up challenges count for nothing.
    EXPECT_LT(missions[DefeatFifty].progress, 50u);
    EXPECT_EQ(missions[RestoreDna].progress, 0u);
    EXPECT_EQ(missions[AchieveTen].progress, 0u);
}

// A running service ships more than what is built in.
TEST_F(LocalQuestTest, AQuestOfAnArchiveIsPlayedLikeOthers) {
    constexpr u64 New = 1099001011;
    AssetServer server;
    std::string path = QuestParamLoader::GetQuestFilePath(New), index = "template " + path + ": QuestParamPfb\n";
    // The first pair sets the type of the list, and the braces after it are converted to it.
    for (auto [field, table] : {std::pair("m_Param", "quests.tsv"), {"m_PopInfoOrg", "pops.tsv"}, {"m_CharaSpecs", "units.tsv"}}) {
        server.Put(path + "/" + table, *engine::ReadFile(ShippedFolder("content/battle/") + table));
        // Writes a line such as "m_Param = path/quests.tsv#1001001011". The shipped tables are
        // used as they are, and the number after # picks the rows of the first quest, so the new
        // one plays like it.
        index += Str("    ", field, " = ", path, "/", table, "#", First, "\n");
    }
    server.Put(path + "/quest.index", index);
    // The order matters: all files are put before Pack, and the client boots from the packed
    // archive before it can fetch the quest.
    server.Pack();
    ASSERT_TRUE(AssetServer::Boot());
    EXPECT_EQ(Start(New), "E9000");  // the device hasn't fetched it yet
    PrefabLoader loader;
    loader.LoadAsync(path);
    ASSERT_TRUE(AssetServer::Finish(loader.WaitAsync()));
    // The quest must be startable from what the device has fetched, without a loader that still
    // holds it.
    loader.Delete();
    Frames(2);
    ASSERT_EQ(Start(New), "");
    EXPECT_FALSE(net.Quest()->ResQuestStart()->result->enemy_list.empty());
    EXPECT_EQ(End(BattleId()), "");
    EXPECT_GT(net.Quest()->ResQuestEnd()->result->get_user_exp, 0u);
}

// He has won it, and stands in it, when a version comes that no longer has it.
TEST_F(LocalQuestTest, AQuestThatIsGoneHarmsNothing) {
    constexpr u64 Gone = 8001002011;
    // Started as an ordinary quest, because one that is gone can't be started. The change below
    // then renames the quest of the running battle.
    ASSERT_EQ(Start(First), "");
    u64 battle = BattleId();
    Change([](KeptPlayer& player) {
        AddRecord(player.ResQuestProgress->quest_list) = {8, Gone, {}};
        player.memory.m_Battle.quest = Gone;
    });
    EXPECT_EQ(Refusal([&] { net.Quest()->RequestQuestCommit(battle); }), "");
    EXPECT_EQ(End(battle), "");
    // Ending a battle whose quest is gone adds no second record beside the one written above.
    EXPECT_EQ(Progress().quest_list.size(), 1u);
    EXPECT_EQ(Start(Gone), "E9000");
}

TEST_F(LocalQuestTest, ARefusalLeadsBackToTheToolThatAsked) {
    using engine::Driver;
    Change([](KeptPlayer& player) {
        player.ResUserInfo->vitality->stamina = 0;
        player.ResUserInfo->vitality->stamina_recovery_date = Time::DeviceNow().ToNumber();
    });
    // The two refusals take different ways back: the closed tower returns by itself, while the
    // quest he can't pay for first shows a dialog with E9000 that has to be tapped away.
    for (u64 quest : {TowerArea, First}) {  // it is closed; it can't be paid for
        // Each round begins in another scene. Otherwise the wait below would be satisfied at once
        // by the TestQuestSelect that the round before has reached.
        engine::World::I().ChangeScene("elsewhere", [] {});
        Frames(2);
        ::Test::IsTestBattle(true);
        ::Test::StartFromQuestSelect(true);
        QuestParamLoader::I()->ChangeSceneByID(quest);
        if (quest == First) EXPECT_TRUE(Driver::WaitFor("E9000", 10) && Driver::Tap("タイトルへ"));
        EXPECT_TRUE(Driver::WaitUntil([] { return engine::World::I().SceneName() == "TestQuestSelect"; }, 20)) << quest;
    }
}

TEST_F(LocalQuestTest, ABattleThatNeverBeganIsPaidBackOnce) {
    constexpr u32 Boost = 3;
    AchieveChallenges();
    auto before = Purse();
    // The cost is taken by the start request, before any commit, as the next line shows.
    ASSERT_EQ(AskFor(First, Boost), "");
    EXPECT_NE(Purse(), before);
    // The first login pays the cost back. The second must find nothing left to pay, or the purse
    // would exceed what he had before.
    for (int twice = 0; twice < 2; ++twice) {
        StartAnew();
        ASSERT_TRUE(LogIn());
        EXPECT_EQ(Purse(), before);
    }
}

TEST_F(LocalQuestTest, AnEggGetsAllStaminaThatIsSpent) {
    EXPECT_TRUE(Ask([&] { net.Hatch()->RequestHatchSkillSeedList(); }));
    Change([this](KeptPlayer& player) {
        auto& seeds = player.ResHatchSkillSeedList->skill_seed_list;
        // The list is emptied first, so that this one egg, with no progress yet, is the only one
        // to receive stamina and stands at index 0.
        seeds = {};
        AddRecord(seeds) = {1, data.GetDBSkillSeedList().At(0)->m_Id, data.GetDBBlankEggList().At(0)->m_Id, 0, 0};
    });
    auto progress = [this] {
        EXPECT_TRUE(Ask([&] { net.Hatch()->RequestHatchSkillSeedList(); }));
        return net.Hatch()->ResHatchSkillSeedList()->result->skill_seed_list[0]->progress_value;
    };
    // Of three battles started here, two are committed, so the egg ends at 2 * cost. The repeated
    // commit adds nothing, and the start that is never committed leaves nothing behind.
    EXPECT_EQ(Start(First), "");  // lost: nobody tells the server
    u64 cost = progress();
    EXPECT_GT(cost, 0u);
    EXPECT_EQ(Refusal([&] { net.Quest()->RequestQuestCommit(BattleId()); }), "");  // after a pause
    EXPECT_EQ(progress(), cost);
    EXPECT_EQ(AskFor(First), "");  // never begun: its stamina comes back
    EXPECT_EQ(Start(First), "");
    EXPECT_EQ(End(BattleId()), "");
    // The end reply must name the same progress that the list gives when asked again.
    EXPECT_EQ(net.Quest()->ResQuestEnd()->result->skill_seed_progress_list[0]->progress_value, 2 * cost);
    EXPECT_EQ(progress(), 2 * cost);
}

TEST_F(LocalQuestTest, AChallengeIsNotDoneWhileTheTablesLackItsReward) {
    auto quest = QuestParamLoader::DebugLoadQuestFile(First)->GetElem(0);
    // Taken before the loop replaces the table, and put back in its second round.
    auto rewards = data.GetTable<DB::DBRewardDetail>();
    // The order is essential. Without the table the reported challenge brings nothing and must
    // stay open, so that the second round can still earn its character. The other way round, it
    // would be achieved already and the second round would prove nothing.
    for (bool isKnown : {false, true}) {
        data.SetTable<DB::DBRewardDetail>(isKnown ? rewards : Table<DB::DBRewardDetail>());
        EXPECT_EQ(Start(First), "");
        EXPECT_EQ(End(BattleId(), {quest.m_Challenge1ConditionID}), "");
        EXPECT_EQ(net.Quest()->ResQuestEnd()->result->quest_challenge_reward->get_chara_list.size(), isKnown ? 1u : 0u);
    }
}

TEST_F(LocalQuestTest, AWoundedEnemyStaysSo) {
    // Asks anew on each call. A missing entry gives 0, which the check of the full value below
    // would catch.
    auto hp = [this] {
        for (auto& enemy : Progress().enemy_remain_hp_list)
            if (enemy->quest_id == Wounded) return enemy->enemy_remain_hp;
        return u64(0);
    };
    u64 whole = hp();
    // The wound below sets 5000, so the enemy must have more than that for it to be one.
    EXPECT_GT(whole, 5000u);
    EXPECT_EQ(Start(Wounded), "");
    EXPECT_EQ(Refusal([&] { net.Quest()->RequestQuestUpdateRemainHp(BattleId(), u64(5000)); }), "");
    StartAnew();
    ASSERT_TRUE(LogIn());
    EXPECT_EQ(hp(), 5000u);
    // Both reports lead back to the full value: 0 means beaten, and the enemy returns whole, while
    // whole + 1 is cut down to whole.
    for (u64 left : {u64(0), whole + 1}) {  // beaten; or stronger than before, by a skill
        EXPECT_EQ(Refusal([&] { net.Quest()->RequestQuestUpdateRemainHp(BattleId(), left); }), "");
        EXPECT_EQ(hp(), whole);
    }
}

TEST_F(LocalQuestTest, ATowerLastsForItsWeek) {
    EXPECT_EQ(Refusal([&] { net.Tower()->RequestTowerHome(); }), "");
    EXPECT_EQ(Refusal([&] { net.Tower()->RequestTowerSelectTower(u64(1)); }), "");
    // Only the first victory in the area is marked as such: 1, then 0.
    for (u64 first : {1, 0}) {
        EXPECT_EQ(Start(TowerArea), "");
        EXPECT_EQ(End(BattleId()), "");
        EXPECT_EQ(net.Quest()->ResQuestEnd()->result->is_first_clear_tower_area, first);
    }
    u64 reward = data.GetDBTowerMissionPointRewardList().At(0)->m_Id;
    // Asks for the current state each time and looks the reward up by its id. Here status 3 stands
    // for a reward that he has received.
    auto isReceived = [&] {
        EXPECT_EQ(Refusal([&] { net.Tower()->RequestTowerMissionPointProgress(); }), "");
        auto& rewards = net.Tower()->ResTowerMissionPointProgress()->result->mission_point_reward_list;
        auto it = std::ranges::find_if(rewards, [&](auto& its) { return its->tower_mission_point_reward_id == reward; });
        return it != rewards.end() && (*it)->mission_point_reward_status == 3;
    };
    Change([=](KeptPlayer& player) { player.memory.m_PointRewards = {reward}; });
    EXPECT_TRUE(isReceived());
    // Saved on the device as a battle he can resume, which is what keeps the old week's progress
    // readable further down.
    BattleRestore battle;
    battle.Reset({.battleId = BattleId(), .questId = TowerArea});
    ASSERT_TRUE(battle.Save());
    // Eight days are more than a week, so the tower's week is over on whatever day the test runs.
    Time::SetDeviceNow(Time::DeviceNow().AddDays(8));
    ASSERT_TRUE(LogIn());
    EXPECT_EQ(Start(TowerArea), "E0601");
    // In the first pass the saved battle exists and the one cleared area is still listed. It is
    // deleted at the end of that pass, so the second finds none.
    for (u64 cleared : {1, 0}) {  // of the week whose battle he may resume; then it is lost, and nobody tells the server
        EXPECT_EQ(Refusal([&] { net.Quest()->RequestQuestProgress(static_cast<u64>(QuestKind::Tower)); }), "");
        EXPECT_EQ(net.Quest()->ResQuestProgress()->result->quest_list.size(), cleared);
        battle.Delete();
    }
    EXPECT_EQ(Refusal([&] { net.Tower()->RequestTowerHome(); }), "");
    // No tower is chosen in the new week, and the reward received in the old one is open again.
    for (auto& tower : net.Tower()->ResTowerHome()->result->tower_list) EXPECT_EQ(tower->status, 0u);
    EXPECT_FALSE(isReceived());
}

// The client reports the same of each quest.
TEST_F(LocalQuestTest, AMissionOfMainQuestsCountsThemAlone) {
    constexpr u64 TwentyInMainQuests = 2041, Cave = 2001001011;  // of type Speed; open every day
    // The cave comes first with the same two breaks. If they counted, the progress would be 2 in
    // the first round and 4 in the second, instead of 0 and 2.
    for (auto [quest, expected] : {std::pair(Cave, 0u), {First, 2u}}) {
        ASSERT_EQ(Start(quest), "");
        auto battle = Shared<QuestEndParam>::Make();
        battle->m_KaijuBreakNum[Idx(CompatibilityType::Speed)] = 2;
        ASSERT_TRUE(Ask([&] { net.Quest()->RequestQuestEnd(BattleId(), {}, {}, battle); }));
        EXPECT_EQ(Kept().memory.m_Missions[TwentyInMainQuests].progress, expected) << quest;
    }
}

// What hatches is no kaiju of the picture book.
TEST_F(LocalQuestTest, AMissionOfThePictureBookCountsItsPages) {
    constexpr u64 TwentyInBook = 2006, TwoOfAWork = 2040;
    EXPECT_TRUE(Ask([&] { net.Hatch()->RequestHatchSkillSeedList(); }));
    Change([this](KeptPlayer& player) {
        u64 seed = data.GetDBSkillSeedList().At(0)->m_Id;
        // Numbers the eggs from 1, so that the ids 1 to 4 in the hatching request below name the
        // first four of them.
        for (u64 id = 1; auto egg : data.GetDBBlankEggList())
            AddRecord(player.ResHatchSkillSeedList->skill_seed_list) = {id++, seed, egg->m_Id, 900, 0};
    });
    EXPECT_EQ(Refusal([&] { net.Hatch()->RequestHatchGenerate(List<u64>{1, 2, 3, 4}); }), "");
    EXPECT_EQ(Refusal([&] { net.Account()->RequestUserInfo(); }), "");
    auto missions = Kept().memory.m_Missions;
    // Four have hatched, and still only the one he began with counts.
    EXPECT_EQ(missions[TwentyInBook].progress, 1u);  // his first kaiju
    EXPECT_EQ(missions[TwoOfAWork].progress, 1u);
}

TEST_F(LocalQuestTest, AMissionAsksForAVictoryWithoutHelp) {
    auto& missions = data.GetDBMissionList();
    auto alone = std::ranges::find_if(missions, [](auto mission) {
        return mission->m_Category == MissionCategory::TargetQuestNotSupport && mission->m_VariableId == TowerArea;
    });
    // The iterator is dereferenced next, so the test stops here if the tables have no such
    // mission.
    ASSERT_NE(alone, missions.end());
    u64 id = (*alone)->m_Id;
    EXPECT_EQ(Refusal([&] { net.Tower()->RequestTowerHome(); }), "");
    EXPECT_EQ(Refusal([&] { net.Tower()->RequestTowerSelectTower(u64(1)); }), "");
    ASSERT_TRUE(Ask([&] { net.Quest()->RequestQuestSupportList(); }));
    u64 helper = net.Quest()->ResQuestSupportList()->result->support_list[0]->user->user_id;
    // The victory with a helper comes first and must leave the progress at 0. Then the one without
    // (0) brings it to 1. In the other order, a wrongly counted helper would be harder to tell
    // apart.
    for (u64 support : {helper, u64(0)}) {
        EXPECT_EQ(Refusal([&] { net.Quest()->RequestQuestStart(u64(1), support, TowerArea, 1, false, std::optional<u64>()); }), "");
        EXPECT_EQ(Refusal([&] { net.Quest()->RequestQuestCommit(BattleId()); }), "");
        EXPECT_EQ(End(BattleId()), "");
        // Change is used here only to look at the kept player. It alters nothing.
        Change([&](KeptPlayer& player) { EXPECT_EQ(player.memory.m_Missions[id].progress, support == 0 ? 1u : 0u); });
    }
}

// A clock that was a month ahead has opened towers for no day of his. An hour back is a journey west, and leaves him where he was.
TEST_F(LocalQuestTest, TowersEndWithTheClockThatHeHas) {
    DateTime now = Time::DeviceNow();
    // The same 720 hours give two answers. In the first round he has no choice made by the right
    // clock, so the tower is closed when the clock returns. By the third he has chosen one in the
    // present, and that choice holds again.
    for (auto [hoursAhead, refusal] : {std::pair(24 * 30, "E0601"), {1, ""}, {24 * 30, ""}}) {
        Time::SetDeviceNow(now.AddHours(hoursAhead));
        ASSERT_TRUE(LogIn());
        EXPECT_EQ(Refusal([&] { net.Tower()->RequestTowerHome(); }), "");
        EXPECT_EQ(Refusal([&] { net.Tower()->RequestTowerSelectTower(u64(1)); }), "");
        Time::SetDeviceNow(now);
        ASSERT_TRUE(LogIn());
        EXPECT_EQ(Start(TowerArea), refusal);
        // Choosing again by the right clock opens the tower, whatever the round before it left
        // behind.
        EXPECT_EQ(Refusal([&] { net.Tower()->RequestTowerSelectTower(u64(1)); }), "");
        EXPECT_EQ(Start(TowerArea), "");
    }
}

TEST_F(LocalQuestTest, ATowerComesBackWithTheRightClock) {
    DateTime now = Time::DeviceNow();
    // The only choice in this test, made by the right clock. Nothing below chooses again, so each
    // later start depends on this one having been kept.
    EXPECT_EQ(Refusal([&] { net.Tower()->RequestTowerSelectTower(u64(1)); }), "");
    for (int hoursAhead : {24 * 30, -24 * 400, -36}) {
        // Each wrong clock, a month ahead, 400 days back or 36 hours back, closes the tower with
        // E0601. Back at 0 the first choice must hold again, even though the tower home was
        // requested under the wrong clock.
        for (int ahead : {hoursAhead, 0}) {
            Time::SetDeviceNow(now.AddHours(ahead));
            ASSERT_TRUE(LogIn());
            EXPECT_EQ(Refusal([&] { net.Tower()->RequestTowerHome(); }), "");
            EXPECT_EQ(Start(TowerArea), ahead == 0 ? "" : "E0601") << hoursAhead;
        }
    }
}

}  // namespace
