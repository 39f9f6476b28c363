#include "engine/Driver.h"
#include "outgame/OutGameCtrl.h"
#include "player/ShippedData.h"
#include "team/arena/ArenaUserData.h"
#include "team/arena/UIArenaPlayerTeam.h"
#include "team/arena/UIArenaRewardWindow.h"
#include "team/arena/UIArenaTeamEditOpponentBtn.h"
#include "ui/MakeWidget.h"

using namespace OutGame;
using engine::Driver;

namespace {

TEST(UIArenaPlayerTeamTest, ARankHasItsBadgeOrItsNumber) {
    auto widget = MakeWidget<UIArenaPlayerTeam>();
    struct Case {
        u64 rank;
        const char *seen, *hidden;
    };
    for (auto& c : {Case{2, "順位 2", "12"}, Case{12, "12", "順位"}, Case{3, "順位 3", "12"}, Case{10500000, "10500000", "順位"}}) {
        auto data = Shared<TeamCellData>::Make();
        data->m_Ranking = c.rank;
        widget->SetUpCell(data);
        EXPECT_TRUE(Driver::Sees(c.seen) && !Driver::Sees(c.hidden)) << c.rank;
    }
}
TEST(UIArenaPlayerTeamTest, OpponentsTellWhereTheyStandAndWhatTheyBring) {
    auto widget = MakeWidget<UIArenaPlayerTeam>();
    auto data = Shared<TeamCellData>::Make();
    data->m_Point = 777;
    struct Case {
        u64 own, ranking;  // 0: none yet
        const char* place;
    };
    for (auto& c : {Case{0, 1001, "上位"}, Case{1000, 999, "上位"}, Case{1000, 0, "下位"}, Case{1000, 1001, "下位"}}) {
        OutGameCtrl::I()->prop_ArenaUserData().m_SelfRanking = c.own;
        data->m_Ranking = c.ranking;
        widget->SetUpCell(data);
        EXPECT_TRUE(Driver::Sees(c.place)) << c.own << ' ' << c.ranking;
    }
    EXPECT_TRUE(Driver::Sees("777"));
    data->m_IsNewArena = false;
    widget->SetUpCell(data);
    EXPECT_FALSE(Driver::Sees("下位"));
}
TEST(ArenaRewardTest, BandsOfRanksAsPlayersReadThem) {
    struct Case {
        u64 top, bottom;
        const char* text;
    };
    for (auto& c : {Case{1, 1, "1位"}, Case{11, 50, "11位 ~ 50位"}, Case{5001, 10000000, "5001位 ~ "}, Case{0, 0, ""}}) {
        ArenaRewardCellData row;
        row.m_RankingTop = c.top;
        row.m_RankingBottom = c.bottom;
        EXPECT_EQ(row.BandText(), c.text);
    }
}

struct ArenaBonusTest : ShippedData {};

TEST_F(ArenaBonusTest, ABonusWithoutKaijuCannotBeOpened) {
    auto loading = data.InitAsync_Arena();
    while (loading.Step()) Frames(1);
    auto buttons = MakeWidget<UIArenaTeamEditOpponentBtn>();
    auto& season = OutGameCtrl::I()->prop_ArenaUserData();
    for (int id : {2, 1}) {
        season.m_Id = static_cast<u64>(id);
        buttons->PointDisp();
        Driver::Tap("POINT_BONUS");
        EXPECT_EQ(bool(Driver::Find("POINT_BONUS")), id == 1);
    }
    buttons->OpenPointBonusWindow();
    EXPECT_TRUE(Driver::Sees("ポイント特効キャラクター") && Driver::Sees("獲得ポイント50%アップ"));
    buttons->CloseWindow();
    EXPECT_FALSE(Driver::Sees("ポイント特効キャラクター"));
}

}  // namespace
