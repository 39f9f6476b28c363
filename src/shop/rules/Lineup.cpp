#include "shop/rules/Lineup.h"

#include <algorithm>
#include <tuple>

#include "engine/Sort.h"
#include "masterdata/DBItem.h"
#include "masterdata/DBProduct.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "player/UserParam.h"

namespace Shop {
namespace {

using OutGame::ShopGoodsCellData;
using OutGameDef::ShopKind;
using ProductList = webif::shop::product_list::Response;

Shared<ShopGoodsCellData> NewGoods(u64 productId, const std::string& name, RewardType type, u64 id, u64 num) {
    auto goods = Shared<ShopGoodsCellData>::Make();
    goods->m_Id = productId;
    goods->m_Name = name;
    goods->m_Reward.m_RewardType = type;
    goods->m_Reward.m_VariableId = id;
    goods->m_Reward.m_Value = num;
    return goods;
}
template <class Entry, class Product>
void Sell(ShopGoodsCellData& goods, const Entry& entry, const Product& product) {
    goods.m_Costs = {{product.m_CostKind, product.m_CostId, product.m_CostValue}};
    if (entry.is_buy == 1) goods.m_Status = ShopGoodsCellData::STATUS::SOLD_OUT;
}

void AddProducts(Goods& list, const ProductList& response, ProductKind kind, ItemType only, u64 onlyId) {
    auto* db = GameDataMgr::I();
    for (auto& entry : response.result->item_product_list) {
        auto product = db->GetDBProduct(entry->product_id);
        if (!product || product->m_ProductKind != kind) continue;
        bool isItem = kind != ProductKind::Other || product->m_TargetType == RewardType::Item;
        auto item = isItem ? db->GetDBItem(product->m_ItemId) : Row<DB::DBItem>();
        // Only the other shop sells more than items, and then to whoever asks for none in particular.
        if (!item && (isItem || only != ItemType::None)) continue;
        if (item && only != ItemType::None && item->m_Type != only) continue;
        if (item && onlyId != 0 && item->m_Id != onlyId) continue;
        auto type = isItem ? RewardType::Item : product->m_TargetType;
        auto goods = NewGoods(product->m_Id, product->m_Name, type, product->m_ItemId, product->m_Quantity);
        Sell(*goods, *entry, *product);
        goods->m_Item = item;
        if (kind == ProductKind::Other) {
            goods->m_RemainNum = entry->remaining_buy_count;
            if (entry->is_buy == 1) goods->m_Status = ShopGoodsCellData::STATUS::DISABLE;
        }
        goods->m_IsUsedAtOnce = item && (kind == ProductKind::Recovery || item->m_Type == ItemType::FrameExpansion);
        goods->m_Reward.m_IsValueVidible = item && !goods->m_IsUsedAtOnce;
        list.push_back(goods);
    }
}
void AddDna(Goods& list, const ProductList& response) {
    for (auto& entry : response.result->dna_product_list) {
        auto product = GameDataMgr::I()->GetDBDnaProduct(entry->dna_product_id);
        if (!product) continue;
        auto goods = NewGoods(product->m_Id, product->m_Name, RewardType::Dna, product->m_CharaParamId, product->m_Quantity);
        Sell(*goods, *entry, *product);
        list.push_back(goods);
    }
}
// What the player has of them can be used here.
void AddOwnRecoveries(Goods& list, ItemType only) {
    for (auto item : GameDataMgr::I()->GetDBItemList()) {
        bool isRecovery = item->m_Type == ItemType::StaminaRecovery || item->m_Type == ItemType::BpRecovery ||
                          item->m_Type == ItemType::StaminaRecovery_FixedValue;
        u64 num = User::UserParam::I()->GetItemNum(item->m_Id);
        if (!isRecovery || num == 0 || item->m_QuickFlag || (only != ItemType::None && item->m_Type != only)) continue;
        auto goods = NewGoods(0, item->m_Name, RewardType::Item, item->m_Id, num);
        goods->m_Item = item;
        goods->m_IsUsedAtOnce = true;
        goods->m_Reward.m_CountType = OutGame::CellCountType::POSSESSION;
        list.push_back(goods);
    }
}
// Own items first, and of those the ones that end soonest.
bool IsRecoveryBefore(const Shared<ShopGoodsCellData>& a, const Shared<ShopGoodsCellData>& b) {
    auto order = [](const ShopGoodsCellData& goods) {
        DateTime end = goods.m_Id == 0 ? goods.m_Item->m_UseEndDate.DateTime() : DateTime();
        return std::tuple(goods.m_Id != 0, end == DateTime(), end, goods.m_Item->m_Id);
    };
    return order(*a) < order(*b);
}

}  // namespace

Goods Offers(const ProductList& response, ShopKind kind, ItemType only, u64 onlyId) {
    auto list = Goods::Empty();
    switch (kind) {
        case ShopKind::Item: AddProducts(list, response, ProductKind::Item, only, onlyId); break;
        case ShopKind::Dna: AddDna(list, response); break;
        case ShopKind::Other: AddProducts(list, response, ProductKind::Other, only, onlyId); break;
        case ShopKind::Recovery:
            AddProducts(list, response, ProductKind::Recovery, only, onlyId);
            AddOwnRecoveries(list, only);
            engine::StableSort(list, IsRecoveryBefore);
            break;
        default: Log::Error("未対応ショップ");
    }
    for (size_t i = 0; i < list.size(); ++i) list[i]->Index(static_cast<int>(i));
    return list;
}
UICommon::UIItemBoard::DispData CostOf(const ShopGoodsCellData& goods) {
    if (goods.m_Id == 0) return {CostKind::Item, goods.m_Item->m_Id, 1};
    return goods.m_Costs.at(0);
}

std::optional<Lineup> LineupOf(const ProductList& response, ShopKind kind) {
    struct Usual {
        ConstCategory max, interval;
        u64 num, cost;
    };
    auto lineup = [&response](const Usual& usual, u64 count, u64 cost) {
        auto* db = GameDataMgr::I();
        u64 max = db->GetDBConstVlaue(usual.max);
        return Lineup{.m_Until = NextUpdate(DateTime::FromNumber(response.server_date_time), db->GetDBConstVlaue(usual.interval)),
                      .m_UpdateCount = count,
                      .m_UpdateMax = max,
                      .m_UpdateCost = cost,
                      .m_IsCountCampaign = max > usual.num,
                      .m_IsCostCampaign = cost < usual.cost};
    };
    auto& result = *response.result;
    if (kind == ShopKind::Item)
        return lineup({ConstCategory::ShopItemUpdateNumMax, ConstCategory::ShopItemUpdateInterval, 1, 10000},
                      result.item_product_update_count, result.item_product_update_cost);
    if (kind == ShopKind::Dna)
        return lineup({ConstCategory::ShopDnaUpdateNumMax, ConstCategory::ShopDnaUpdateInterval, 2, 10000}, result.dna_product_update_count,
                      result.dna_product_update_cost);
    return {};
}
// The lists change at the multiples of the interval, and at midnight.
DateTime NextUpdate(const DateTime& now, u64 intervalHours) {
    u64 interval = intervalHours == 0 ? 24 : std::min<u64>(intervalHours, 24);
    u64 next = (static_cast<u64>(now.Hour()) / interval + 1) * interval;
    return now.Date().AddHours(static_cast<double>(std::min<u64>(next, 24)));
}

}  // namespace Shop
