#include "shop/rules/Trade.h"

#include <algorithm>
#include <ranges>

#include "engine/Sort.h"
#include "masterdata/DBTradeShop.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "masterdata/enums/CostReward.h"
#include "player/UserParam.h"

namespace Shop {
namespace {

using DispData = UICommon::UIItemBoard::DispData;
using OutGame::ShopBannerCellData, OutGame::ShopGoodsCellData;

u64 Held(const DispData& cost) { return User::UserParam::I()->GetCostPossessionNum(cost.m_CostKind, cost.m_CostId); }

bool AreOfOneThing(const DispData& a, const DispData& b) {
    bool hasId = a.m_CostKind == CostKind::Item || a.m_CostKind == CostKind::Dna;
    return a.m_CostKind == b.m_CostKind && (!hasId || a.m_CostId == b.m_CostId);
}
template <class T>
void Number(List<Shared<T>>& list) {
    for (size_t i = 0; i < list.size(); ++i) list[i]->Index(static_cast<int>(i));
}

}  // namespace

List<Shared<ShopBannerCellData>> OpenShops(const webif::shop::trade_shop_list::Response& response) {
    auto shops = List<Shared<ShopBannerCellData>>::Empty();
    for (auto& entry : response.result->trade_shop_list) {
        auto row = GameDataMgr::I()->GetDBTradeShop(entry->trade_shop_id);
        if (!row) continue;
        auto shop = Shared<ShopBannerCellData>::Make();
        shop->m_TradeShop = row;
        shop->m_StartDate = DateTime::FromNumber(entry->start_date);
        shop->m_EndDate = DateTime::FromNumber(entry->end_date);
        shop->m_CostList = CostsIn(row->m_Id);
        shops.push_back(shop);
    }
    engine::StableSort(shops, [](auto& a, auto& b) { return a->m_TradeShop->m_DisplayOrder > b->m_TradeShop->m_DisplayOrder; });
    Number(shops);
    return shops;
}
List<Shared<DispData>> CostsIn(u64 tradeShopId) {
    auto costs = List<Shared<DispData>>::Empty();
    for (auto goods : GameDataMgr::I()->GetDBTradeShopGoodsList(tradeShopId))
        for (auto& cost : CostsOf(*goods)) {
            if (std::ranges::any_of(costs, [&](auto& known) { return AreOfOneThing(*known, cost); })) continue;
            // Behind the last one of its kind.
            auto last = std::find_if(costs.rbegin(), costs.rend(), [&](auto& known) { return known->m_CostKind == cost.m_CostKind; });
            costs.insert(last == costs.rend() ? costs.end() : last.base(),
                         Shared<DispData>::Make(DispData{cost.m_CostKind, cost.m_CostId, Held(cost)}));
        }
    return costs;
}

std::vector<DispData> CostsOf(const DB::DBTradeShopGoods& goods) {
    std::vector<DispData> costs;
    for (size_t i = 0; i < goods.m_CostKind.size(); ++i) {
        DispData cost{goods.m_CostKind[i], goods.m_CostId[i], goods.m_CostValue[i]};
        if (cost.m_CostKind == CostKind::None) continue;
        auto known = std::ranges::find_if(costs, [&](auto& other) { return AreOfOneThing(other, cost); });
        if (known == costs.end()) costs.push_back(cost);
        else known->m_Value += cost.m_Value;
    }
    return costs;
}
Goods TradeGoods(const webif::shop::trade_goods_list::Response& response, u64 blankEggNum) {
    auto list = Goods::Empty();
    u64 blankEggMax = GameDataMgr::I()->GetDBConstVlaue(ConstCategory::BlankEggMaxNum);
    for (auto& entry : response.result->trade_shop_goods_list) {
        auto row = GameDataMgr::I()->GetDBTradeShopGoods(entry->trade_shop_goods_id);
        if (!row) continue;
        auto goods = Shared<ShopGoodsCellData>::Make();
        goods->m_Id = row->m_Id;
        goods->m_Name = row->m_Name;
        goods->m_Reward.m_RewardType = row->m_Type;
        goods->m_Reward.m_VariableId = row->m_VariableId;
        goods->m_Reward.m_Rarity = row->m_Rarity;
        goods->m_Reward.m_Level = row->m_Level;
        goods->m_Reward.m_Value = row->m_ItemNum;
        goods->m_Costs = CostsOf(*row);
        goods->m_TradeGoods = row;
        goods->m_RemainNum = entry->remain_buy_count;
        std::optional<u64> room;
        if (row->m_Type == RewardType::BlankEgg) room = blankEggMax - std::min(blankEggNum, blankEggMax);
        goods->m_TradeNumMax = TradeNumMax(*row, goods->m_RemainNum, room);
        if (goods->m_RemainNum == 0u) {
            goods->m_Status = ShopGoodsCellData::STATUS::SOLD_OUT;
        } else if (room == 0u) {
            goods->m_Status = ShopGoodsCellData::STATUS::DISABLE;
            goods->m_DisableText = "所持数上限";
        }
        list.push_back(goods);
    }
    engine::StableSort(list, [](auto& a, auto& b) {
        bool isSoldA = a->m_Status == ShopGoodsCellData::STATUS::SOLD_OUT, isSoldB = b->m_Status == ShopGoodsCellData::STATUS::SOLD_OUT;
        return isSoldA != isSoldB ? isSoldB : a->m_TradeGoods->m_DisplayOrder > b->m_TradeGoods->m_DisplayOrder;
    });
    Number(list);
    return list;
}
u64 TradeNumMax(const DB::DBTradeShopGoods& goods, std::optional<u64> remain, std::optional<u64> room) {
    u64 max = std::min(remain.value_or(TradeLimitNum), TradeLimitNum);
    for (auto& cost : CostsOf(goods))
        if (cost.m_Value != 0) max = std::min(max, Held(cost) / cost.m_Value);
    if (room) max = std::min(max, *room / std::max<u64>(1, goods.m_ItemNum));
    return max;
}

std::vector<Stock> ChangedBy(const DB::DBTradeShopGoods& goods) {
    std::vector<Stock> changed;
    auto add = [&changed](RewardType type) {
        std::optional<Stock> stock;
        switch (type) {
            case RewardType::Item: stock = Stock::Items; break;
            case RewardType::Character: stock = Stock::Charas; break;
            case RewardType::Dna: stock = Stock::Dna; break;
            case RewardType::DioramaItem:
            case RewardType::DioramaProduct: stock = Stock::DioramaItems; break;
            case RewardType::SkillSeed: stock = Stock::SkillSeeds; break;
            case RewardType::BlankEgg: stock = Stock::BlankEggs; break;
            default: return;
        }
        if (std::ranges::find(changed, *stock) == changed.end()) changed.push_back(*stock);
    };
    add(goods.m_Type);
    for (auto& cost : CostsOf(goods)) add(RewardOf(cost.m_CostKind));
    return changed;
}

}  // namespace Shop
