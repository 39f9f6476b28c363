// The kaiju market.
#include "net/GameNetworkMgr_Send.h"
#include "net/api/market.h"

using namespace webif::market;

void GameNetworkMgr::RequestGoodsList(std::optional<u64> goodsId, bool isAdmission, bool usePass, bool isConnectView) {
    goods_list::Request request;
    request.market_goods_id = goodsId;
    request.is_admission = isAdmission;
    request.use_ticket = usePass;
    Send(request, {.isConnectView = isConnectView});
}

void GameNetworkMgr::RequestBid(u64 goodsId, s32 bidPrice, u64 transactionId) {
    bid::Request request;
    request.transaction_id = transactionId;
    request.market_goods_id = goodsId;
    request.bid_price = static_cast<u64>(s64(bidPrice));
    Send(request, {.codes = {::ResultCode::E1201}});
}

void GameNetworkMgr::RequestSuccessfulBid(u64 goodsId, u64 transactionId) {
    successful_bid::Request request;
    request.transaction_id = transactionId;
    request.market_goods_id = goodsId;
    Send(request, {.codes = {::ResultCode::E9002, ::ResultCode::E1203}});
}

void GameNetworkMgr::RequestCancel(u64 goodsId) {
    cancel::Request request;
    request.market_goods_id = goodsId;
    Send(request);
}

void GameNetworkMgr::RequestRankingList(u64 goodsId, bool) {
    ranking_list::Request request;
    request.market_goods_id = goodsId;
    Send(request, {.isConnectView = false});  // it follows a request that has shown the indicator already
}

void GameNetworkMgr::RequestAddWatchList(u64 goodsId, bool isFavorite) {
    add_watch_list::Request request;
    request.is_register = isFavorite;
    request.market_goods_id = goodsId;
    Send(request);
}

void GameNetworkMgr::RequestReservationList() { Send(reservation_list::Request()); }

void GameNetworkMgr::RequestReserve(u64 charaParamId, bool isReserve) {
    reserve::Request request;
    request.is_register = isReserve;
    request.chara_param_id = charaParamId;
    Send(request);
}

void GameNetworkMgr::RequestNoticeList() { Send(notice_list::Request()); }
void GameNetworkMgr::RequestAnnouncement() { Send(announcement::Request()); }
