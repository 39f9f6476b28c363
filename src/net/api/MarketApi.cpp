#include "net/api/MarketApi.h"
#include "net/ApiFamily_Send.h"
#include "net/api/market.h"

using namespace webif::market;

void MarketApi::RequestGoodsList(std::optional<u64> goodsId, bool isAdmission, bool usePass, bool isConnectView) {
    goods_list::Request request;
    request.market_goods_id = goodsId;
    request.is_admission = isAdmission;
    request.use_ticket = usePass;
    Send(request, {.isConnectView = isConnectView});
}

void MarketApi::RequestBid(u64 goodsId, s32 bidPrice, u64 transactionId) {
    bid::Request request;
    request.transaction_id = transactionId;
    request.market_goods_id = goodsId;
    request.bid_price = static_cast<u64>(s64(bidPrice));
    Send(request, {.codes = {::ResultCode::E1201}});
}

void MarketApi::RequestSuccessfulBid(u64 goodsId, u64 transactionId) {
    successful_bid::Request request;
    request.transaction_id = transactionId;
    request.market_goods_id = goodsId;
    Send(request, {.codes = {::ResultCode::E9002, ::ResultCode::E1203}});
}

void MarketApi::RequestCancel(u64 goodsId) {
    cancel::Request request;
    request.market_goods_id = goodsId;
    Send(request);
}

void MarketApi::RequestRankingList(u64 goodsId, bool) {
    ranking_list::Request request;
    request.market_goods_id = goodsId;
    Send(request, {.isConnectView = false});  // it follows a request that has shown the indicator already
}

void MarketApi::RequestAddWatchList(u64 goodsId, bool isFavorite) {
    add_watch_list::Request request;
    request.is_register = isFavorite;
    request.market_goods_id = goodsId;
    Send(request);
}

void MarketApi::RequestReservationList() { Send(reservation_list::Request()); }

void MarketApi::RequestReserve(u64 charaParamId, bool isReserve) {
    reserve::Request request;
    request.is_register = isReserve;
    request.chara_param_id = charaParamId;
    Send(request);
}

void MarketApi::RequestNoticeList() { Send(notice_list::Request()); }
void MarketApi::RequestAnnouncement() { Send(announcement::Request()); }
