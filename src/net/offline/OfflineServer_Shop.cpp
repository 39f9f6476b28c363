// The shops. Each lineup goes on behind the last one, as a refresh by the server would.
#include "engine/Clock.h"
#include "masterdata/DBDiorama.h"
#include "masterdata/DBProduct.h"
#include "masterdata/DBTradeShop.h"
#include "masterdata/GameDataMgr.h"
#include "net/Records.h"
#include "net/api/shop.h"
#include "net/offline/OfflineServer.h"

using namespace webif::shop;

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

void OfflineServer::Answer(const product_list::Request&) {
    auto& slot = m_Answers.ResProductList();
    auto* data = GameDataMgr::I();
    auto isItem = [](auto p) { return p->m_ProductKind == ProductKind::Item; };
    auto isFor = [](CostKind cost) { return [cost](auto p) { return p->m_CostKind == cost; }; };
    u64 itemMark = 0, currencyMark = 0, tradeMark = 0;
    if (slot) {
        for (auto& shown : slot->result->item_product_list)
            if (auto p = data->GetDBProduct(shown->product_id); p && isItem(p)) itemMark = p->m_Id;
        for (auto& shown : slot->result->dna_product_list)
            if (auto p = data->GetDBDnaProduct(shown->dna_product_id)) {
                if (p->m_CostKind == CostKind::Currency) currencyMark = p->m_Id;
                if (p->m_CostKind == CostKind::Item) tradeMark = p->m_Id;
            }
    }
    auto& result = NewAnswer(slot);
    FillLineup(data->GetDBProductList(), isItem, itemMark, &product_list::result_t::item_product_list_t::product_id,
               result.item_product_list, 8);
    for (auto product : data->GetDBProductList())
        if (!isItem(product)) AddRecord(result.item_product_list).product_id = product->m_Id;
    auto id = &product_list::result_t::dna_product_list_t::dna_product_id;
    FillLineup(data->GetDBDnaProductList(), isFor(CostKind::Currency), currencyMark, id, result.dna_product_list, 6);
    FillLineup(data->GetDBDnaProductList(), isFor(CostKind::Item), tradeMark, id, result.dna_product_list, 8);
}

void OfflineServer::Answer(const diorama_product_list::Request&) {
    auto& slot = m_Answers.ResDioramaProductList();
    if (slot) return;
    auto& list = NewAnswer(slot).diorama_product_list;
    for (auto product : GameDataMgr::I()->GetDBDioramaProductList()) AddRecord(list).diorama_product_id = product->m_Id;
}

void OfflineServer::Answer(const trade_shop_list::Request&) {
    auto& list = NewAnswer(m_Answers.ResTradeShopList()).trade_shop_list;
    DateTime now = engine::Time::DeviceNow();
    for (auto shop : GameDataMgr::I()->GetDBTradeShopList()) AddRecord(list) = {shop->m_Id, now.ToNumber(), now.AddDays(1).ToNumber()};
}
void OfflineServer::Answer(const trade_goods_list::Request& request) {
    auto& list = NewAnswer(m_Answers.ResTradeGoodsList()).trade_shop_goods_list;
    for (auto goods : GameDataMgr::I()->GetDBTradeShopGoodsList()) {
        if (request.trade_shop_id.value_or(goods->m_TradeShopId) != goods->m_TradeShopId) continue;
        AddRecord(list) = {goods->m_TradeShopId, goods->m_Id, goods->m_TradeLimit ? std::optional<u64>(goods->m_TradeLimit) : std::nullopt};
    }
}

// ---- Purchases

void OfflineServer::Answer(const product_buy::Request&) {
    NewAnswer(m_Answers.ResProductBuy()) = {DebugCreateProperty(), Vitality(), Storage()};
}
void OfflineServer::Answer(const product_update::Request&) { NewAnswer(m_Answers.ResProductUpdate()).property = Purse(); }
void OfflineServer::Answer(const dna_product_buy::Request&) { NewAnswer(m_Answers.ResDnaProductBuy()).property = Purse(); }
void OfflineServer::Answer(const dna_product_update::Request&) { NewAnswer(m_Answers.ResDnaProductUpdate()).property = Purse(); }
void OfflineServer::Answer(const diorama_product_buy::Request&) { NewAnswer(m_Answers.ResDioramaProductBuy()).property = Purse(); }
void OfflineServer::Answer(const trade_buy::Request&) {
    auto& result = NewAnswer(m_Answers.ResTradeBuy());
    result.dna_info = decltype(result.dna_info)::Empty();
    result.property = DebugCreateProperty();
}
