// How the player stands with a lot, which lots a tab shows, and what the news shows first.
#include "market/list/GoodsLists.h"
#include "net/Records.h"
#include "net/api/market.h"
#include "player/ShippedData.h"
#include "units/CharaData.h"

using namespace KaijuMarket;
using UIKaijuMarket::HistoryTabType;
using webif::market::goods_t;

namespace {

struct MarketRules : ShippedData {
    static constexpr u64 Kaiju = 101;
    GoodsTagData& Add(u64 id, BidStatus status, MarketType market = MarketType::Normal) {
        auto& goods = *all.emplace_back(Shared<GoodsTagData>::Make());
        goods.GoodsId = id;
        goods.BidStatus = status;
        goods.MarketType = market;
        goods.m_CharaData = Shared<CharaData>::Make(Kaiju, Rarity::Star_3, 1, 1, CharaData::SkillLevelParam());
        return goods;
    }
    static std::vector<u64> Ids(const GoodsList& list) {
        std::vector<u64> ids;
        for (auto& goods : list) ids.push_back(goods->GoodsId);
        return ids;
    }
    GoodsList all = GoodsList::Empty();
};
using Ids = std::vector<u64>;

TEST_F(MarketRules, WhatTheServerSaysOfABid) {
    using enum BidStatus;
    struct {
        s32 status, waiting, canceled, soldOut;
        BidStatus expected;
    } cases[] = {
        {0, 0, 0, 0, None},          {0, 0, 0, 1, SoldOut},    {1, 0, 0, 0, Bid},
        {1, 0, 1, 0, Cancel},        {1, 2, 0, 0, CancelWait}, {1, 2, 0, 1, SoldOut_CancelWait},
        {2, 0, 0, 0, PaymentBefore}, {2, 0, 1, 0, Cancel},     {3, 0, 0, 0, PaymentAfter},
        {7, 0, 0, 0, None},
    };
    for (auto& c : cases) {
        goods_t goods;
        goods.status = c.status;
        goods.waiting_count = c.waiting;
        goods.is_canceled = c.canceled;
        goods.is_sold_out = c.soldOut;
        EXPECT_EQ(ToBidStatus(goods), c.expected) << c.status << c.waiting << c.canceled << c.soldOut;
    }
}

TEST_F(MarketRules, TheBonusIsEarnedAtTheLimit) {
    goods_t goods;
    goods.variable_id = Kaiju;
    goods.limit_price = 1000;
    goods.bid_price = 1000;
    EXPECT_FALSE(GoodsTagData(goods).IsQuickBonusLimitPrice());
    goods.prompt_decision_bonus_item = decltype(goods.prompt_decision_bonus_item)::Empty();
    EXPECT_FALSE(GoodsTagData(goods).IsQuickBonus());
    AddRecord(goods.prompt_decision_bonus_item).type = 4;
    EXPECT_TRUE(GoodsTagData(goods).IsQuickBonusLimitPrice());
    goods.bid_price = 999;
    EXPECT_TRUE(GoodsTagData(goods).IsQuickBonus());
    EXPECT_FALSE(GoodsTagData(goods).IsQuickBonusLimitPrice());
}

TEST_F(MarketRules, ATabShowsWhatCanBeBidFor) {
    Add(1, BidStatus::None, MarketType::Limited);
    Add(2, BidStatus::Bid, MarketType::Normal).Favorite = true;
    Add(3, BidStatus::SoldOut, MarketType::Vip).Favorite = true;
    Add(4, BidStatus::PaymentBefore, MarketType::Normal).Favorite = true;
    Add(5, BidStatus::CancelWait, MarketType::Quick);
    EXPECT_EQ(Ids(GoodsOfTab(all, Scene::Limited)), (::Ids{1}));
    EXPECT_EQ(Ids(GoodsOfTab(all, Scene::General)), (::Ids{2}));
    EXPECT_EQ(Ids(GoodsOfTab(all, Scene::Vip)), (::Ids{3}));
    EXPECT_EQ(Ids(GoodsOfTab(all, Scene::Quick)), ::Ids());
    EXPECT_EQ(Ids(GoodsOfTab(all, Scene::WatchList)), (::Ids{2, 3}));
    EXPECT_EQ(Ids(GoodsOfHistory(all, HistoryTabType::CancelWait)), (::Ids{5}));
}

TEST_F(MarketRules, WhatMustBePaidComesFirst) {
    DateTime day(2021, 1, 10);
    Add(1, BidStatus::PaymentAfter).EndTime = day;
    Add(2, BidStatus::Cancel).EndTime = day.AddDays(1);
    Add(3, BidStatus::PaymentBefore).PaymentDate = day.AddDays(3);
    Add(4, BidStatus::PaymentBefore).PaymentDate = day.AddDays(2);
    auto& rare = Add(5, BidStatus::PaymentAfter);
    rare.EndTime = day;
    rare.m_CharaData = Shared<CharaData>::Make(Kaiju, Rarity::Star_5, 1, 1, CharaData::SkillLevelParam());
    EXPECT_EQ(Ids(GoodsOfHistory(all, HistoryTabType::History)), (::Ids{4, 3, 2, 5, 1}));
}

TEST_F(MarketRules, AListIsOldOnceATimeIsOver) {
    DateTime now(2021, 1, 10);
    Add(1, BidStatus::Bid).EndTime = now;
    Add(2, BidStatus::PaymentAfter);  // its times no longer matter
    auto& unpaid = Add(3, BidStatus::PaymentBefore);
    unpaid.PaymentDate = now;
    EXPECT_FALSE(HasOutdated(all, now));
    unpaid.PaymentDate = now.AddSeconds(-1);
    EXPECT_TRUE(HasOutdated(all, now));
    all.pop_back();
    EXPECT_TRUE(HasOutdated(all, now.AddSeconds(1)));
}

TEST_F(MarketRules, GeneralNewsComesFirst) {
    webif::market::announcement::result_t result;
    struct {
        u64 id, kaiju;
        u32 order;
        u64 day;
    } entries[] = {{1, 101, 100, 20210120000000},
                   {50000, 102, 99, 20210101000000},
                   {60000, 103, 2, 20210102000000},
                   {3, 104, 1, 20210102000000},
                   {50001, 0, 150, 0},
                   {59999, 0, 160, 0},
                   {5, 4040, 1, 20210101000000}};  // no such kaiju
    for (auto& e : entries) AddRecord(result.announcement_list) = {e.id, e.kaiju, e.order, e.day, e.day, 0, 0};
    std::vector<u32> orders;
    for (auto& news : ToNews(result)) orders.push_back(news.m_DisplayOrder);
    EXPECT_EQ(orders, (std::vector<u32>{160, 150, 1, 2, 99, 100}));
}

}  // namespace
