#include "market/rules/Ranking.h"

#include <climits>
#include <unordered_map>

namespace KaijuMarket {
namespace {

// Without a rank he stands behind everybody.
int Place(const BidScreenData& d) { return d.MyRank >= 1 ? d.MyRank : INT_MAX; }

auto QuickBids(const BidScreenData& d) {
    return std::count_if(d.BidRankList.begin(), d.BidRankList.end(),
                         [&](auto& row) { return !row->IsBlank && row->BidAmount >= d.LimitPrice; });
}

}  // namespace

void AddBlankRows(List<Shared<BidRankData>>& rows, int count) {
    while (static_cast<int>(rows.size()) < count) {
        auto& row = *rows.emplace_back(Shared<BidRankData>::Make());
        row.Rank = static_cast<int>(rows.size());
        row.IsBlank = true;
    }
}

void UpdateRankArrow(const BidScreenData& prev, const BidScreenData& now) {
    std::unordered_map<u64, int> ranks;
    for (auto& row : prev.BidRankList)
        if (!row->IsBlank) ranks[row->UserId] = row->Rank;
    for (auto& row : now.BidRankList) {
        auto before = ranks.find(row->UserId);
        if (row->IsBlank) row->RankArrow = RankArrow::None;
        else if (row->BidAmount >= now.LimitPrice) row->RankArrow = RankArrow::QuickBid;
        else if (before == ranks.end() || row->Rank < before->second) row->RankArrow = RankArrow::Up;
        else row->RankArrow = row->Rank == before->second ? RankArrow::Stay : RankArrow::Down;
    }
}

RankActionType RankAction(const BidScreenData& prev, const BidScreenData& now, bool isBid) {
    bool isInSide = now.BidRange == BidRange::InSide;
    if (Place(now) == Place(prev)) return RankActionType::None;
    if (Place(now) > Place(prev)) return isInSide ? RankActionType::RankDown : RankActionType::RankDownOutSide;
    if (!isInSide) return isBid ? RankActionType::OutSideToOutSide : RankActionType::RankUp;
    return prev.BidRange == BidRange::InSide ? RankActionType::RankUp : RankActionType::RankUpInSide;
}

RankNews NewsOf(RankActionType action, int myRank) {
    switch (action) {
        case RankActionType::RankUpInSide: return {true, "落札圏内へ\nランクアップ!!"};
        case RankActionType::RankUp: return {true, Str(myRank, "位へ\nランクアップ!!")};
        case RankActionType::RankDownOutSide: return {false, "落札圏外へ\nランクダウン!!"};
        case RankActionType::RankDown: return {false, Str(myRank, "位へ\nランクダウン!!")};
        default: return {false, "落札圏内に\n届かず!!"};
    }
}

bool IsOtherQuickBid(const BidScreenData& prev, const BidScreenData& now) { return QuickBids(now) > QuickBids(prev); }

List<BidRankViewData> ToRankView(const List<Shared<BidRankData>>& rows, int maxGoodsNum) {
    int count = static_cast<int>(rows.size());
    if (count < maxGoodsNum) Log::Error("商品数とリストが一致しない。");
    auto view = List<BidRankViewData>::Empty();
    for (int i = 0; i < count; ++i) {
        if (i == maxGoodsNum) view.push_back({.IsBorderLine = true});
        auto& row = rows[static_cast<size_t>(i)];
        view.push_back({.RankData = row, .IsMine = row->IsMine, .IsOutSide = i >= maxGoodsNum});
    }
    return view;
}

}  // namespace KaijuMarket
