// The trade shops, which take items for their goods.
#pragma once
#include "net/api/shop.h"
#include "player/Stock.h"
#include "shop/rules/Lineup.h"

namespace Shop {

inline constexpr u64 TradeLimitNum = 100;  // in one trade

List<Shared<OutGame::ShopBannerCellData>> OpenShops(const webif::shop::trade_shop_list::Response& response);
// What a shop takes for any of its goods, each once, with the number that the player has.
List<Shared<UICommon::UIItemBoard::DispData>> CostsIn(u64 tradeShopId);
std::vector<UICommon::UIItemBoard::DispData> CostsOf(const DB::DBTradeShopGoods& goods);  // each thing once, though its row may ask twice
Goods TradeGoods(const webif::shop::trade_goods_list::Response& response, u64 blankEggNum);              // the player's eggs
u64 TradeNumMax(const DB::DBTradeShopGoods& goods, std::optional<u64> remain, std::optional<u64> room);  // none: no limit
std::vector<Stock> ChangedBy(const DB::DBTradeShopGoods& goods);

}  // namespace Shop
