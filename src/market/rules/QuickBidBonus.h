// What a quick bid brings beyond the kaiju on sale. A bonus that is the same kaiju raises that one.
#pragma once
#include "market/MarketTypes.h"

namespace KaijuMarket {

struct StatusUp {
    StatusUpType m_Type = StatusUpType::None;
    u32 m_Value = 0;  // by how much
};
std::vector<StatusUp> StatusUps(const CharaData& kaiju, const QuickBidBonusGoods& bonus);
bool IsSameKaiju(const IQuickBidBonusGoods& goods, const QuickBidBonusGoods& bonus);

bool CheckQuickBidBonusStatusUp(const IQuickBidBonusGoods& goods, StatusUpType type);
// The kaiju on sale as the bonus makes it; none when it leaves that one as it is.
Shared<CharaData> GetQuickBidBonusStatusUpCharaData(const IQuickBidBonusGoods& goods);

// The kaiju that the winner receives: raised, where he has earned a bonus with more stars.
Shared<CharaData> WonKaiju(const BidScreenData& data);

}  // namespace KaijuMarket
