#include "labo/rules/Inheritance.h"

#include <algorithm>
#include <array>

#include "masterdata/ByStar.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/DBSkill.h"
#include "masterdata/enums/Skill.h"

using Skill::Effect;
using User::UserCharaData;

namespace Labo {
namespace {

constexpr std::array<const char*, 12> CAUTION_TEXT = {
    "",
    "「ガード」と「反撃」は\n同時に装備できません",
    "「攻撃集中」と「攻撃非対象」は\n同時に装備できません",
    "既に同名スキルを装備しているので継承できません",
    "遠距離タイプには\n継承できません",
    "近距離タイプには\n継承できません",
    "必殺技に継承できない効果が\n含まれています",
    "固有スキルに継承できない効果が\n含まれています",
    "リーダースキルに継承できない効果が\n含まれています",
    "「反撃」は複数装備できません",
    "「ガード」は複数装備できません",
    "固定値アップは対象パラメータ毎に\n1つしか装備できません",
};

struct Effects {
    std::vector<Effect> all;
    std::vector<Effect> fixed;  // that raise a number of its own kaiju by a fixed value
    bool Has(Effect effect) const { return std::ranges::find(all, effect) != all.end(); }
};

// The rows of a skill lie together; those of its first block are its first level.
template <class Take>
void ForRows(u64 skillId, bool onlyFirstBlock, Take take) {
    bool isInside = false;
    for (auto row : GameDataMgr::I()->GetDBSkillEffectList()) {
        if (row->m_RefSkillID == skillId) {
            take(*row);
            isInside = true;
        } else if (isInside && onlyFirstBlock) {
            return;
        }
    }
}

void Collect(u64 skillId, bool onlyFirstBlock, Effects& effects) {
    if (skillId == 0) return;
    ForRows(skillId, onlyFirstBlock, [&](const DB::DBSkillEffect& row) {
        effects.all.push_back(row.m_Effect);
        if (row.m_Effect == Effect::BootOtherEffect) {
            if (auto other = GameDataMgr::I()->GetDBSkillEffect(static_cast<u64>(row.m_EffectValue)))
                effects.all.push_back(other->m_Effect);
        } else if (row.m_Effect == Effect::BootOtherSkill) {
            ForRows(static_cast<u64>(row.m_EffectValue), true, [&](auto& other) { effects.all.push_back(other.m_Effect); });
        }
        bool isFixed = row.m_EffectValueType == Skill::EffectValueType::Value && row.m_Target == Skill::Target::Mine;
        if (isFixed && row.m_Effect != Effect::MoveValue && row.m_Effect != Effect::ResistStatusAliment)
            effects.fixed.push_back(row.m_Effect);
    });
}

bool Clash(const Effects& a, const Effects& b, Effect one, Effect other) {
    return (a.Has(one) && b.Has(other)) || (a.Has(other) && b.Has(one));
}

// Whether one of the kaiju's own skills, which never change, bears the new one.
bool Refuses(u64 ownSkillId, const Effects& taken) {
    Effects own;
    Collect(ownSkillId, false, own);
    auto defends = [](const Effects& e) { return e.Has(Effect::Counter) || e.Has(Effect::Guard); };
    return (defends(own) && defends(taken)) || Clash(own, taken, Effect::CollectAtkTarget, Effect::NotAtkTarget);
}

}  // namespace

const char* CautionText(CautionType caution) { return CAUTION_TEXT[static_cast<size_t>(Idx(caution))]; }

CautionType SkillCautionCheck(const CharaData& to, int commonIdx, u64 skillId) {
    Effects taken, others;
    bool hasSame = false;
    Collect(skillId, true, taken);
    for (int i = 0; i < Global::CommonSkillEquipMax; ++i) {
        if (i == commonIdx) continue;
        u64 id = to.CommonSkill(i)->m_ID;
        Collect(id, true, others);
        hasSame |= id != 0 && id == skillId;
    }
    auto attack = to.CurrentParam()->m_AttackType;
    if (Clash(others, taken, Effect::Guard, Effect::Counter)) return CautionType::GuardAndCounter;
    if (Clash(others, taken, Effect::CollectAtkTarget, Effect::NotAtkTarget)) return CautionType::CollectAndNonTarget;
    if (hasSame) return CautionType::SameName;
    if (attack == AttackType::Long && taken.Has(Effect::ShortRangeAtk)) return CautionType::LongType;
    if (attack == AttackType::Short && (taken.Has(Effect::LongRangeAtk) || taken.Has(Effect::AttackRange))) return CautionType::ShortType;
    if (Refuses(to.LeaderSkill()->m_ID, taken)) return CautionType::Leader;
    if (Refuses(to.UniqueSkill()->m_ID, taken)) return CautionType::UniquSkill;
    if (Refuses(to.SpSkill()->m_ID, taken)) return CautionType::SpAttack;
    if (others.Has(Effect::Counter) && taken.Has(Effect::Counter)) return CautionType::DoubleCounter;
    if (others.Has(Effect::Guard) && taken.Has(Effect::Guard)) return CautionType::DoubleGuard;
    auto isTwice = [&](Effect effect) { return std::ranges::find(others.fixed, effect) != others.fixed.end(); };
    return std::ranges::any_of(taken.fixed, isTwice) ? CautionType::ValueUp : CautionType::None;
}

u64 InheritCost(const CharaData& to, Skill::Rarity skill) {
    if (skill == Skill::Rarity::None) return 0;
    return ByStar(ConstCategory::SkillInheritBaseCostRarity_1, to.Rarity()) +
           ByStar(ConstCategory::SkillInheritLevelCostRarity_1, to.Rarity()) * static_cast<u64>(to.Level() - 1) +
           ByStar(ConstCategory::SkillInheritSkillRarityCost_1, Idx(skill));
}

bool CanInherit(const Shared<CharaData>& kaiju, SlotUse use) {
    constexpr int BY_AWAKENING = 4;  // the only common skill that opens without stars
    if (kaiju->Rarity() > Rarity::Star_1) return true;
    return Global::IsCommonSkillUnlocked(kaiju, BY_AWAKENING) && (use != SlotUse::Export || kaiju->CommonSkill(BY_AWAKENING)->m_ID != 0);
}

InheritPlan PlanInherit(const Shared<UserCharaData>& to, int toSlot, const Shared<UserCharaData>& from, int fromSlot) {
    InheritPlan plan;
    plan.isAllowed = false;
    if (!to || !from || toSlot < 1 || fromSlot < 1) return plan;
    auto skill = GameDataMgr::I()->GetDBSkill(SkillIn(*from, fromSlot)->m_ID);
    if (!skill) return plan;
    plan.kaiju = {from->UserCharaId()};
    plan.Add(RewardType::Gold, 0, InheritCost(*to, skill->m_Rarity));
    plan.caution = SkillCautionCheck(*to, toSlot - 1, skill->m_ID);
    plan.isAllowed = plan.caution == CautionType::None;
    return plan;
}

}  // namespace Labo
