// What the shops offer, and purchases.
#include "masterdata/DBDiorama.h"
#include "masterdata/DBProduct.h"
#include "masterdata/DBTradeShop.h"
#include "masterdata/GameDataMgr.h"
#include "net/GameNetworkMgr_Send.h"
#include "net/Records.h"
#include "net/api/shop.h"

using ProductList = webif::shop::product_list::Response::result_t;

void GameNetworkMgr::RequestProductList() {
    if (IsOfflineMode()) DebugCreateProductList();
    else Send(webif::shop::product_list::Request(), m_ResProductList);
}

void GameNetworkMgr::RequestProductBuy(u64 productId, u64 transactionId) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResProductBuy);
        result.property = DebugCreateProperty();
        NewRecord(result.vitality);
        NewRecord(result.user_params);
        return;
    }
    webif::shop::product_buy::Request request;
    request.product_id = productId;
    request.transaction_id = transactionId;
    Send(request, m_ResProductBuy);
}

void GameNetworkMgr::RequestProductUpdate(u64 transactionId) {
    if (IsOfflineMode()) return NewRecord(NewAnswer(m_ResProductUpdate).property);
    webif::shop::product_update::Request request;
    request.transaction_id = transactionId;
    Send(request, m_ResProductUpdate);
}

void GameNetworkMgr::RequestDnaProductBuy(u64 dnaProductId, u64 transactionId) {
    if (IsOfflineMode()) return NewRecord(NewAnswer(m_ResDnaProductBuy).property);
    webif::shop::dna_product_buy::Request request;
    request.dna_product_id = dnaProductId;
    request.transaction_id = transactionId;
    Send(request, m_ResDnaProductBuy);
}

void GameNetworkMgr::RequestDnaProductUpdate(u64 transactionId) {
    if (IsOfflineMode()) return NewRecord(NewAnswer(m_ResDnaProductUpdate).property);
    webif::shop::dna_product_update::Request request;
    request.transaction_id = transactionId;
    Send(request, m_ResDnaProductUpdate);
}

void GameNetworkMgr::RequestDioramaProductList() {
    if (!IsOfflineMode()) return Send(webif::shop::diorama_product_list::Request(), m_ResDioramaProductList);
    if (m_ResDioramaProductList) return;
    auto& list = NewAnswer(m_ResDioramaProductList).diorama_product_list;
    for (auto product : GameDataMgr::I()->GetDBDioramaProductList()) AddRecord(list).diorama_product_id = product->m_Id;
}

void GameNetworkMgr::RequestDioramaProductBuy(u64 dioramaProductId, u64 transactionId) {
    if (IsOfflineMode()) return NewRecord(NewAnswer(m_ResDioramaProductBuy).property);
    webif::shop::diorama_product_buy::Request request;
    request.diorama_product_id = dioramaProductId;
    request.transaction_id = transactionId;
    Send(request, m_ResDioramaProductBuy);
}

// ---- Trade

void GameNetworkMgr::RequestTradeShopList() {
    if (!IsOfflineMode()) return Send(webif::shop::trade_shop_list::Request(), m_ResTradeShopList);
    auto& list = NewAnswer(m_ResTradeShopList).trade_shop_list;
    DateTime now = GetDateTimeNow();
    for (auto shop : GameDataMgr::I()->GetDBTradeShopList()) AddRecord(list) = {shop->m_Id, now.ToNumber(), now.AddDays(1).ToNumber()};
}

void GameNetworkMgr::RequestTradeGoodsList(std::optional<u64> tradeShopId) {
    if (!IsOfflineMode()) {
        webif::shop::trade_goods_list::Request request;
        request.trade_shop_id = tradeShopId;
        return Send(request, m_ResTradeGoodsList);
    }
    auto& list = NewAnswer(m_ResTradeGoodsList).trade_shop_goods_list;
    for (auto goods : GameDataMgr::I()->GetDBTradeShopGoodsList()) {
        if (tradeShopId.value_or(goods->m_TradeShopId) != goods->m_TradeShopId) continue;
        AddRecord(list) = {goods->m_TradeShopId, goods->m_Id, goods->m_TradeLimit ? std::optional<u64>(goods->m_TradeLimit) : std::nullopt};
    }
}

void GameNetworkMgr::RequestTradeBuy(u64 transactionId, u64 tradeShopGoodsId, u64 buyCount) {
    if (IsOfflineMode()) {
        auto& result = NewAnswer(m_ResTradeBuy);
        result.dna_info = decltype(result.dna_info)::Empty();
        result.property = DebugCreateProperty();
        return;
    }
    webif::shop::trade_buy::Request request;
    request.trade_shop_goods_id = tradeShopGoodsId;
    request.buy_count = buyCount;
    request.transaction_id = transactionId;
    Send(request, m_ResTradeBuy);
}

// ---- Offline: each lineup goes on behind the last one, as a refresh by the server would

namespace {

// Adds products behind `mark`, from the top again at the end, until the lineup is full. Products repeat when there are too few.
template <class T, class Offer>
void FillLineup(const Table<T>& products, auto isOffered, u64 mark, u64 Offer::* field, List<Shared<Offer>>& lineup, size_t full) {
    for (bool isFirst = true; lineup.size() < full; isFirst = false) {
        size_t before = lineup.size();
        for (auto product : products) {
            if (lineup.size() == full) break;
            if (isOffered(product) && (mark == 0 || product->m_Id > mark)) AddRecord(lineup).*field = product->m_Id;
        }
        if (lineup.size() == before && !(isFirst && mark != 0)) return;  // there are none
        mark = 0;
    }
}

}  // namespace

void GameNetworkMgr::DebugCreateProductList() {
    auto* data = GameDataMgr::I();
    auto isItem = [](auto p) { return p->m_ProductKind == ProductKind::Item; };
    auto isFor = [](CostKind cost) { return [cost](auto p) { return p->m_CostKind == cost; }; };
    u64 itemMark = 0, currencyMark = 0, tradeMark = 0;
    if (m_ResProductList) {
        for (auto& shown : m_ResProductList->result->item_product_list)
            if (auto p = data->GetDBProduct(shown->product_id); p && isItem(p)) itemMark = p->m_Id;
        for (auto& shown : m_ResProductList->result->dna_product_list)
            if (auto p = data->GetDBDnaProduct(shown->dna_product_id)) {
                if (p->m_CostKind == CostKind::Currency) currencyMark = p->m_Id;
                if (p->m_CostKind == CostKind::Item) tradeMark = p->m_Id;
            }
    }
    auto& result = NewAnswer(m_ResProductList);
    FillLineup(data->GetDBProductList(), isItem, itemMark, &ProductList::item_product_list_t::product_id, result.item_product_list, 8);
    for (auto product : data->GetDBProductList())
        if (!isItem(product)) AddRecord(result.item_product_list).product_id = product->m_Id;
    auto id = &ProductList::dna_product_list_t::dna_product_id;
    FillLineup(data->GetDBDnaProductList(), isFor(CostKind::Currency), currencyMark, id, result.dna_product_list, 6);
    FillLineup(data->GetDBDnaProductList(), isFor(CostKind::Item), tradeMark, id, result.dna_product_list, 8);
}
