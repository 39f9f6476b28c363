// A market with one bidder.
#include "engine/Clock.h"
#include "engine/Random.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "net/Records.h"
#include "net/api/market.h"
#include "net/offline/OfflineServer.h"

using engine::Random;
using namespace webif::market;

namespace {

u64 Today(int days = 0) { return engine::Time::DeviceNow().Date().AddDays(days).ToNumber(); }

// The kaiju that a market trades, in table order.
std::vector<Row<DB::DBCharaParam>> TradedKaijus() {
    std::vector<Row<DB::DBCharaParam>> kaijus;
    for (auto param : GameDataMgr::I()->GetDBCharaParamList())
        if (param->m_Id >= 100 && param->m_Id <= 19999 && param->m_Race != Race::SkillInherit) kaijus.push_back(param);
    return kaijus;
}

}  // namespace

void OfflineServer::DebugCreateDebugGoodsList() {
    if (m_DebugResGoodsList) return;
    auto& list = NewAnswer(m_DebugResGoodsList).goods_list;
    DateTime tomorrow = engine::Time::DeviceNow().AddDays(1);
    for (auto kaiju : TradedKaijus()) {
        u64 n = list.size();
        goods_t& lot = AddRecord(list);
        lot.market_goods_id = n;
        lot.market_type = n < 2 ? 4 : n < 14 ? 1 : 2;  // limited, quick, normal
        lot.type = 1;
        lot.variable_id = kaiju->m_Id;
        lot.level = 1;
        lot.rarity = Idx(kaiju->m_Rarity);
        lot.limit_price = 2000;
        lot.start_price = lot.highest_price = lot.lowest_price = lot.market_type == 1 ? lot.limit_price : 300;
        lot.listing_number = 100;
        lot.start_date = Today();
        lot.end_date = tomorrow.ToNumber() / 100 * 100 + 30;
        lot.payment_deadline = Today(7);
        lot.get_kaiju_coin = Random::Range(0, 100) < 50 ? 50 : 0;
        lot.is_roundup = static_cast<u32>(Random::Range(0, 2));
    }
}

Shared<goods_t> OfflineServer::DebugGetGoods(u64 goodsId) const {
    if (m_DebugResGoodsList)
        for (auto& lot : m_DebugResGoodsList->result->goods_list)
            if (lot->market_goods_id == goodsId) return lot;
    return {};
}

void OfflineServer::Answer(const goods_list::Request& request) {
    DebugCreateDebugGoodsList();
    auto& result = NewAnswer(m_Answers.ResGoodsList());
    result.prompt_decision_market_buy_limit = 2;
    if (!request.market_goods_id) {
        result.goods_list = m_DebugResGoodsList->result->goods_list;
    } else if (auto lot = DebugGetGoods(*request.market_goods_id)) {
        if (request.is_admission) ++lot->visitors_num;
        result.goods_list.push_back(lot);
    }
}

void OfflineServer::Answer(const bid::Request& request) {
    auto lot = NewAnswer(m_Answers.ResBid()).goods = DebugGetGoods(request.market_goods_id);
    if (!lot) return;
    s32 price = lot->bid_price = static_cast<s32>(request.bid_price);
    lot->highest_price = std::max(lot->highest_price, price);
    if (price > 0) lot->status = 1;
    if (price >= lot->limit_price) lot->status = 2;
    if (price > lot->lowest_price) lot->in_range = 1;
}

void OfflineServer::Answer(const successful_bid::Request& request) {
    auto& result = NewAnswer(m_Answers.ResSuccessfulBid());
    result.goods = DebugGetGoods(request.market_goods_id);
    result.property = Purse();
    if (!result.goods) return;
    result.goods->status = 3;
    result.get_kaiju_coin = result.goods->get_kaiju_coin;
}

void OfflineServer::Answer(const cancel::Request& request) {
    auto lot = NewAnswer(m_Answers.ResCancel()).goods = DebugGetGoods(request.market_goods_id);
    if (lot) lot->status = 2, lot->is_canceled = 1;
}

void OfflineServer::Answer(const ranking_list::Request& request) {
    auto& list = NewAnswer(m_Answers.ResRankingList()).ranking_list;
    auto lot = DebugGetGoods(request.market_goods_id);
    if (!lot) return;
    for (s32 rank = 1; rank <= lot->listing_number + 10; ++rank) AddRecord(list) = {101, Text::Empty(), 0, rank, 0};
    if (lot->status < 1) return;
    list[0]->bid_price = lot->bid_price;
    list[0]->user_name = "myname";
    list[0]->bid_date = engine::Time::DeviceNow().ToNumber();
}

// ---- Watching and news

void OfflineServer::Answer(const add_watch_list::Request& request) {
    auto& result = NewAnswer(m_Answers.AddWatchList());
    result.market_goods_id = request.market_goods_id;
    if (auto lot = DebugGetGoods(request.market_goods_id)) result.is_register = static_cast<u32>(lot->is_watch = lot->is_watch == 0);
}

void OfflineServer::Answer(const reservation_list::Request&) {
    auto& slot = m_Answers.ResReservationList();
    if (slot) return;
    auto& list = NewAnswer(slot).reservation_list;
    for (auto kaiju : TradedKaijus()) AddRecord(list) = {kaiju->m_Id, 0};
}

void OfflineServer::Answer(const reserve::Request& request) {
    auto& result = NewAnswer(m_Answers.ResReserve());
    auto& slot = m_Answers.ResReservationList();
    if (!slot) return;
    for (auto& entry : slot->result->reservation_list)
        if (entry->chara_param_id == request.chara_param_id) {
            entry->is_register = entry->is_register == 0;
            result.chara_param_id = static_cast<s64>(request.chara_param_id);
            result.is_register = entry->is_register;
        }
}

void OfflineServer::Answer(const notice_list::Request&) {
    auto& slot = m_Answers.ResNoticeList();
    if (slot) return;
    auto& list = NewAnswer(slot).notice_list;
    for (u32 type : {2u, 7u}) {
        auto& notice = AddRecord(list);
        u64 lot = list.size();
        AddRecord(notice.goods_list) = {lot, 2, 1, lot, 3, Today(7), 0, 0};
        notice.type = type;
        notice.date = Today();
        notice.price = 40000;
    }
}

void OfflineServer::Answer(const announcement::Request&) {
    auto& slot = m_Answers.ResAnnouncement();
    if (slot) return;
    auto& list = NewAnswer(slot).announcement_list;
    for (u64 kaiju : {106, 106, 131}) {
        auto order = static_cast<u32>(list.size() + 1);
        AddRecord(list) = {1, kaiju, order, Today(), Today(5), 0, 0};
    }
}
