// Quests and towers of a kept player.
#include "LocalServerTest.h"
#include "masterdata/enums/QuestKind.h"
#include "net/QuestEndParam.h"
#include "net/api/quest.h"
#include "net/api/tower.h"
#include "units/QuestParamLoader.h"
#include "units/QuestParamPfb.h"

using engine::Time;
using Net = GameNetworkMgr;

namespace {

constexpr u64 First = 1001001011, Event = 4001001011, Wounded = 4001002011, DnaOfAnEnemy = 3000101011, TowerArea = 7001001011;
constexpr u64 Leader = 100100101101;  // of the first one: イワガラド

struct LocalQuestTest : LocalServerTest {
    void SetUp() override {
        LocalServerTest::SetUp();
        auto loading = data.InitAsync_Tower();
        while (loading.Step()) Frames(1);
        ASSERT_TRUE(LogIn());
    }
    std::string AskFor(u64 quest) {  // the code of its refusal
        return Refusal(&Net::RequestQuestStart, u64(1), u64(0), quest, 1u, false, std::optional<u64>());
    }
    std::string Start(u64 quest) {
        std::string refusal = AskFor(quest);
        return refusal.empty() ? Refusal(&Net::RequestQuestCommit, BattleId()) : refusal;
    }
    u64 BattleId() { return net.ResQuestStart()->result->battle_id; }
    std::string End(u64 battle, const List<u64>& challenges = List<u64>::Empty()) {
        return Refusal(&Net::RequestQuestEnd, battle, List<u64>{Leader}, challenges, Shared<QuestEndParam>::Make());
    }
    const webif::quest::progress::result_t& Progress() {
        EXPECT_TRUE(Ask(&Net::RequestQuestProgress, u64(1)));
        return *net.ResQuestProgress()->result;
    }
    std::string Purse() {
        EXPECT_TRUE(Ask(&Net::RequestUserInfo));
        return Str(Player().vitality->stamina, " ", Player().property->gold, " ", Player().property->free_currency, " ",
                   Player().user->exp);
    }
};

TEST_F(LocalQuestTest, AVictoryCountsOnce) {
    auto quest = QuestParamLoader::DebugLoadQuestFile(First)->GetElem(0);
    EXPECT_TRUE(Progress().quest_list.empty());
    EXPECT_TRUE(Progress().dna_chara_list.empty());
    auto unpaid = Purse();
    EXPECT_EQ(AskFor(First), "");
    EXPECT_NE(Purse(), unpaid);
    StartAnew();  // before it has begun
    ASSERT_TRUE(LogIn());
    EXPECT_EQ(Purse(), unpaid);
    EXPECT_EQ(Start(First), "");
    auto paid = Purse();
    u64 battle = BattleId();
    StartAnew();  // in the middle of it
    ASSERT_TRUE(LogIn());
    EXPECT_EQ(Refusal(&Net::RequestQuestCommit, battle), "");
    EXPECT_EQ(Purse(), paid);
    EXPECT_EQ(End(battle, {quest.m_Challenge1ConditionID, quest.m_Challenge3ConditionID}), "");
    EXPECT_EQ(net.ResQuestEnd()->result->quest_challenge_reward->get_chara_list.size(), 1u);
    ASSERT_EQ(net.ResQuestEnd()->result->chara_list.size(), 1u);
    EXPECT_EQ(net.ResQuestEnd()->result->chara_list[0]->user_chara_id, 1u);
    auto won = Purse();
    EXPECT_NE(won, paid);
    StartAnew();  // before the client has heard of it
    ASSERT_TRUE(LogIn());
    EXPECT_EQ(Refusal(&Net::RequestQuestCommit, battle), "E0603");
    EXPECT_EQ(End(battle, {quest.m_Challenge1ConditionID}), "");
    EXPECT_EQ(net.ResQuestEnd()->result->get_user_exp, static_cast<u64>(quest.m_RewardUserExp));
    EXPECT_EQ(Purse(), won);

    EXPECT_EQ(Start(First), "");
    EXPECT_EQ(End(BattleId(), {quest.m_Challenge1ConditionID, quest.m_Challenge2ConditionID}), "");
    EXPECT_TRUE(net.ResQuestEnd()->result->quest_challenge_reward->get_chara_list.empty());
    auto& cleared = Progress().quest_list;
    ASSERT_EQ(cleared.size(), 1u);
    EXPECT_EQ(cleared[0]->quest_id, First);
    ASSERT_EQ(net.ResQuestProgress()->result->dna_chara_list.size(), 1u);  // where its leader is at home
    EXPECT_EQ(net.ResQuestProgress()->result->dna_chara_list[0]->chara_param_id, 101u);
    EXPECT_EQ(cleared[0]->quest_challenge_list.size(), 3u);
    EXPECT_EQ(Refusal(&Net::RequestQuestCommit, battle), "E0603");
}

TEST_F(LocalQuestTest, WhatCannotBePlayedIsRefusedAndCostsNothing) {
    EXPECT_EQ(Start(4), "E9000");
    auto before = Purse();
    EXPECT_EQ(Start(TowerArea), "E0601");   // he has chosen no tower
    EXPECT_EQ(Start(2001003011), "E0601");  // that is for Mondays
    EXPECT_EQ(Purse(), before);
    for (int i = 0; i < 4; ++i) EXPECT_EQ(Start(DnaOfAnEnemy), "");
    EXPECT_EQ(Start(DnaOfAnEnemy), "E9000");
    Change([](LocalPlayer& player) {
        player.ResUserInfo->vitality->stamina = 3;
        player.ResUserInfo->vitality->stamina_recovery_date = Time::DeviceNow().ToNumber();
    });
    EXPECT_EQ(Start(First), "E9000");
    Change([](LocalPlayer& player) {
        player.ResUserInfo->vitality->stamina = 30;
        for (auto& event : player.ResUserInfo->event_list) event->end_date = event->start_date;
    });
    EXPECT_EQ(Start(Event), "E0601");
}

TEST_F(LocalQuestTest, AWoundedEnemyStaysSo) {
    auto hp = [this] {
        for (auto& enemy : Progress().enemy_remain_hp_list)
            if (enemy->quest_id == Wounded) return enemy->enemy_remain_hp;
        return u64(0);
    };
    u64 whole = hp();
    EXPECT_GT(whole, 5000u);
    EXPECT_EQ(Start(Wounded), "");
    EXPECT_EQ(Refusal(&Net::RequestQuestUpdateRemainHp, BattleId(), u64(5000)), "");
    StartAnew();
    ASSERT_TRUE(LogIn());
    EXPECT_EQ(hp(), 5000u);
    EXPECT_EQ(Refusal(&Net::RequestQuestUpdateRemainHp, BattleId(), u64(0)), "");
    EXPECT_EQ(hp(), whole);
}

TEST_F(LocalQuestTest, ATowerLastsForItsWeek) {
    EXPECT_EQ(Refusal(&Net::RequestTowerHome), "");
    EXPECT_EQ(Refusal(&Net::RequestTowerSelectTower, u64(1)), "");
    for (u64 first : {1, 0}) {
        EXPECT_EQ(Start(TowerArea), "");
        EXPECT_EQ(End(BattleId()), "");
        EXPECT_EQ(net.ResQuestEnd()->result->is_first_clear_tower_area, first);
    }
    Time::SetDeviceNow(Time::DeviceNow().AddDays(8));
    ASSERT_TRUE(LogIn());
    EXPECT_EQ(Start(TowerArea), "E0601");
    EXPECT_EQ(Refusal(&Net::RequestTowerHome), "");
    for (auto& tower : net.ResTowerHome()->result->tower_list) EXPECT_EQ(tower->status, 0u);
    EXPECT_TRUE(Progress().quest_list.empty());
}

}  // namespace
