#include "market/MarketTypes.h"

#include "masterdata/GameDataMgr.h"
#include "net/api/market.h"
#include "units/CharaData.h"

namespace KaijuMarket {

GoodsTagData::GoodsTagData(const webif::market::goods_t& goods)
    : GoodsId(goods.market_goods_id),
      MarketType(static_cast<KaijuMarket::MarketType>(goods.market_type)),
      CharaParam(GameDataMgr::I()->GetDBCharaParam(goods.variable_id)),
      m_CharaData(KaijuOnSale(goods)),
      m_StartData(DateTime::FromNumber(goods.start_date)),
      EndTime(DateTime::FromNumber(goods.end_date)),
      PaymentDate(DateTime::FromNumber(goods.payment_deadline)),
      LowestPrice(goods.lowest_price),
      HighestPrice(goods.highest_price),
      LimitPrice(goods.limit_price),
      BidPrice(goods.bid_price),
      JoinNum(goods.visitors_num),
      WaitingCount(goods.waiting_count),
      Favorite(goods.is_watch == 1),
      BidStatus(ToBidStatus(goods)),
      BidRange(goods.in_range == 1 ? KaijuMarket::BidRange::InSide : KaijuMarket::BidRange::OutSide),
      m_QuickBidBonusGoodsList(BonusOf(goods)) {}

BidStatus ToBidStatus(const webif::market::goods_t& goods) {
    using enum BidStatus;
    switch (goods.status) {
        case 0: return goods.is_sold_out ? SoldOut : None;
        case 1:
            if (goods.waiting_count >= 1) return goods.is_sold_out ? SoldOut_CancelWait : CancelWait;
            return goods.is_canceled == 1 ? Cancel : Bid;
        case 2: return goods.is_canceled == 1 ? Cancel : PaymentBefore;
        case 3: return PaymentAfter;
        default: return None;
    }
}

Shared<::CharaData> KaijuOnSale(const webif::market::goods_t& goods) {
    if (!GameDataMgr::I()->GetDBCharaParam(goods.variable_id)) return {};
    return Shared<::CharaData>::Make(goods.variable_id, static_cast<::Rarity>(goods.rarity), goods.level, 1,
                                     ::CharaData::SkillLevelParam());
}

List<QuickBidBonusGoods> BonusOf(const webif::market::goods_t& goods) {
    if (goods.prompt_decision_bonus_item.IsNone()) return {};
    auto bonuses = List<QuickBidBonusGoods>::Empty();
    for (auto& b : goods.prompt_decision_bonus_item)
        bonuses.push_back({static_cast<GoodsType>(b->type), b->variable_id, b->quantity, b->level, b->rarity, b->sp_attack_level,
                           b->unique_skill_level, b->common_skill_level_1, b->common_skill_level_2, b->common_skill_level_3,
                           b->common_skill_level_4});
    return bonuses;
}

}  // namespace KaijuMarket
