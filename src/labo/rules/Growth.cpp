#include "labo/rules/Growth.h"

#include <algorithm>
#include <array>
#include <optional>

#include "core/GameUtil.h"
#include "masterdata/ByStar.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBItem.h"
#include "player/UserCharaData.h"
#include "player/UserParam.h"

using User::UserCharaData;
using User::UserParam;

namespace Labo {
namespace {

CompatibilityType TypeOf(const CharaData& kaiju) { return kaiju.CurrentParam()->m_CompatibilityType; }
int SizeOf(const DB::DBItem& capsule) { return static_cast<int>(capsule.m_VariableValue); }
int LevelCapOf(const CharaData& kaiju) { return static_cast<int>(ByStar(ConstCategory::CharaMaxLevel_Star1, kaiju.Rarity())); }
u64 NeedExp(const CharaData& kaiju, int level) { return GameUtil::I()->GetNeedCharaExp(level, kaiju.Rarity()); }

u64 UnitExp(const CharaData& base, const DB::DBItem& capsule) {
    bool suits = capsule.m_CompatibilityType == CompatibilityType::None || capsule.m_CompatibilityType == TypeOf(base);
    return ByStar(
        suits ? ConstCategory::CharaStrengthenBaseExp_CapsuleAttribute_Star1 : ConstCategory::CharaStrengthenBaseExp_CapsuleNormal_Star1,
        SizeOf(capsule));
}
// Paid once for each kaiju and each capsule.
u64 LevelCost(const CharaData& base) {
    return ByStar(ConstCategory::CharaStrengthenTargetLevelCost_Star1, base.Rarity()) * static_cast<u64>(base.Level() - 1);
}
u64 UnitCost(const CharaData& base, const DB::DBItem& capsule) {
    return LevelCost(base) + ByStar(ConstCategory::CharaStrengthenBaseCost_Capsule_Star1, SizeOf(capsule));
}

}  // namespace

u64 CalcExp(const CharaData& base, const Materials& materials) {
    u64 exp = 0;
    for (auto& material : materials.kaiju) {
        bool suits = TypeOf(base) == TypeOf(*material);
        auto atFirst = suits ? ConstCategory::CharaStrengthenBaseExp_Attribute_Star1 : ConstCategory::CharaStrengthenBaseExp_Normal_Star1;
        auto perLevel =
            suits ? ConstCategory::CharaStrengthenLevelExp_Attribute_Star1 : ConstCategory::CharaStrengthenLevelExp_Normal_Star1;
        exp += ByStar(atFirst, material->Rarity()) + ByStar(perLevel, material->Rarity()) * static_cast<u64>(material->Level() - 1);
    }
    for (auto& capsules : materials.capsules) exp += UnitExp(base, *capsules.item) * capsules.num;
    return exp;
}

u64 CalcCost(const CharaData& base, const Materials& materials) {
    u64 cost = 0;
    for (auto& material : materials.kaiju)
        cost += LevelCost(base) + ByStar(ConstCategory::CharaStrengthenBaseCost_Chara_Star1, material->Rarity());
    for (auto& capsules : materials.capsules) cost += UnitCost(base, *capsules.item) * capsules.num;
    return cost;
}

bool CheckRarity(const Materials& materials) {
    return std::ranges::any_of(materials.kaiju, [](auto& kaiju) { return kaiju->Rarity() >= Rarity::Star_3; });
}

ExpCalcParam ExpCalculation(const CharaData& kaiju, u64 exp) {
    ExpCalcParam result{.level = kaiju.Level(), .maxLevel = static_cast<u64>(LevelCapOf(kaiju)), .exp = kaiju.Exp() + exp};
    while (static_cast<u64>(result.level) < result.maxLevel) {
        result.nextExp = NeedExp(kaiju, result.level + 1);
        if (result.exp == 0 || result.exp < result.nextExp) return result;
        result.exp -= result.nextExp;
        ++result.level;
    }
    result.exp = result.nextExp = 0;
    return result;
}

MixPlan PlanMix(const Shared<UserCharaData>& base, const std::vector<u64>& kaiju, const std::map<u64, u32>& items, const Owner& owner) {
    MixPlan plan;
    plan.isAllowed = base && (!kaiju.empty() || !items.empty());
    if (!base) return plan;
    plan.kaiju = kaiju;
    for (u64 id : kaiju)
        if (auto material = owner.Kaiju(id)) plan.materials.kaiju.push_back(material);
    for (auto& [id, num] : items) {
        auto item = GameDataMgr::I()->GetDBItem(id);
        if (item) plan.materials.capsules.push_back({item, num});
        plan.isAllowed &= bool(item);
        plan.Add(RewardType::Item, id, num);
    }
    plan.Add(RewardType::Gold, 0, CalcCost(*base, plan.materials));
    plan.exp = CalcExp(*base, plan.materials);
    plan.result = ExpCalculation(*base, plan.exp);
    plan.after = Shared<CharaData>::Make(base->CurrentParam()->m_Id, base->Rarity(), plan.result.level, base->SpAttackLevel(),
                                         CharaData::SkillList::Empty(), Shared<CharaParameterBoard>());
    return plan;
}

// ---- Capsules for a chosen level

namespace {

// All the EXP from the start of its level up to that one.
u64 Requirement(const CharaData& base, int level) {
    u64 exp = 0;
    for (int l = base.Level() + 1; l <= level; ++l) exp += NeedExp(base, l);
    return exp;
}

// In their order, until the EXP is reached or the gold, where it is told, is spent.
Bundle Pick(const CharaData& base, const std::vector<Capsules>& capsules, u64 need, std::optional<u64> gold) {
    Bundle bundle;
    u64 exp = base.Exp();
    for (auto& stock : capsules) {
        u64 unitExp = UnitExp(base, *stock.item), unitCost = UnitCost(base, *stock.item);
        if (exp >= need) break;
        if (unitExp == 0) continue;
        u64 num = std::min(stock.num, (need - exp + unitExp - 1) / unitExp);
        if (gold && unitCost > 0) num = std::min(num, (*gold - bundle.cost) / unitCost);
        if (num > 0) bundle.capsules.push_back({stock.item, num});
        exp += num * unitExp;
        bundle.cost += num * unitCost;
        bundle.num += num;
        if (gold && num < stock.num && exp < need) break;
    }
    bundle.result = ExpCalculation(base, exp - base.Exp());
    return bundle;
}

}  // namespace

std::vector<Capsules> InListingOrder(const CharaData& base, const std::vector<Capsules>& capsules) {
    std::vector<Capsules> sorted;
    auto add = [&](CompatibilityType type, int size) {
        std::ranges::copy_if(capsules, std::back_inserter(sorted),
                             [&](auto& c) { return c.item->m_CompatibilityType == type && SizeOf(*c.item) == size; });
    };
    static constexpr std::array TYPES = {CompatibilityType::Power, CompatibilityType::Technique, CompatibilityType::Speed};
    auto own = TypeOf(base);
    bool hasOwn = std::ranges::find(TYPES, own) != TYPES.end();
    for (int size = Idx(ExpCapsuleSize::XXL); size > 0; --size) {
        if (hasOwn) add(own, size);
        add(CompatibilityType::None, size);
    }
    for (int size = Idx(ExpCapsuleSize::XXL); size > 0; --size)
        for (auto type : TYPES)
            if (type != own) add(type, size);
    return sorted;
}

Bundle OpenBundle(const CharaData& base, const std::vector<Capsules>& capsules, u64 gold) {
    auto bundle = Pick(base, capsules, Requirement(base, LevelCapOf(base)), gold);
    bundle.maxLevel = bundle.result.level;
    auto first = Pick(base, capsules, Requirement(base, base.Level() + 1), std::nullopt);
    bundle.minLevel = first.result.level > base.Level() ? first.result.level : bundle.maxLevel;
    bundle.isPossible = bundle.num > 0;
    return bundle;
}

bool ChangeBundle(Bundle& bundle, const CharaData& base, const std::vector<Capsules>& capsules, u64 gold, int level) {
    int step = level > bundle.result.level ? 1 : level < bundle.result.level ? -1 : 0;
    for (; level >= bundle.minLevel && level <= bundle.maxLevel; level += step) {
        auto next = Pick(base, capsules, Requirement(base, level), std::nullopt);
        bool isLast = (step < 0 && next.result.level <= bundle.minLevel) || (step > 0 && next.result.level >= bundle.maxLevel);
        bool isOther = next.result.level != bundle.result.level && next.num != bundle.num;
        if (step != 0 && !isLast && !isOther) continue;
        next.minLevel = bundle.minLevel;
        next.maxLevel = bundle.maxLevel;
        next.isPossible = next.num > 0 && next.cost <= gold;
        bundle = std::move(next);
        return true;
    }
    return false;
}

}  // namespace Labo
