#include "market/rules/QuickBidBonus.h"

#include "masterdata/DBCharaParam.h"
#include "units/CharaData.h"

namespace KaijuMarket {
namespace {

const QuickBidBonusGoods* BonusForSameKaiju(const IQuickBidBonusGoods& goods) {
    for (auto& bonus : goods.QuickBidBonusGoodsList())
        if (IsSameKaiju(goods, bonus)) return &bonus;
    return nullptr;
}
int Level(u32 told) { return static_cast<int>(std::clamp<u32>(told, 1, INT32_MAX)); }

}  // namespace

bool IsSameKaiju(const IQuickBidBonusGoods& goods, const QuickBidBonusGoods& bonus) {
    auto kaiju = goods.CharaData();
    return kaiju && kaiju->BaseParam() && bonus.m_GoodsType == GoodsType::Chara && bonus.m_VariableId == kaiju->BaseParam()->m_Id;
}

std::vector<StatusUp> StatusUps(const CharaData& kaiju, const QuickBidBonusGoods& bonus) {
    using enum StatusUpType;
    auto common = [&](int slot) {
        auto skill = kaiju.CommonSkill(slot);
        return skill ? skill->m_Level : 0;
    };
    const struct {
        StatusUpType type;
        int now;
        u32 then;
    } values[] = {{Rarity, Idx(kaiju.BaseParam()->m_Rarity), bonus.m_Rarity},
                  {Level, kaiju.Level(), bonus.m_Level},
                  {SpLevel, kaiju.SpAttackLevel(), bonus.m_SpAttackLevel},
                  {UniquSkillLevel, kaiju.UniqueSkill() ? kaiju.UniqueSkill()->m_Level : 0, bonus.m_UniqueSkillLevel},
                  {CommonSkillLevel_1, common(0), bonus.m_CommonSkillLevel_1},
                  {CommonSkillLevel_2, common(1), bonus.m_CommonSkillLevel_2},
                  {CommonSkillLevel_3, common(2), bonus.m_CommonSkillLevel_3},
                  {CommonSkillLevel_4, common(3), bonus.m_CommonSkillLevel_4}};
    std::vector<StatusUp> ups;
    for (auto& v : values)
        if (static_cast<u32>(v.now) < v.then) ups.push_back({v.type, v.then - static_cast<u32>(v.now)});
    return ups;
}

bool CheckQuickBidBonusStatusUp(const IQuickBidBonusGoods& goods, StatusUpType type) {
    auto* bonus = BonusForSameKaiju(goods);
    if (!bonus) return false;
    auto ups = StatusUps(*goods.CharaData(), *bonus);
    return std::any_of(ups.begin(), ups.end(), [type](auto& up) { return up.m_Type == type; });
}

Shared<CharaData> GetQuickBidBonusStatusUpCharaData(const IQuickBidBonusGoods& goods) {
    auto* bonus = BonusForSameKaiju(goods);
    if (!bonus) return {};
    auto rarity = static_cast<Rarity>(std::clamp<u32>(bonus->m_Rarity, 1, 6));
    CharaData::SkillLevelParam skills(Level(bonus->m_UniqueSkillLevel),
                                      {Level(bonus->m_CommonSkillLevel_1), Level(bonus->m_CommonSkillLevel_2),
                                       Level(bonus->m_CommonSkillLevel_3), Level(bonus->m_CommonSkillLevel_4)});
    return Shared<CharaData>::Make(bonus->m_VariableId, rarity, Level(bonus->m_Level), Level(bonus->m_SpAttackLevel), skills);
}

Shared<CharaData> WonKaiju(const BidScreenData& data) {
    bool isRaised = data.IsQuickBonusLimitPrice() && CheckQuickBidBonusStatusUp(data, StatusUpType::Rarity);
    return isRaised ? GetQuickBidBonusStatusUpCharaData(data) : data.m_CharaData;
}

}  // namespace KaijuMarket
