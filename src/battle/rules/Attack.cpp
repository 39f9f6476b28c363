#include "battle/rules/Attack.h"

#include "battle/rules/Cells.h"
#include "battle/rules/Sides.h"
#include "engine/Random.h"
#include "masterdata/DBCharaParam.h"

using engine::Random;

namespace {

int Roll() { return Random::Range(0, 99); }  // 0 to 98

// What is left of a blow: the attack's share less the defence's, changed by how both suit each other.
int Damage(float factor, int attack, int defence, float compatibility, float weakness) {
    float damage =
        (factor * static_cast<float>(std::max(attack, 0)) - 0.4f * static_cast<float>(std::max(defence, 0))) * compatibility * weakness;
    return std::max(0, ToInt(damage));
}
float WeaknessRate(AttributeType attack, const KaijuModel& def) {
    return attack != AttributeType::None && attack == def.Stat().Spec()->WeakAttributeWithSkill() ? 1.1f : 1;
}
float CompatibilityRate(const KaijuModel& atk, const KaijuModel& def) {
    return CalcCompatibilityDamageRate(atk.Stat().Param->m_CompatibilityType, def.Stat().Param->m_CompatibilityType);
}
float NormalFactor(bool isShort, bool isCritical) { return isCritical ? Random::Range(0.82f, 0.84f) : isShort ? 0.78f : 0.77f; }

}  // namespace

// ---- Damage ----------------------------------------------------------------------------------

int CalcNormalAttackDamage(const KaijuModel& atk, const KaijuModel& def, bool isCritical, bool withSkill) {
    auto &a = *atk.Stat().Spec(), &d = *def.Stat().Spec();
    bool isShort = atk.Stat().Param->m_AttackType == AttackType::Short;
    int damage = Damage(NormalFactor(isShort, isCritical), isShort ? a.AttackShort : a.AttackLong, isShort ? d.DefenseShort : d.DefenseLong,
                        CompatibilityRate(atk, def), WeaknessRate(atk.Stat().Param->m_NormalAttackAttribute, def));
    return withSkill ? CalcAttackDamageWithAdditionalDamageSkill(damage, &atk, &def, false) : damage;
}
int CalcSpAttackDamage(const KaijuModel& atk, const KaijuModel& def, bool isCritical, bool withSkill, bool isGsp) {
    auto &a = *atk.Stat().Spec(), &d = *def.Stat().Spec();
    float factor = isCritical ? Random::Range(0.9f, 1.0f) : 0.78f;
    int defence = ToInt(static_cast<float>(d.DefenseShort + d.DefenseLong) * 0.5f);
    int damage = Damage(factor, isGsp ? a.AttackGsp() : a.AttackSp, defence, CompatibilityRate(atk, def),
                        WeaknessRate(atk.Stat().Param->m_SpAttackAttribute, def));
    return withSkill ? CalcAttackDamageWithAdditionalDamageSkill(damage, &atk, &def, false) : damage;
}
int CalcNormalAttackDamageToStageObject(const KaijuModel& atk, const StageObject& obj, bool isCritical, bool withSkill) {
    auto& a = *atk.Stat().Spec();
    bool isShort = atk.Stat().Param->m_AttackType == AttackType::Short;
    int damage = Damage(NormalFactor(isShort, isCritical), isShort ? a.AttackShort : a.AttackLong,
                        isShort ? obj.DefenseShort() : obj.DefenseLong(), 1, 1);
    return withSkill ? CalcAttackDamageWithAdditionalDamageSkill(damage, &atk, nullptr, false) : damage;
}
int CalcAttackDamageWithAdditionalDamageSkill(int baseDamage, const KaijuModel* atk, const KaijuModel* def, bool withAttackScene) {
    int damage = baseDamage;
    if (atk) damage += atk->Stat().GetAdditionalAttackDamageBySkill(baseDamage, withAttackScene, true);
    if (def) damage += def->Stat().GetAdditionalAttackDamageBySkill(baseDamage, withAttackScene, false);
    return std::max(0, damage);
}

// Which formula holds for an attack on this target.
static int DamageOf(const KaijuModel& atk, const BattleObjectBase& target, bool isSp, bool isGsp, bool isCritical, bool withSkill) {
    if (auto obj = dynamic_cast<const StageObject*>(&target)) return CalcNormalAttackDamageToStageObject(atk, *obj, isCritical, withSkill);
    auto& def = static_cast<const KaijuModel&>(target);
    return isSp ? CalcSpAttackDamage(atk, def, isCritical, withSkill, isGsp) : CalcNormalAttackDamage(atk, def, isCritical, withSkill);
}
int ForetellDamage(const KaijuModel& atk, const BattleObjectBase& target, bool isSp, bool isGsp) {
    return DamageOf(atk, target, isSp, isGsp, false, true);
}

// ---- Hit, guard, counter -----------------------------------------------------------------------

namespace {

// How likely a blow hits, by how far the hit rate exceeds the evasion.
int BaseHitRate(int hit, int avoid) {
    constexpr struct {
        int atLeast, rate;
    } Bands[] = {{25, 100}, {21, 95}, {17, 90},  {14, 85},  {12, 80},  {9, 75},   {7, 70},   {4, 65},
                 {0, 60},   {-8, 55}, {-13, 50}, {-18, 45}, {-24, 40}, {-27, 35}, {-29, 30}, {-31, 25}};
    s64 h = std::max(0, hit), a = std::max(0, avoid);
    if (h + a == 0) return 60;
    s64 excess = (h - a) * 100 / (h + a);
    for (auto& band : Bands)
        if (excess >= band.atLeast) return band.rate;
    return 20;
}
int SpAttackLevelBonus(int level) {
    constexpr int Bonus[] = {0, 5, 6, 6, 7, 7, 8, 8, 9, 9, 10};
    return level >= 0 && level < static_cast<int>(std::size(Bonus)) ? Bonus[level] : 0;
}
int AttackedInARowBonus(int count) {
    constexpr int Bonus[] = {0, 10, 15, 25, 40};
    return Bonus[std::clamp(count, 0, 4)];
}

}  // namespace

HitRate CalcHitRate(const KaijuModel& atk, const KaijuModel& def, bool isSp) {
    HitRate hit{0, 0, 0, 0};
    if (def.Stat().IsSkillEffectActive(Skill::Effect::AbsoluteEvasion)) return hit;
    hit.rate = BaseHitRate(atk.Stat().Spec()->HitRate, def.Stat().Spec()->AvoidRate);
    if (atk.Stat().Param->m_SpAttackKind != SpAttackKind::GeldaSp) {
        if (atk.Stat().Param->m_AttackType == AttackType::Short) hit.adjShortRange = 10;
        if (isSp && atk.CharaData()) hit.adjSp = SpAttackLevelBonus(atk.CharaData()->SpAttackLevel());
        hit.adjAttackCount = AttackedInARowBonus(def.Stat().ContinuousAttackedCount);
        hit.rate += hit.adjShortRange + hit.adjSp + hit.adjAttackCount;
    }
    if (def.Stat().IsHelpless()) hit.rate = 100;
    if (atk.Stat().IsStatusAilment(StatusAilment::Drakness)) hit.rate -= 30;
    if (def.Stat().IsStatusAilment(StatusAilment::Drakness)) hit.rate += 30;
    hit.rate = std::clamp(hit.rate, 0, 100);
    return hit;
}

bool IsCounterCheckEnable(const BattleField& f, const Attack& a) {
    if (a.isSp || !IsEnableAttackSide(a.def, a.atk) || a.def.Stat().IsHelpless() || a.def.Stat().IsCounterSkillSealed()) return false;
    auto skill = a.def.Stat().GetCounterSkill(true);
    if (skill && skill->m_EffectValue == Idx(Skill::CounterType::IgnoreRange)) return true;
    if (!a.def.CharaData()) return false;
    int distance = GetGridLength(a.atkPoint, CellOf(f, a.def));
    return distance >= a.def.CharaData()->NormalAttackRangeMin() && distance <= a.def.CharaData()->NormalAttackRangeMax();
}
bool IsGuardCheckEnable(const KaijuModel& def) { return !def.Stat().IsHelpless() && !def.Stat().IsGuardSkillSealed(); }

// ---- The blow ----------------------------------------------------------------------------------

AttackResult CalcBlow(const BattleField& f, const Attack& a, const std::function<void(const AttackResult&)>& onRolled) {
    AttackResult result = CalcAttackResult(f, a);
    if (onRolled) onRolled(result);
    // Now those skills count too that last for the attack's scene.
    if (!a.isCounter && result.m_Type != AttackResult::Type::AVOID)
        result.m_Damage = CalcAttackDamageWithAdditionalDamageSkill(result.m_BaseDamage, &a.atk, &a.def, true);
    return result;
}
AttackResult CalcAttackResult(const BattleField& f, const Attack& a) {
    using Type = AttackResult::Type;
    AttackResult result;
    auto counter = a.ignoreCounter || a.isSp || !IsCounterCheckEnable(f, a) ? nullptr : a.def.Stat().GetCounterSkill(true);
    bool isCounter = counter && counter->m_TriggerRate > Roll();
    result.m_Counter = isCounter ? AttackResult::Counter::RESERVED : AttackResult::Counter::NONE;

    float luck = static_cast<float>(a.atk.Stat().Spec()->Luck);
    result.m_IsCritical = Random::Range(0.0f, 100.0f) < std::max(1.5f, luck * 100 / 750);

    if (!a.ignoreGuardAvoid) {
        if (Roll() >= CalcHitRate(a.atk, a.def, a.isSp).rate) {
            result.m_Type = Type::AVOID;
            result.m_IsCritical = false;
        } else if (auto guard = isCounter || !IsGuardCheckEnable(a.def) ? nullptr : a.def.Stat().GetGuardSkill(true)) {
            if (guard->m_TriggerRate > Roll()) result.m_Type = Type::DEFENSE;
        }
    }
    int damage = DamageOf(a.atk, a.def, a.isSp, a.isGsp, result.m_IsCritical, false);
    int share = result.m_Type == Type::AVOID ? 0 : 1, divide = result.m_Type == Type::DEFENSE ? 2 : 1;
    result.m_BaseDamage = damage * share / divide;
    result.m_Damage = CalcAttackDamageWithAdditionalDamageSkill(damage, &a.atk, &a.def, false) * share / divide;
    return result;
}

// ---- Rates -------------------------------------------------------------------------------------

float CalcCompatibilityDamageRate(CompatibilityType atkType, CompatibilityType defType) {
    using C = CompatibilityType;
    auto beats = [](C a, C b) {
        return (a == C::Power && b == C::Technique) || (a == C::Technique && b == C::Speed) || (a == C::Speed && b == C::Power);
    };
    return beats(atkType, defType) ? 1.3f : beats(defType, atkType) ? 0.7f : 1;
}
float CalcAttributeDamageRate(AttributeType atkAttr, AttributeType defAttr) {
    return atkAttr != AttributeType::None && atkAttr == defAttr ? 1.1f : 1;
}
int GetSkillDamage(const DB::DBSkillEffect& effect, int targetHP) {
    int input = effect.m_EffectValueType == Skill::EffectValueType::Value ? effect.m_EffectValueTypeValue : targetHP;
    int damage = Skill::ActiveParam::GetAddSkillEffectValue(effect, input, true);
    return GetSkillAdjustRandomValue(damage, static_cast<Skill::DamageAdjustRangeType>(effect.m_EffectValue));
}
int GetSkillAdjustRandomValue(int input, Skill::DamageAdjustRangeType adjustRange) {
    int spread = 500 * Idx(adjustRange);  // of 10000
    if (Idx(adjustRange) <= 0 || adjustRange >= Skill::DamageAdjustRangeType::Num) return input;
    return static_cast<int>(input + static_cast<s64>(input) * Random::Range(-spread, spread) / 10000);
}
