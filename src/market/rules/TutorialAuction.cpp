#include "market/rules/TutorialAuction.h"

#include "core/ByName.h"
#include "market/rules/Ranking.h"
#include "masterdata/GameDataMgr.h"
#include "player/UserParam.h"
#include "units/CharaData.h"

namespace KaijuMarket {
namespace {

constexpr int StartPrice = 800, LimitPrice = 6000, ListingNumber = 2, Rows = 12;

constexpr const char* Rivals[] = {"", "ヴォサックA", "ヴォサックB", "ヴォサックC", "ヴォサックD"};  // by user id
constexpr u64 A = 1, B = 2, C = 3, D = 4, Mine = 999;

struct Turn {
    std::pair<u64, int> ranking[5];  // who has bid how much; 0: nobody
    int lowest, highest, mine;
    BidRange range;
    int rankCount, myRank;
};
const Turn& TurnOf(TutorialRankIdx idx) {
    using enum BidRange;
    using T = TutorialRankIdx;
    static constexpr ByName<T, Turn> turns = {
        {T::First, {{}, StartPrice, StartPrice, 0, OutSide, 0, -1}},
        {T::MineBid_1, {{{Mine, 800}}, 800, 800, 800, InSide, 1, 1}},
        {T::UserBid_1, {{{Mine, 800}, {A, 800}}, 800, 800, 800, InSide, 2, 1}},
        {T::UserBid_2, {{{B, 801}, {Mine, 800}, {A, 800}}, 800, 801, 800, InSide, 3, 2}},
        {T::UserBid_3, {{{B, 801}, {C, 801}, {Mine, 800}, {A, 800}}, 800, 801, 800, OutSide, 4, 3}},
        {T::UserBid_4, {{{D, 802}, {B, 801}, {C, 801}, {Mine, 800}, {A, 800}}, 801, 802, 800, OutSide, 5, 4}},
        {T::MineBid_2, {{{D, 802}, {Mine, 802}, {B, 801}, {C, 801}, {A, 800}}, 802, 802, 802, InSide, 5, 2}},
        {T::Last, {{{D, 802}, {B, 801}, {C, 801}, {A, 800}}, 801, 802, LimitPrice, InSide, 5, 1}},
    };
    return turns[idx];
}

}  // namespace

Shared<GoodsTagData> TutorialGoods(u64 charaParamId, const DateTime& now) {
    auto goods = Shared<GoodsTagData>::Make();
    goods->GoodsId = charaParamId;
    goods->MarketType = MarketType::Normal;
    goods->CharaParam = GameDataMgr::I()->GetDBCharaParam(charaParamId);
    goods->m_CharaData = Shared<CharaData>::Make(goods->CharaParam);
    goods->EndTime = now.AddHours(12);
    goods->LowestPrice = goods->HighestPrice = StartPrice;
    goods->JoinNum = 10;
    return goods;
}

BidScreenData TutorialBidScreen(const GoodsTagData& goods) {
    BidScreenData data;
    data.GoodsId = goods.GoodsId;
    data.CharaParam = goods.CharaParam;
    data.m_CharaData = goods.m_CharaData;
    data.EndTime = goods.EndTime;
    data.JoinNum = goods.JoinNum + 1;
    data.StartPrice = StartPrice;
    data.LimitPrice = LimitPrice;
    data.ListingNumber = ListingNumber;
    return TutorialTurn(TutorialRankIdx::First, data, {}, {});
}

BidScreenData TutorialTurn(TutorialRankIdx idx, const BidScreenData& before, const User::UserData& me, const DateTime& now) {
    auto& turn = TurnOf(idx);
    auto data = before;
    data.LowestPrice = turn.lowest;
    data.HighestPrice = turn.highest;
    data.MineBidNum = turn.mine;
    data.BidStatus = turn.mine > 0 ? BidStatus::Bid : BidStatus::None;
    data.BidRange = turn.range;
    data.RankCount = turn.rankCount;
    data.MyRank = turn.myRank;
    data.BidRankList = List<Shared<BidRankData>>::Empty();
    for (auto& [user, amount] : turn.ranking) {
        if (user == 0) break;
        auto& row = *data.BidRankList.emplace_back(Shared<BidRankData>::Make());
        row.Rank = static_cast<int>(data.BidRankList.size());
        row.UserId = user;
        row.IsMine = user == Mine;
        row.Name = row.IsMine ? me.m_UserName : Rivals[user];
        row.BidAmount = amount;
        row.BidTime = now;
        for (auto& old : before.BidRankList)
            if (old->UserId == user && old->BidAmount == amount) row.BidTime = old->BidTime;
    }
    AddBlankRows(data.BidRankList, Rows);
    return data;
}

}  // namespace KaijuMarket
