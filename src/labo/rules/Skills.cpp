#include "labo/rules/Skills.h"

#include <algorithm>

#include "core/GameUtil.h"
#include "core/SkillText.h"
#include "engine/TextUtil.h"
#include "masterdata/ByStar.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBItem.h"
#include "masterdata/DBSkill.h"
#include "masterdata/DBUpgradePattern.h"
#include "masterdata/enums/Skill.h"

using User::UserCharaData;
using SkillParam = CharaData::SkillParam;

namespace Labo {
namespace {

constexpr const char* UNIQUE_ITEMS = "固有スキル素材";

bool IsHero(const CharaData& kaiju) { return kaiju.BaseParam()->m_SpAttackKind == SpAttackKind::GeldaSp; }

// What the levels after `from` take. False: a row is missing, and the price isn't known in full.
bool AddItems(Plan& plan, u64 pattern, int from, int to, const char* what) {
    for (int level = from + 1; level <= to; ++level) {
        auto row = GameDataMgr::I()->GetDBUpgradePatternDetail(pattern, static_cast<u32>(level));
        if (!row) return Log::Error(what, "データが無い ID[", pattern, "] level[", level, "]"), false;
        for (size_t i = 0; i < row->m_ItemId.size(); ++i) {
            if (row->m_ItemId[i] == 0) continue;
            if (!GameDataMgr::I()->GetDBItem(row->m_ItemId[i])) return Log::Error("アイテムが存在しない:", row->m_ItemId[i]), false;
            plan.Add(RewardType::Item, row->m_ItemId[i], row->m_NeedNum[i]);
        }
    }
    return true;
}

// Where the price of level 2 stands, and up to which level there are any.
struct PriceList {
    ConstCategory ofLevel2;
    int lastLevel;
};
PriceList PricesOf(const CharaData& kaiju, int slot) {
    if (slot == 0) return {ConstCategory::UniqueSkillStrengthenCost_Lv2, Global::AwakenedUniqueSkillLevelMax};
    if (slot != SpAttackSlot) return {ConstCategory::CommonSkillStrengthenCost_Lv2, Global::CommonSkillLevelMax};
    if (IsHero(kaiju)) return {ConstCategory::GeldaSpAttackStrengthenCost_Lv2, 60};
    return {ConstCategory::SpAttackStrengthenCost_Lv2, Global::DefaultSpAttackLevelMax};
}
u64 PriceOfLevel(const PriceList& prices, int level) {
    constexpr u64 Unpriced = 999999999;
    if (level <= prices.lastLevel) return ConstAt(prices.ofLevel2, level - 2);
    return Log::Error("不正な必殺レベル:", level), Unpriced;
}

}  // namespace

// ---- Slots

Skill::Type TypeOf(int slot) {
    if (slot == SpAttackSlot) return Skill::Type::SpAttack;
    return slot == 0 ? Skill::Type::Unique : Skill::Type::Common;
}
Shared<SkillParam> SkillIn(const CharaData& kaiju, int slot) {
    if (slot == SpAttackSlot) return kaiju.SpSkill();
    return slot == 0 ? kaiju.UniqueSkill() : kaiju.CommonSkill(slot - 1);
}
u64 UserSkillId(const Shared<UserCharaData>& kaiju, int slot) {
    return slot == 0 ? kaiju->UniqueSkillUserId() : kaiju->CommonSkillUserId(slot - 1);
}
int LevelOf(const CharaData& kaiju, int slot) {
    if (slot == SpAttackSlot) return kaiju.SpAttackLevel();
    auto skill = SkillIn(kaiju, slot);
    return skill ? skill->m_Level : 0;
}
int LevelCap(const Shared<CharaData>& kaiju, int slot) {
    if (slot == 0) return GameUtil::I()->GetUniqueSkillLevelMax(kaiju);
    if (slot != SpAttackSlot) return Global::CommonSkillLevelMax;
    return IsHero(*kaiju) ? GameUtil::I()->GetLevelMax(kaiju->Rarity(), SpAttackKind::GeldaSp) : Global::DefaultSpAttackLevelMax;
}

SlotState StateOfSlot(const Shared<CharaData>& kaiju, int slot, SlotUse use) {
    auto skill = SkillIn(*kaiju, slot);
    if (!skill) return {};
    SlotState state{.hasSkill = skill->m_ID != 0};
    if (slot == 0) {
        bool canGrow = skill->m_Level < LevelCap(kaiju, slot);
        if (use != SlotUse::Strengthen) return {.hasSkill = state.hasSkill && canGrow};  // it never changes its kaiju
        state.isOpen = true;
        state.isLocked = !state.hasSkill || !canGrow;
        return state;
    }
    int common = slot - 1;
    state.isOpen = common < Global::CommonSkillEquipDefaultNum
                       ? static_cast<u64>(Idx(kaiju->Rarity())) >= ConstAt(ConstCategory::CommonSkillOpenRarity_1, common)
                       : Global::IsCommonSkillUnlocked(kaiju, common);
    bool isAtCap = use == SlotUse::Strengthen && skill->m_Level >= Global::CommonSkillLevelMax;
    state.isLocked = isAtCap || (state.isOpen && !state.hasSkill && use != SlotUse::Import);
    return state;
}

// ---- Strengthening

SkillPlan PlanSkill(const Shared<UserCharaData>& kaiju, int slot, int level) {
    SkillPlan plan;
    plan.isAllowed = false;
    if (!kaiju) return plan;
    auto skill = SkillIn(*kaiju, slot);
    if (!skill) return Log::Info("存在しないスキルスロット:", slot), plan;
    if (slot > 0 && !Global::IsCommonSkillUnlocked(kaiju, slot - 1)) return plan;
    plan.skill = skill;

    int now = LevelOf(*kaiju, slot);
    bool isSpAttack = slot == SpAttackSlot;
    if ((plan.skill->m_ID == 0 && !isSpAttack) || level <= now || level > LevelCap(kaiju, slot)) return plan;

    if (isSpAttack) {
        plan.after = Shared<CharaData>::Make(*kaiju, level);
        plan.skillAfter = plan.after->SpSkill();
    } else {
        plan.skillAfter = Shared<SkillParam>::Make(plan.skill->m_ID, level, plan.skill->m_CommonIdx);
        auto skills = CharaData::SkillList::Empty();
        for (auto& skill : kaiju->AllSkillList()) skills.push_back(skill->m_ID == plan.skill->m_ID ? plan.skillAfter : skill);
        plan.after = Shared<CharaData>::Make(*kaiju, skills, kaiju->CharaBoard());
    }
    plan.hasNext = true;

    auto& param = kaiju->CurrentParam();
    if (isSpAttack && !AddItems(plan, param->m_SpAttackUpgradePatternId, now, level, "必殺強化素材")) return plan;
    if (slot == 0 && !AddItems(plan, param->m_UniqueSkillUpgradePatternId, now, level, UNIQUE_ITEMS)) return plan;
    u64 gold = 0;
    for (int next = now + 1; next <= level; ++next) gold += PriceOfLevel(PricesOf(*kaiju, slot), next);
    plan.Add(RewardType::Gold, 0, gold);
    plan.isAllowed = true;
    return plan;
}

// ---- Texts

std::string SkillText(const Shared<CharaData>& kaiju, const SkillParam& skill) {
    bool isPlain =
        skill.m_Type != Skill::Type::Unique || skill.m_Level > LevelCap(kaiju, 0) || skill.m_Level == Global::UniqueSkillLimitBreakLevel;
    if (skill.m_ID == 0 || isPlain) return kaiju->GetSkillEffectText(skill.m_ID);

    // The step that passes the limit brings no effect.
    int levelBefore = skill.m_Level == Global::AwakenedUniqueSkillLevelMax ? Global::UniqueSkillLevelMax : skill.m_Level - 1;
    auto before = std::ranges::count_if(GameDataMgr::I()->GetDBSkillEffectList(),
                                        [&](auto row) { return row->m_RefSkillID == skill.m_ID && row->m_Level == levelBefore; });
    std::string text;
    for (auto row : kaiju->GetSkillEffectList(skill.m_ID)) text += --before < 0 ? "<color=red>" + row->m_Text + "</color>" : row->m_Text;
    return SplitSkillText(engine::ReplaceAll(text, "[LF]", "\n")).plain;
}

std::string LimitBreakQuestion(const Shared<UserCharaData>& kaiju, int level, bool withSteps) {
    auto names = [&](int to) {
        std::vector<std::string> all;
        Plan step;
        AddItems(step, kaiju->CurrentParam()->m_UniqueSkillUpgradePatternId, to - 1, to, UNIQUE_ITEMS);
        for (auto& need : step.needs) all.push_back("『" + GameUtil::I()->GetRewerdItemName(need.kind, need.id) + "』");
        return all;
    };
    bool hasTwo = withSteps && level >= Global::AwakenedUniqueSkillLevelMax && kaiju->UniqueSkill()->m_Level <= Global::UniqueSkillLevelMax;
    auto items = hasTwo ? names(level - 1) : std::vector<std::string>();
    size_t perLine = items.empty() ? 1 : 2;
    for (auto& name : names(level))
        if (std::ranges::find(items, name) == items.end()) items.push_back(name);

    std::string text = "スキル強化素材として下記のアイテムが含まれています。\n";
    for (size_t i = 1; i <= items.size(); ++i) text += items[i - 1] + (i % perLine == 0 || i == items.size() ? "\n" : "");
    return text + "\nスキル強化を実行しますか？";
}

bool IsUniqueSkillLimitBreak(const CharaData& kaiju, int slot) {
    return slot == 0 && kaiju.UniqueSkill()->m_ID != 0 && kaiju.UniqueSkill()->m_Level == Global::UniqueSkillLimitBreakLevel;
}

bool IsSkillLevelAllMaxOfUnlock(const Shared<CharaData>& kaiju) {
    auto& unique = kaiju->UniqueSkill();
    if (unique->m_ID != 0 && unique->m_Level < LevelCap(kaiju, 0)) return false;
    for (int i = 0; i < Global::CommonSkillEquipMax; ++i) {
        auto skill = kaiju->CommonSkill(i);
        bool canGrow = skill->m_ID != 0 && skill->m_Level < Global::CommonSkillLevelMax;
        if (canGrow && Global::IsCommonSkillUnlocked(kaiju, i)) return false;
    }
    return true;
}

bool HasSkill(const CharaData& kaiju) {
    for (int slot = 0; slot < SlotNum; ++slot)
        if (SkillIn(kaiju, slot)->m_ID != 0) return true;
    return false;
}

}  // namespace Labo
