// The kaiju market: lots, bids, payment, rankings, reservations and news.
#pragma once
#include <optional>

#define API_FAMILY "net/api/market.inc"
#include "net/api/Family.inc"

class MarketApi : public ApiFamily {
public:
    using ApiFamily::ApiFamily;

    void RequestGoodsList(std::optional<u64> goodsId, bool isAdmission, bool usePass, bool isConnectView);
    void RequestBid(u64 goodsId, s32 bidPrice, u64 transactionId);
    void RequestSuccessfulBid(u64 goodsId, u64 transactionId);
    void RequestCancel(u64 goodsId);
    void RequestRankingList(u64 goodsId, bool isConnectView);
    void RequestAddWatchList(u64 goodsId, bool isFavorite);
    void RequestReservationList();
    void RequestReserve(u64 charaParamId, bool isReserve);
    void RequestNoticeList();
    void RequestAnnouncement();

#include "net/api/Answers.inc"
};
