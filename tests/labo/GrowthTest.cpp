#include "labo/rules/Growth.h"

#include "LaboData.h"
#include "labo/mix/UILaboMixWindow.h"
#include "masterdata/DBItem.h"
#include "net/GameNetworkMgr.h"
#include "player/UserParam.h"
#include "ui/MakeWidget.h"

using namespace Labo;
using User::UserParam;

namespace {

struct Growth : LaboData {
    static constexpr u64 Plain = 11, OfSpeed = 12, Large = 13;  // capsules

    Growth() {
        auto capsule = [](u64 id, CompatibilityType type, u32 size) {
            return DB::DBItem{.m_Id = id, .m_Type = ItemType::ExpCapsule, .m_CompatibilityType = type, .m_VariableValue = size};
        };
        items = {capsule(Plain, CompatibilityType::None, 1), capsule(OfSpeed, CompatibilityType::Speed, 1),
                 capsule(Large, CompatibilityType::Power, 2)};
        Const(ConstCategory::CharaMaxLevel_Star1, {10, 10, 10, 10, 10, 10});
        Const(ConstCategory::CharaExpRate_Star1, {100, 100, 100, 100, 100, 100});
        Const(ConstCategory::CharaExp_Lv2, {100, 200, 300, 400, 500, 600, 700, 800, 900});
        Const(ConstCategory::CharaStrengthenBaseExp_CapsuleAttribute_Star1, {150, 1000});
        Const(ConstCategory::CharaStrengthenBaseExp_CapsuleNormal_Star1, {100, 500});
        Const(ConstCategory::CharaStrengthenBaseExp_Attribute_Star1, {0, 0, 30});
        Const(ConstCategory::CharaStrengthenBaseExp_Normal_Star1, {0, 0, 20});
        Const(ConstCategory::CharaStrengthenLevelExp_Attribute_Star1, {0, 0, 3});
        Const(ConstCategory::CharaStrengthenLevelExp_Normal_Star1, {0, 0, 2});
        Const(ConstCategory::CharaStrengthenBaseCost_Chara_Star1, {0, 0, 500});
        Const(ConstCategory::CharaStrengthenBaseCost_Capsule_Star1, {50, 50});
        Const(ConstCategory::CharaStrengthenTargetLevelCost_Star1, {0, 0, 10});
        Load();
        GameDataMgr::I()->SetTable(Table<DB::DBItem>(items));
    }
    static Row<DB::DBItem> Item(u64 id) { return GameDataMgr::I()->GetDBItem(id); }
    std::vector<DB::DBItem> items;
};

TEST_F(Growth, MaterialsGiveExpByTypeAndCostForEachUnit) {
    auto base = Make(Power, 4);
    Materials materials{{Make(Power, 6), Make(Speed, 6)}, {{Item(Plain), 2}, {Item(OfSpeed), 1}}};
    EXPECT_EQ(CalcExp(*base, materials), (30 + 3 * 5) + (20 + 2 * 5) + 2 * 150 + 100);
    EXPECT_EQ(CalcCost(*base, materials), 5 * 10 * 3 + 2 * 500 + 3 * 50);
    EXPECT_TRUE(CheckRarity(materials));
    materials.kaiju = {Make(Power, 6, Rarity::Star_2)};
    EXPECT_FALSE(CheckRarity(materials));
}

TEST_F(Growth, ExpLeadsToALevel) {
    struct Case {
        int level;
        u64 won;
        int reached;
        u64 exp, next;
    };
    for (auto& c : {Case{1, 0, 1, 0, 100}, Case{1, 99, 1, 99, 100}, Case{1, 300, 3, 0, 300}, Case{1, 301, 3, 1, 300},
                    Case{9, 5000, 10, 0, 0}, Case{10, 5000, 10, 0, 0}}) {
        auto r = ExpCalculation(*Make(Power, c.level), c.won);
        EXPECT_EQ(std::tuple(r.level, r.exp, r.nextExp, r.maxLevel), std::tuple(c.reached, c.exp, c.next, 10u)) << c.won;
    }
}

TEST_F(Growth, CapsulesThatServeTheBaseComeFirst) {
    std::vector<Capsules> stock = {{Item(OfSpeed), 1}, {Item(Plain), 1}, {Item(Large), 1}};
    auto order = [&](u64 kaiju) {
        std::vector<u64> ids;
        for (auto& capsules : InListingOrder(*Make(kaiju, 1), stock)) ids.push_back(capsules.item->m_Id);
        return ids;
    };
    EXPECT_EQ(order(Power), (std::vector<u64>{Large, Plain, OfSpeed}));
    EXPECT_EQ(order(Speed), (std::vector<u64>{OfSpeed, Plain, Large}));
}

TEST_F(Growth, ABundleGoesAsFarAsStockAndGoldReach) {
    auto base = Make(Power, 1);
    std::vector<Capsules> stock = {{Item(Plain), 0}};
    struct Case {
        u64 owned, gold, units;
        int level, min;
        bool ok;
    };
    for (auto& c : {Case{100, 10000, 30, 10, 2, true}, Case{4, 10000, 4, 4, 2, true}, Case{100, 100, 2, 3, 2, true},
                    Case{100, 49, 0, 1, 2, false}, Case{0, 10000, 0, 1, 1, false}}) {
        stock[0].num = c.owned;
        auto b = OpenBundle(*base, stock, c.gold);
        EXPECT_EQ(std::tuple(b.num, b.result.level, b.maxLevel, b.minLevel, b.isPossible),
                  std::tuple(c.units, c.level, c.level, c.min, c.ok))
            << c.owned << " for " << c.gold;
        EXPECT_EQ(b.cost, c.units * 50);
    }
}

TEST_F(Growth, TheCounterMovesToTheNextLevelThatAnotherChoiceReaches) {
    auto base = Make(Power, 1);
    std::vector<Capsules> stock = {{Item(Large), 3}};
    auto b = OpenBundle(*base, stock, 100000);
    ASSERT_EQ(b.result.level, 8);
    std::vector<int> levels;
    while (ChangeBundle(b, *base, stock, 100000, b.result.level - 1)) levels.push_back(b.result.level);
    EXPECT_EQ(levels, (std::vector<int>{6, 5}));
    EXPECT_EQ(b.num, 1u);
    EXPECT_TRUE(ChangeBundle(b, *base, stock, 60, 6));
    EXPECT_FALSE(b.isPossible);  // two cost more than he has
}

TEST_F(Growth, TheWindowTellsWhatIsMissingAfterwards) {
    UserParam::I()->Gold(1000);
    auto window = MakeWidget<OutGame::UILaboMixWindow>();
    window->SetMaterialList(Make(Power, 1), {{Item(Plain), 2}});
    EXPECT_EQ(window->m_AfterParam->LEVEL->GetMainText() + " " + window->m_AfterParam->EXP_COUNT->GetMainText(), "3 300");
}

TEST_F(Growth, TheWindowListsFirstWhatServesTheBaseBest) {
    UserParam::I()->Gold(1000);
    auto window = MakeWidget<OutGame::UILaboMixWindow>();
    window->SetMaterialList(Make(Power, 1), {{Item(Plain), 1}, {Item(Large), 1}});
    std::vector<u64> ids;
    for (auto& icon : window->m_ScrollView->ScrollContentItems())
        ids.push_back(icon->Get<OutGame::UISmallItemCell>()->CellData()->m_Icon.m_VariableId);
    EXPECT_EQ(ids, (std::vector<u64>{Large, Plain}));
}

TEST_F(Growth, OfflineTooItIsPaidInFull) {
    GameNetworkMgr::I()->CrntAccessPoint(AccessPoint::Offline);
    auto& player = *UserParam::I()->UserData();
    auto canPay = [] { return PlanMix(Make(Power, 1), {}, {{Plain, 1}}).IsPayable(); };
    player.m_Gold = 50;
    EXPECT_FALSE(canPay());
    player.m_UserItemList = {{Plain, 1}};
    EXPECT_TRUE(canPay());
    player.m_Gold = 49;
    EXPECT_FALSE(canPay());
}

}  // namespace
