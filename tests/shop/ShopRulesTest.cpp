#include "TestWorld.h"
#include "masterdata/DBConstParam.h"
#include "masterdata/DBItem.h"
#include "masterdata/DBProduct.h"
#include "masterdata/DBTradeShop.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "net/Records.h"
#include "net/api/common.h"
#include "net/api/item.h"
#include "player/UserParam.h"
#include "shop/rules/Lineup.h"
#include "shop/rules/Recovery.h"
#include "shop/rules/Trade.h"

using OutGameDef::ShopKind;
using STATUS = OutGame::ShopGoodsCellData::STATUS;

namespace {

constexpr u64 Drink = 1, Candy = 2, Dated = 3, Sooner = 9, Radar = 4, Quick = 8, Medal = 7, Room = 5, Factor = 6;

SerializableDateTime Date(const char* text) { return SerializableDateTime(std::string(text)); }

struct ShopRules : testing::Test {
    using Ids = std::vector<int>;  // of the offered items; below zero: the player's own

    ShopRules() {
        auto* data = GameDataMgr::I();
        data->SetTable(Table<DB::DBConstParam>({{static_cast<u64>(ConstCategory::StaminaOverFlowMax), 200},
                                                {static_cast<u64>(ConstCategory::BlankEggMaxNum), 50},
                                                {static_cast<u64>(ConstCategory::ShopDnaQuestRecoveryCountMax), 3},
                                                {static_cast<u64>(ConstCategory::ShopItemUpdateNumMax), 3},
                                                {static_cast<u64>(ConstCategory::ShopItemUpdateInterval), 6}}));
        data->SetTable(
            Table<DB::DBItem>({{.m_Id = Drink, .m_Type = ItemType::StaminaRecovery, .m_Value = 50},
                               {.m_Id = Candy, .m_Type = ItemType::StaminaRecovery_FixedValue, .m_Value = 10},
                               {.m_Id = Dated, .m_Type = ItemType::StaminaRecovery, .m_UseEndDate = Date("2022/01/01 00:00:00")},
                               {.m_Id = Sooner, .m_Type = ItemType::StaminaRecovery, .m_UseEndDate = Date("2021/06/01 00:00:00")},
                               {.m_Id = Radar, .m_Type = ItemType::DnaQuestNumRecovery, .m_Value = 3},
                               {.m_Id = Room, .m_Type = ItemType::FrameExpansion, .m_Value = 5},
                               {.m_Id = Factor, .m_Type = ItemType::Other},
                               {.m_Id = Medal, .m_Type = ItemType::Trade},
                               {.m_Id = Quick, .m_Type = ItemType::StaminaRecovery, .m_QuickFlag = true}}));
        auto product = [](u64 id, ProductKind kind, u64 item) {
            DB::DBProduct row;
            row.m_Id = id;
            row.m_ProductKind = kind;
            row.m_TargetType = kind == ProductKind::Recovery ? RewardType::None : RewardType::Item;
            row.m_ItemId = item;
            return row;
        };
        constexpr u64 Unknown = 999;
        data->SetTable(Table<DB::DBProduct>({product(1, ProductKind::Item, Medal), product(2, ProductKind::Recovery, Radar),
                                             product(3, ProductKind::Recovery, Drink), product(4, ProductKind::Other, Room),
                                             product(5, ProductKind::Other, Factor), product(6, ProductKind::Item, Unknown)}));
        Own({{Drink, 2}, {Candy, 1}, {Dated, 1}, {Sooner, 1}, {Radar, 5}, {Quick, 1}, {Medal, 10}});
        User::UserParam::I()->Gold(25);
        auto& products = NewAnswer(list).item_product_list;
        for (u64 id : {6, 5, 4, 3, 2, 1, 77}) AddRecord(products) = {id, id == 5, 0, {}};
    }
    static void Own(std::vector<std::pair<u64, u64>> items) {
        Shared<webif::item::item_list::Response> held;
        auto& answer = NewAnswer(held);
        for (auto [id, count] : items) {
            auto& item = AddRecord(answer.item_list);
            item.item_id = id;
            item.item_num = count;
        }
        User::UserParam::I()->SetUserItemData(held);
    }
    Ids Items(ShopKind kind, ItemType only = ItemType::None, u64 onlyId = 0) const {
        Ids ids;
        for (auto& goods : Shop::Offers(*list, kind, only, onlyId))
            ids.push_back(static_cast<int>(goods->m_Item->m_Id) * (goods->m_Id == 0 ? -1 : 1));
        return ids;
    }
    Shared<webif::shop::product_list::Response> list;
};

TEST_F(ShopRules, EachTabHasItsOffers) {
    EXPECT_EQ(Items(ShopKind::Item), (Ids{Medal}));
    EXPECT_EQ(Items(ShopKind::Other), (Ids{Factor, Room}));
    EXPECT_EQ(Items(ShopKind::Other, ItemType::Other, Factor), (Ids{Factor}));
    for (auto& goods : Shop::Offers(*list, ShopKind::Other)) EXPECT_EQ(goods->m_IsUsedAtOnce, goods->m_Item->m_Id == Room);
    for (auto& product : list->result->item_product_list) product->remaining_buy_count = 3;
    EXPECT_EQ(Shop::Offers(*list, ShopKind::Other)[0]->m_RemainNum, 3u);
    EXPECT_FALSE(Shop::Offers(*list, ShopKind::Item)[0]->m_RemainNum);
    // Own ones that end soon come first, then the others.
    EXPECT_EQ(Items(ShopKind::Recovery),
              (Ids{-static_cast<int>(Sooner), -static_cast<int>(Dated), -static_cast<int>(Drink), -static_cast<int>(Candy), Drink, Radar}));
    EXPECT_EQ(Items(ShopKind::Recovery, ItemType::DnaQuestNumRecovery), (Ids{Radar}));
    EXPECT_EQ(Shop::Offers(*list, ShopKind::Other)[0]->m_Status, STATUS::DISABLE);
    auto own = Shop::CostOf(*Shop::Offers(*list, ShopKind::Recovery)[2]);
    EXPECT_EQ(std::tuple(own.m_CostKind, own.m_CostId, own.m_Value), std::tuple(CostKind::Item, Drink, 1u));
}
TEST_F(ShopRules, ALineupEndsByTheClock) {
    struct Case {
        int hour, minute;
        u64 interval;
        int day, next;
    };
    for (auto& c : {Case{9, 30, 3, 15, 12}, Case{12, 0, 3, 15, 15}, Case{22, 0, 3, 16, 0}, Case{0, 0, 24, 16, 0}, Case{9, 0, 48, 16, 0},
                    Case{9, 0, 0, 16, 0}, Case{23, 59, 5, 16, 0}, Case{11, 59, 5, 15, 15}})
        EXPECT_EQ(Shop::NextUpdate(DateTime(2021, 1, 15, c.hour, c.minute), c.interval), DateTime(2021, 1, c.day, c.next))
            << c.hour << " every " << c.interval;

    list->server_date_time = 20210115130000;
    list->result->item_product_update_cost = 10000;
    auto lineup = Shop::LineupOf(*list, ShopKind::Item);
    EXPECT_EQ(lineup->m_Until, DateTime(2021, 1, 15, 18));
    EXPECT_TRUE(lineup->m_IsCountCampaign && !lineup->m_IsCostCampaign);
    EXPECT_FALSE(Shop::LineupOf(*list, ShopKind::Recovery));
}
TEST_F(ShopRules, ARecoveryEndsAtItsLimit) {
    struct Case {
        u64 item;
        u32 stamina;
        u64 after;
        bool isMax, isOverFlow;
    };
    for (auto& c : {Case{Drink, 50, 100, false, false}, Case{Drink, 150, 200, false, false}, Case{Drink, 151, 200, false, true},
                    Case{Drink, 200, 200, true, true}, Case{Drink, 230, 230, true, true}, Case{Candy, 195, 200, false, true}}) {
        auto vitality = Shared<webif::common::vitality_t>::Make();
        vitality->stamina = c.stamina;
        vitality->max_stamina = 100;
        User::UserParam::I()->UpdateVitality(vitality);
        auto raise = Shop::Preview(*GameDataMgr::I()->GetDBItem(c.item));
        EXPECT_EQ(std::tuple(raise->m_Before, raise->m_After, raise->m_IsMax, raise->m_IsOverFlow),
                  std::tuple(c.stamina, c.after, c.isMax, c.isOverFlow));
    }
    EXPECT_FALSE(Shop::Preview(*GameDataMgr::I()->GetDBItem(Medal)));
    EXPECT_EQ(std::pair(Shop::DnaRecoveriesLeft(1), Shop::DnaRecoveriesLeft(5)), std::pair(u64(2), u64(0)));
}
TEST_F(ShopRules, ATradeTakesNoMoreThanThereIs) {
    DB::DBTradeShopGoods goods{.m_Id = 1,
                               .m_TradeShopId = 1,
                               .m_CostKind = {CostKind::Item, CostKind::Money},
                               .m_CostId = {Medal},
                               .m_CostValue = {3, 10},
                               .m_Type = RewardType::Character};
    EXPECT_EQ(Shop::TradeNumMax(goods, 5, {}), 2u);  // the gold
    EXPECT_EQ(Shop::TradeNumMax(goods, 1, {}), 1u);
    EXPECT_EQ(Shop::TradeNumMax(goods, {}, 0), 0u);
    EXPECT_EQ(Shop::TradeNumMax({.m_ItemNum = 3}, {}, 7), 2u);  // the room for three at a time
    EXPECT_EQ(Shop::ChangedBy(goods), (std::vector{Stock::Charas, Stock::Items}));
    auto twice = goods;
    twice.m_CostKind = {CostKind::Money, CostKind::Money};
    twice.m_CostValue = {10, 5};
    EXPECT_EQ(Shop::TradeNumMax(twice, 5, {}), 1u);
    auto free = goods;
    free.m_CostValue = {};
    EXPECT_EQ(Shop::TradeNumMax(free, {}, {}), 100u);

    auto egg = goods, soldOut = goods;
    egg.m_Id = 2;
    egg.m_Type = RewardType::BlankEgg;
    egg.m_DisplayOrder = soldOut.m_DisplayOrder = 9;
    egg.m_CostKind = {CostKind::Money};
    soldOut.m_Id = 3;
    soldOut.m_CostKind = {CostKind::Item};
    soldOut.m_CostId = {Drink};
    GameDataMgr::I()->SetTable(Table<DB::DBTradeShopGoods>({goods, egg, soldOut}));

    Shared<webif::shop::trade_goods_list::Response> told;
    auto& answer = NewAnswer(told);
    for (u64 id : std::vector<u64>{1, 2, 3})
        AddRecord(answer.trade_shop_goods_list) = {1, id, id == 3 ? std::optional<u64>(0) : std::nullopt};
    auto cells = Shop::TradeGoods(*told, 50);
    ASSERT_EQ(cells.size(), 3u);
    EXPECT_EQ(std::tuple(cells[0]->m_Id, cells[1]->m_Id, cells[2]->m_Id), std::tuple(2u, 1u, 3u));
    EXPECT_EQ(std::pair(cells[0]->m_Status, cells[2]->m_Status), std::pair(STATUS::DISABLE, STATUS::SOLD_OUT));
    EXPECT_EQ(Shop::TradeGoods(*told, 49)[0]->m_TradeNumMax, 1u);  // there is room for one

    std::vector<u64> held;
    for (auto& cost : Shop::CostsIn(1)) held.push_back(cost->m_Value);
    EXPECT_EQ(held, (std::vector<u64>{10, 2, 25}));
}

}  // namespace
