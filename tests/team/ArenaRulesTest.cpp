#include "ChangeTable.h"
#include "masterdata/DBArena.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBDictionary.h"
#include "player/ShippedData.h"
#include "team/rules/Arena.h"

using namespace OutGame;
using OutGameDef::INFORM_KIND;

namespace {

const DateTime Noon(2021, 1, 15, 12, 0, 0);

// ---- The season

TEST(ArenaUserDataTest, ASeasonRunsFromItsFirstToItsLastSecond) {
    struct Case {
        u64 start, end;
        bool isOpen;
    };
    for (auto& c :
         {Case{20210115120000, 20210120000000, true}, Case{20210101000000, 20210115120000, true},
          Case{20210101000000, 20210115115959, false}, Case{20210115120001, 20210120000000, false}, Case{0, 20210120000000, false},
          Case{20210101000000, 0, false}, Case{20210101000000, 20211301000000, false}}) {  // no such month
        ArenaUserData season;
        season.m_StartDate = c.start;
        season.m_EndDate = c.end;
        EXPECT_EQ(season.IsOpen(Noon), c.isOpen) << c.start << ' ' << c.end;
    }
}
TEST(ArenaUserDataTest, ARecordIsToldOnceAndOnlyWithinItsSeason) {
    ArenaUserData arena;
    // The rank that the player hears to have beaten, or 0.
    auto visit = [&arena](u64 season, u64 best) {
        arena.m_StartDate = season;
        arena.m_BestRanking = best;
        return arena.IsNewRecord() ? arena.GetPrevBestRankingMightUpdate() : 0;
    };
    EXPECT_EQ(visit(1, 0), 0u);
    EXPECT_EQ(visit(1, 120), 0u);
    EXPECT_EQ(visit(1, 95), 120u);
    EXPECT_EQ(visit(1, 95), 0u);
    EXPECT_EQ(visit(2, 0), 0u);
    EXPECT_EQ(visit(2, 500), 0u);
    EXPECT_EQ(visit(2, 400), 500u);
}

// ---- Opponents and favoured kaiju

DateTime Morning(int hour, int minute, int second) { return DateTime(2021, 1, 15, hour, minute, second); }

TEST(ArenaRulesTest, WhyAnOpponentCannotBeChallenged) {
    struct Case {
        DateTime now;
        u32 remaining = 1;
        DateTime coolTime;
        bool isBattleNow = false;
        INFORM_KIND why = INFORM_KIND::NONE;
    };
    for (auto& c :
         {Case{.now = Noon}, Case{.now = Morning(3, 29, 59)}, Case{.now = Morning(3, 30, 0), .why = INFORM_KIND::TIME_OVER},
          Case{.now = Morning(3, 45, 0), .why = INFORM_KIND::TIME_OVER}, Case{.now = Morning(4, 0, 0), .why = INFORM_KIND::TIME_OVER},
          Case{.now = Morning(4, 0, 1)}, Case{.now = Noon, .remaining = 0, .why = INFORM_KIND::LACK_OF_POINTS},
          Case{.now = Noon, .coolTime = Noon.AddMinutes(5), .why = INFORM_KIND::IS_COOL_TIME},
          Case{.now = Noon, .coolTime = Noon.AddSeconds(-1)}, Case{.now = Noon, .isBattleNow = true, .why = INFORM_KIND::IN_BATTLE}}) {
        ArenaUserData season;
        season.m_RemanChallengeNum = c.remaining;
        season.m_CoolTime = c.coolTime;
        TeamCellData opponent;
        opponent.m_IsBattleNow = c.isBattleNow;
        EXPECT_EQ(WhyNoChallenge(season, opponent, c.now), c.why) << c.now.Format("HH:mm:ss") << ' ' << c.remaining;
    }
}
TEST(ArenaRulesTest, FavouredKaijuAreToldByTheirRate) {
    Table<DB::DBArenaSpChara> charas({{.m_Id = 1, .m_Name = "A", .m_ArenaId = 1, .m_EffectRate = 50},
                                      {.m_Id = 2, .m_Name = "B", .m_ArenaId = 1, .m_EffectRate = 30},
                                      {.m_Id = 3, .m_Name = "C", .m_ArenaId = 1, .m_EffectRate = 50}});
    EXPECT_EQ(OutGame::PointBonusText(charas.All<&DB::DBArenaSpChara::m_ArenaId>(1)),
              "■獲得ポイント50%アップ\nA\nC\n\n■獲得ポイント30%アップ\nB\n\n");
}

struct ArenaDataTest : ShippedData {
    void SetUp() override {
        ShippedData::SetUp();
        auto loading = data.InitAsync_Arena();
        while (loading.Step()) Frames(1);
    }
};

TEST_F(ArenaDataTest, KaijuOfAFavouredSeriesAreToldOnceTheyAreReleased) {
    auto kaiju = data.GetDBCharaParam(106), other = data.GetDBCharaParam(107);
    ASSERT_NE(kaiju->SeriesKind(), other->SeriesKind());
    std::vector<DB::DBDictionary> entries(3);
    for (size_t i = 0; i < entries.size(); ++i) {
        entries[i].m_Name = Str("No.", i);
        entries[i].m_CharaParamId = i == 1 ? 107 : 106;
        entries[i].m_ReleaseDate.DateTime(i == 2 ? Noon.AddSeconds(1) : Noon);
    }
    data.SetTable(Table<DB::DBDictionary>(entries));
    List<SeriesKind> series{static_cast<SeriesKind>(kaiju->SeriesKind())};
    EXPECT_EQ(OutGame::SeriesBonusText(series, Noon), "・No.0\n");
    EXPECT_EQ(OutGame::SeriesBonusText(series, Noon.AddSeconds(1)), "・No.0\n・No.2\n");
}
TEST_F(ArenaDataTest, VictoriesBringWhatTheSeasonSaysForThatOpponent) {
    ChangeTable<DB::DBArenaPointPattern>([](auto& pattern) { pattern.m_Point = 10 * pattern.m_Id; });
    EXPECT_EQ(OutGame::WinPoint(1, 0), 10u);
    EXPECT_EQ(OutGame::WinPoint(1, 5), 60u);
    EXPECT_EQ(OutGame::WinPoint(1, 6), 0u);
    EXPECT_EQ(OutGame::WinPoint(2, 0), 0u);
}

}  // namespace
