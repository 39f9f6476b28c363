// Which lots a tab of the market shows, and in what order; what its news window shows.
#pragma once
#include "market/MarketTypes.h"
#include "market/UIKaijuMarketWidgets.h"

namespace webif::market::announcement {
struct result_t;
}

namespace KaijuMarket {

GoodsList GoodsOfTab(const GoodsList& all, Scene tab);  // what can be bid for, in the server's order
GoodsList GoodsOfHistory(const GoodsList& all, UIKaijuMarket::HistoryTabType tab);
bool HasOutdated(const GoodsList& goods, DateTime now);  // an auction or a time to pay is over

// What has to be paid comes first, by its deadline; then what ended last.
struct MarketHistoryGoodsComparer {
    static int Compare(const Shared<GoodsTagData>& x, const Shared<GoodsTagData>& y);
};

// General pages first, the highest order before the others; then the kaiju that came last.
struct NewsDataComparer {
    static int Compare(const NewsData& x, const NewsData& y);
};

List<NewsData> ToNews(const webif::market::announcement::result_t& result);

}  // namespace KaijuMarket
