// The staged auction of the tutorial: what the player sees after each bid of his and of his rivals.
#pragma once
#include "market/MarketTypes.h"

namespace User {
struct UserData;
}
namespace KaijuMarket {

ENUM(TutorialRankIdx, First = 0, MineBid_1, UserBid_1, UserBid_2, UserBid_3, UserBid_4, MineBid_2, Last)

Shared<GoodsTagData> TutorialGoods(u64 charaParamId, const DateTime& now);
BidScreenData TutorialBidScreen(const GoodsTagData& goods);  // before the first bid
// The next turn. Who has bid before keeps his time.
BidScreenData TutorialTurn(TutorialRankIdx idx, const BidScreenData& before, const User::UserData& me, const DateTime& now);

}  // namespace KaijuMarket
