// The announcer of the market: when he speaks, and what fits.
#include "TestWorld.h"
#include "market/KaijuMarketMgr.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBMarketWords.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr.h"

using namespace KaijuMarket;
using DB::DBMarketWords;

namespace {

struct Announcer : testing::Test {
    GameNetworkMgr& net = *engine::SceneObject::Make("net")->Add<GameNetworkMgr>();
    KaijuMarketMgr& market = *KaijuMarketMgr::I();
    static DBMarketWords Line(int id, LiveTiming timing, int prio = 0, LiveLimit limit = LiveLimit::None,
                              LiveCondition condition = LiveCondition::None, int value = 0) {
        return {.m_Id = id,
                .m_LiveTiming = timing,
                .m_LiveCondition = condition,
                .m_ConditionValue_01 = value,
                .m_Prio = prio,
                .m_LiveLimit = limit};
    }
    int Says(LiveTiming timing) {
        auto words = market.CalcLiveWords(timing);
        return words ? words->m_Id : 0;
    }
    void Open(u64 goodsId) {
        BidScreenData data;
        data.GoodsId = goodsId;
        data.m_MarketType = MarketType::Normal;
        market.BidScreenData(data);
        market.InitAdmission();
    }
};

TEST_F(Announcer, DoesntRepeatHimself) {
    using enum LiveTiming;
    GameDataMgr::I()->SetTable<DBMarketWords>(
        {Line(1, Bid, 5, LiveLimit::NotContinue), Line(2, Bid, 9), Line(3, RegistWatch, 1, LiveLimit::NotContinue),
         Line(4, AutoUpdate, 1, LiveLimit::Limit),
         Line(5, Admission, 1, LiveLimit::None, LiveCondition::MarketFirst, Idx(MarketType::Normal))});
    market.Init();
    Open(1);
    EXPECT_EQ((std::vector{Says(Bid), Says(Bid), Says(Bid)}), (std::vector{1, 2, 1}));
    EXPECT_EQ((std::vector{Says(RegistWatch), Says(RegistWatch)}), (std::vector{3, 3}));  // there is no other
    EXPECT_EQ((std::vector{Says(AutoUpdate), Says(AutoUpdate)}), (std::vector{4, 0}));
    EXPECT_EQ((std::vector{Says(Admission), Says(Admission)}), (std::vector{5, 0}));
    Open(1);
    EXPECT_EQ((std::vector{Says(AutoUpdate), Says(Admission)}), (std::vector{4, 0}));
    Open(2);
    EXPECT_EQ(Says(Admission), 5);
}

TEST_F(Announcer, IsInterruptedByWhatMattersMore) {
    using enum LiveTiming;
    GameDataMgr::I()->SetTable<DBMarketWords>({Line(1, Bid), Line(2, RegistWatch), Line(3, QuickBid), Line(4, SuccessfulBid)});
    Open(1);
    market.IsWordsEnd = Says(Bid) != 1;
    EXPECT_EQ((std::vector{Says(RegistWatch), Says(Bid), Says(QuickBid), Says(Bid), Says(SuccessfulBid)}), (std::vector{0, 1, 3, 0, 4}));
    market.IsWordsEnd = true;
    EXPECT_EQ(Says(RegistWatch), 2);
}

TEST_F(Announcer, LooksAtTheLot) {
    DB::DBCharaParam kaiju{.m_Id = 1};
    kaiju.m_Race = Race::Alien;
    Live live;
    live.m_Time = DateTime(2021, 12, 31, 9, 5);
    live.m_Now.CharaParam = &kaiju;
    live.m_Now.EndTime = live.m_Time.AddMinutes(60);
    live.m_Now.MyRank = 3;
    live.m_Prev.MyRank = 8;
    live.m_Now.BidRange = BidRange::InSide;
    live.m_Now.JoinNum = 50;
    struct {
        LiveCondition condition;
        int value, until;
        bool holds;
    } cases[] = {{LiveCondition::SpecificPeriod, 1231, 1231, true},
                 {LiveCondition::SpecificPeriod, 1231, 103, false},
                 {LiveCondition::SpecificTime, 900, 905, true},
                 {LiveCondition::SpecificTime, 906, 1000, false},
                 {LiveCondition::RemainingHour, 1, 0, true},
                 {LiveCondition::RamainingMinute, 59, 0, false},
                 {LiveCondition::Rank, 3, 0, true},
                 {LiveCondition::RankIn, 0, 0, true},
                 {LiveCondition::RankUp, 0, 0, true},
                 {LiveCondition::RankUpNum, 5, 0, true},
                 {LiveCondition::RankUpNum, 6, 0, false},
                 {LiveCondition::RankDown, 0, 0, false},
                 {LiveCondition::RankOut, 0, 0, false},
                 {LiveCondition::JoinNumOver, 50, 0, true},
                 {LiveCondition::Race, Idx(Race::Alien), 0, true},
                 {LiveCondition::Race, Idx(Race::Monster), 0, false},
                 {LiveCondition::NotBid, 0, 0, true},
                 {LiveCondition::RemainingNum, 0, 0, false}};
    auto holds = [&](LiveCondition condition, int value, int until = 0) {
        auto line = Line(1, LiveTiming::Bid, 0, LiveLimit::None, condition, value);
        line.m_ConditionValue_02 = until;
        return CalcLiveCondition(line, live);
    };
    for (auto& c : cases) EXPECT_EQ(holds(c.condition, c.value, c.until), c.holds) << NameOf(c.condition) << " " << c.value;
    live.m_Prev.MyRank = 0;  // his first bid moves him neither up nor down
    EXPECT_FALSE(holds(LiveCondition::RankDown, 0) || holds(LiveCondition::RankUp, 0));
}

TEST(HesitationTest, IsThreeTurnsWithinAMinute) {
    DateTime start(2021, 1, 15, 12, 0);
    auto turns = [&](std::vector<int> seconds) {
        Hesitation player;
        std::vector<bool> answers;
        for (int second : seconds) answers.push_back(player.Turn(start.AddSeconds(second)));
        return answers;
    };
    EXPECT_EQ(turns({0, 30, 60, 61, 62, 63}), (std::vector{false, false, true, false, false, true}));
    EXPECT_EQ(turns({0, 30, 61, 62, 63}), (std::vector{false, false, false, false, true}));
}

}  // namespace
