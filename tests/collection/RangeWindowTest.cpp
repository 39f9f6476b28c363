#include "TestWorld.h"
#include "collection/detail/UIDetailAttackRangeWindow.h"
#include "collection/rules/RangeGrid.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBCharaRankParam.h"
#include "masterdata/GameDataMgr.h"
#include "ui/MakeWidget.h"
#include "units/CharaData.h"

using engine::Driver;

TEST(RangeGridTest, IsOddAndHoldsTheWholeRange) {
    const struct {
        std::vector<GridMap::Point2> cells;
        int size;
        bool isPlaceholder;
    } cases[] = {
        {{}, 0, false},         {{{1, 0}}, 5, false},      {{{3, 0}, {1, 0}}, 7, false}, {{{2003, 2000}, {1999, 2000}}, 7, false},
        {{{1000, 0}}, 0, true}, {{{9999, 9999}}, 0, true},
    };
    for (auto& c : cases) {
        auto grid = MakeRange(c.cells);
        EXPECT_EQ(std::pair(grid.m_Size, grid.m_IsPlaceholder), std::pair(c.size, c.isPlaceholder));
        for (auto& cell : grid.m_Cells) EXPECT_TRUE(cell.x >= 0 && cell.x < c.size && cell.y >= 0 && cell.y < c.size);
    }
}

struct RangeWindowTest : testing::Test {
    void Show(const std::string& range, const std::string& effect, SpAttackKind kind) {
        auto* data = GameDataMgr::I();
        data->SetTable(Table<DB::DBCharaRankParam>(std::vector<DB::DBCharaRankParam>(5)));
        DB::DBCharaParam kaiju;
        kaiju.m_Id = 1;
        kaiju.m_SpAttackKind = kind;
        kaiju.m_SpAttackRangeTypeStr = range;
        kaiju.m_SpAttackEffectRangeTypeStr = effect;
        data->SetTable(Table<DB::DBCharaParam>({kaiju}));
        window->SetCharaData(0, Shared<CharaData>::Make(data->GetDBCharaParam(1)));
        window->Setup();
        Frames(2);
    }
    static std::string Drawn() {  // the last drawing but its legend
        std::string drawn, last;
        for (auto& item : Driver::Look())
            if (item.kind == "scene") drawn += std::exchange(last, item.text + "\n");
        return drawn;
    }
    engine::Ref<UIDetail::UIDetailAttackRangeWindow> window = MakeWidget<UIDetail::UIDetailAttackRangeWindow>();
};

TEST_F(RangeWindowTest, ADirectedAttackHitsOneSide) {
    Show("1,0&0,1&-1,0&0,-1", "", SpAttackKind::Default);
    EXPECT_EQ(Drawn(), ". . . . . \n. . # . . \n. # @ # . \n. . # . . \n. . . . . \n");
    EXPECT_TRUE(Driver::Tap("効果範囲を見る"));
    EXPECT_EQ(Drawn(), ". . . . . \n. . + . . \n. + @ + . \n. . # . . \n. . . . . \n");
    EXPECT_TRUE(Driver::Sees("効果範囲は攻撃範囲と同じです"));
    EXPECT_TRUE(Driver::Tap("攻撃範囲を見る"));
    EXPECT_FALSE(Driver::Sees("効果範囲は攻撃範囲と同じです"));
}

TEST_F(RangeWindowTest, TheNextKaijuStartsAnew) {
    Show("1000,0", "", SpAttackKind::Default);
    EXPECT_TRUE(window->IsEventBoss());
    EXPECT_EQ(Drawn(), "");
    Show("2001,2000", "2000,2001", SpAttackKind::GeldaSp);
    EXPECT_FALSE(window->IsEventBoss());
    EXPECT_TRUE(Driver::Sees("@ 攻撃の目標"));
    EXPECT_FALSE(Driver::Find("攻撃範囲を見る"));
}
