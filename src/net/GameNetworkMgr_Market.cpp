// The kaiju market. Offline the client keeps a market of its own, whose lots all answers share.
#include "engine/Clock.h"
#include "engine/Random.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/Records.h"
#include "net/api/market.h"

using engine::Random;
using webif::market::goods_t;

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

void GameNetworkMgr::RequestGoodsList(std::optional<u64> goodsId, bool isAdmission, bool usePass, bool isConnectView) {
    if (IsOfflineMode()) return DebugCreateResGoodsList(goodsId, isAdmission);
    webif::market::goods_list::Request request;
    request.market_goods_id = goodsId;
    request.is_admission = isAdmission;
    request.use_ticket = usePass;
    Send(request, m_ResGoodsList, {}, isConnectView);
}

void GameNetworkMgr::RequestBid(u64 goodsId, s32 bidPrice, u64 transactionId) {
    if (IsOfflineMode()) {
        auto lot = DebugGetGoods(goodsId);
        if (lot) DebugUpdateGoods(*lot, bidPrice);
        NewAnswer(m_ResBid).goods = lot;
        return;
    }
    webif::market::bid::Request request;
    request.transaction_id = transactionId;
    request.market_goods_id = goodsId;
    request.bid_price = static_cast<u64>(s64(bidPrice));
    Send(request, m_ResBid, {::ResultCode::E1201});
}

void GameNetworkMgr::RequestSuccessfulBid(u64 goodsId, u64 transactionId) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResSuccessfulBid);
        result.goods = DebugGetGoods(goodsId);
        NewRecord(result.property);
        if (!result.goods) return;
        result.goods->status = 3;
        result.get_kaiju_coin = result.goods->get_kaiju_coin;
        return;
    }
    webif::market::successful_bid::Request request;
    request.transaction_id = transactionId;
    request.market_goods_id = goodsId;
    Send(request, m_ResSuccessfulBid, {::ResultCode::E9002, ::ResultCode::E1203});
}

void GameNetworkMgr::RequestCancel(u64 goodsId) {
    if (IsOfflineMode()) {
        auto lot = DebugGetGoods(goodsId);
        if (lot) lot->status = 2, lot->is_canceled = 1;
        NewAnswer(m_ResCancel).goods = lot;
        return;
    }
    webif::market::cancel::Request request;
    request.market_goods_id = goodsId;
    Send(request, m_ResCancel);
}

void GameNetworkMgr::RequestRankingList(u64 goodsId, bool) {
    if (IsOfflineMode()) return DebugCreateResRankingList(goodsId);
    webif::market::ranking_list::Request request;
    request.market_goods_id = goodsId;
    Send(request, m_ResRankingList, {}, false);  // it follows a request that has shown the indicator already
}

void GameNetworkMgr::RequestAddWatchList(u64 goodsId, bool isFavorite) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_AddWatchList);
        result.market_goods_id = goodsId;
        if (auto lot = DebugGetGoods(goodsId)) result.is_register = static_cast<u32>(lot->is_watch = lot->is_watch == 0);
        return;
    }
    webif::market::add_watch_list::Request request;
    request.is_register = isFavorite;
    request.market_goods_id = goodsId;
    Send(request, m_AddWatchList);
}

void GameNetworkMgr::RequestReservationList() {
    if (!IsOfflineMode()) return Send(webif::market::reservation_list::Request(), m_ResReservationList);
    if (m_ResReservationList) return;
    auto& list = NewAnswer(m_ResReservationList).reservation_list;
    for (auto kaiju : TradedKaijus()) AddRecord(list) = {kaiju->m_Id, 0};
}

void GameNetworkMgr::RequestReserve(u64 charaParamId, bool isReserve) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResReserve);
        if (!m_ResReservationList) return;
        for (auto& entry : m_ResReservationList->result->reservation_list)
            if (entry->chara_param_id == charaParamId) {
                entry->is_register = entry->is_register == 0;
                result.chara_param_id = static_cast<s64>(charaParamId);
                result.is_register = entry->is_register;
            }
        return;
    }
    webif::market::reserve::Request request;
    request.is_register = isReserve;
    request.chara_param_id = charaParamId;
    Send(request, m_ResReserve);
}

void GameNetworkMgr::RequestNoticeList() {
    if (!IsOfflineMode()) return Send(webif::market::notice_list::Request(), m_ResNoticeList);
    if (m_ResNoticeList) return;
    auto& list = NewAnswer(m_ResNoticeList).notice_list;
    for (u32 type : {2u, 7u}) {
        auto& notice = AddRecord(list);
        u64 lot = list.size();
        AddRecord(notice.goods_list) = {lot, 2, 1, lot, 3, Today(7), 0, 0};
        notice.type = type;
        notice.date = Today();
        notice.price = 40000;
    }
}

void GameNetworkMgr::RequestAnnouncement() {
    if (!IsOfflineMode()) return Send(webif::market::announcement::Request(), m_ResAnnouncement);
    if (m_ResAnnouncement) return;
    auto& list = NewAnswer(m_ResAnnouncement).announcement_list;
    for (u64 kaiju : {106, 106, 131}) {
        auto order = static_cast<u32>(list.size() + 1);
        AddRecord(list) = {1, kaiju, order, Today(), Today(5), 0, 0};
    }
}

// ---- The client's own market

void GameNetworkMgr::DebugCreateDebugGoodsList() {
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

Shared<goods_t> GameNetworkMgr::DebugGetGoods(u64 goodsId) const {
    if (m_DebugResGoodsList)
        for (auto& lot : m_DebugResGoodsList->result->goods_list)
            if (lot->market_goods_id == goodsId) return lot;
    return {};
}

void GameNetworkMgr::DebugCreateResGoodsList(std::optional<u64> goodsId, bool isAdmission) {
    DebugCreateDebugGoodsList();
    auto& result = NewAnswer(m_ResGoodsList);
    result.prompt_decision_market_buy_limit = 2;
    if (!goodsId) {
        result.goods_list = m_DebugResGoodsList->result->goods_list;
    } else if (auto lot = DebugGetGoods(*goodsId)) {
        lot->visitors_num += isAdmission;
        result.goods_list.push_back(lot);
    }
}

void GameNetworkMgr::DebugUpdateGoods(goods_t& lot, s32 bidPrice) {
    lot.bid_price = bidPrice;
    lot.highest_price = std::max(lot.highest_price, bidPrice);
    if (bidPrice > 0) lot.status = 1;
    if (bidPrice >= lot.limit_price) lot.status = 2;
    if (bidPrice > lot.lowest_price) lot.in_range = 1;
}

void GameNetworkMgr::DebugCreateResRankingList(u64 goodsId) {
    auto& list = NewAnswer(m_ResRankingList).ranking_list;
    auto lot = DebugGetGoods(goodsId);
    if (!lot) return;
    for (s32 rank = 1; rank <= lot->listing_number + 10; ++rank) AddRecord(list) = {101, Text::Empty(), 0, rank, 0};
    if (lot->status < 1) return;
    list[0]->bid_price = lot->bid_price;
    list[0]->user_name = "myname";
    list[0]->bid_date = engine::Time::DeviceNow().ToNumber();
}
