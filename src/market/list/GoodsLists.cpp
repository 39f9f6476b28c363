#include "market/list/GoodsLists.h"

#include "engine/Sort.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "net/api/market.h"
#include "units/CharaData.h"

namespace KaijuMarket {
namespace {

template <class F>
GoodsList Select(const GoodsList& all, F isIn) {
    auto selected = GoodsList::Empty();
    for (auto& goods : all)
        if (isIn(*goods)) selected.push_back(goods);
    return selected;
}
MarketType MarketOf(Scene tab) {
    switch (tab) {
        case Scene::Limited: return MarketType::Limited;
        case Scene::Quick: return MarketType::Quick;
        case Scene::General: return MarketType::Normal;
        case Scene::Vip: return MarketType::Vip;
        default: return MarketType::None;
    }
}

template <class T>
int Order(const T& x, const T& y) {
    return x < y ? -1 : y < x ? 1 : 0;
}

}  // namespace

GoodsList GoodsOfTab(const GoodsList& all, Scene tab) {
    return Select(all, [&](const GoodsTagData& goods) {
        bool isIn = tab == Scene::WatchList ? goods.Favorite : goods.MarketType == MarketOf(tab);
        return isIn && (goods.BidStatus <= BidStatus::Bid || goods.BidStatus == BidStatus::SoldOut);
    });
}

GoodsList GoodsOfHistory(const GoodsList& all, UIKaijuMarket::HistoryTabType tab) {
    auto goods = Select(all, [&](const GoodsTagData& g) {
        using enum BidStatus;
        bool isWaiting = g.BidStatus == CancelWait || g.BidStatus == SoldOut_CancelWait;
        bool isWon = g.BidStatus == PaymentBefore || g.BidStatus == PaymentAfter || g.BidStatus == Cancel;
        return tab == UIKaijuMarket::HistoryTabType::CancelWait ? isWaiting : isWon;
    });
    engine::StableSort(goods, &MarketHistoryGoodsComparer::Compare);
    return goods;
}

int MarketHistoryGoodsComparer::Compare(const Shared<GoodsTagData>& x, const Shared<GoodsTagData>& y) {
    bool isXUnpaid = x->BidStatus == BidStatus::PaymentBefore, isYUnpaid = y->BidStatus == BidStatus::PaymentBefore;
    if (isXUnpaid != isYUnpaid) return isXUnpaid ? -1 : 1;
    if (int byTime = isXUnpaid ? Order(x->PaymentDate, y->PaymentDate) : Order(y->EndTime, x->EndTime)) return byTime;
    return Order(y->m_CharaData->Rarity(), x->m_CharaData->Rarity());
}

int NewsDataComparer::Compare(const NewsData& x, const NewsData& y) {
    if (x.m_IsOther != y.m_IsOther) return x.m_IsOther ? -1 : 1;
    if (x.m_IsOther) return Order(y.m_DisplayOrder, x.m_DisplayOrder);
    if (int late = Order(x.m_DisplayOrder > 99, y.m_DisplayOrder > 99)) return late;
    if (int newer = Order(y.m_DisplayStart, x.m_DisplayStart)) return newer;
    return Order(x.m_DisplayOrder, y.m_DisplayOrder);
}

bool HasOutdated(const GoodsList& goods, DateTime now) {
    for (auto& g : goods) {
        if (g->BidStatus <= BidStatus::Bid && g->EndTime < now) return true;
        if (g->BidStatus == BidStatus::PaymentBefore && g->PaymentDate < now) return true;
    }
    return false;
}

List<NewsData> ToNews(const webif::market::announcement::result_t& result) {
    static const std::string Picture = "UI/KaijuMarket/MarketNews/Materials/img_ui_KaijuMarket_News/img_ui_KaijuMarket_News_";
    auto news = List<NewsData>::Empty();
    for (auto& entry : result.announcement_list) {
        u64 id = entry->market_announcement_id;
        if (id >= 50001 && id <= 59999) {
            news.push_back({Str(Picture, "Other_", id), "マーケットからのお知らせ", {}, {}, entry->display_order, true});
        } else if (auto kaiju = GameDataMgr::I()->GetDBCharaParam(entry->chara_param_id)) {
            news.push_back({Picture + kaiju->m_Code, kaiju->m_Name, DateTime::FromNumber(entry->display_start_date),
                            DateTime::FromNumber(entry->display_end_date), entry->display_order, false});
        }
    }
    engine::StableSort(news, &NewsDataComparer::Compare);
    return news;
}

}  // namespace KaijuMarket
