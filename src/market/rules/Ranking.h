// What has changed in a lot's ranking since it was last asked for.
#pragma once
#include "market/MarketTypes.h"

namespace KaijuMarket {

// What the screen plays when the player's own rank has changed.
ENUM(RankActionType, None = -1,
     RankUpInSide,  // he wins now
     RankUp,
     RankDownOutSide,  // he doesn't
     RankDown,
     OutSideToOutSide,  // his bid was too low
     Num)

// One row of the list that shows a ranking.
struct BidRankViewData {
    Shared<BidRankData> RankData;  // none: the border behind the ranks that win
    bool IsMine = false, IsOutSide = false, IsBorderLine = false;
};

void AddBlankRows(List<Shared<BidRankData>>& rows, int count);                               // until there are so many
void UpdateRankArrow(const BidScreenData& prev, const BidScreenData& now);                   // in its rows
RankActionType RankAction(const BidScreenData& prev, const BidScreenData& now, bool isBid);  // isBid: by his own bid
struct RankNews {
    bool m_IsUp;
    std::string m_Text;
};
RankNews NewsOf(RankActionType action, int myRank);
bool IsOtherQuickBid(const BidScreenData& prev, const BidScreenData& now);  // one more has bid the limit price

List<BidRankViewData> ToRankView(const List<Shared<BidRankData>>& rows, int maxGoodsNum);

}  // namespace KaijuMarket
