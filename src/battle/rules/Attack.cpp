#include "battle/rules/Attack.h"

#include "battle/rules/Cells.h"
#include "engine/Random.h"
#include "masterdata/DBCharaParam.h"
#include "units/rules/Sides.h"

using engine::Random;

namespace {

int Roll() { return Random::Range(0, 99); }  // 0 to 98

float CompatibilityRate(const Attack& a) {
    return a.def ? CalcCompatibilityDamageRate(a.atk.Stat().Param->m_CompatibilityType, a.def->Stat().Param->m_CompatibilityType) : 1;
}
float WeaknessRate(const Attack& a) {
    auto& param = *a.atk.Stat().Param;
    return a.def ? CalcAttributeDamageRate(a.isSp ? param.m_SpAttackAttribute : param.m_NormalAttackAttribute,
                                           a.def->Stat().Spec()->WeakAttributeWithSkill())
                 : 1;
}

}  // namespace

Attack::Attack(const KaijuModel& atk, const GridMap::Point2& atkPoint, const BattleObjectBase& target, const GridMap::Point2& targetPoint,
               bool isSp, bool isGsp)
    : atk(atk),
      target(target),
      def(dynamic_cast<const KaijuModel*>(&target)),
      atkPoint(atkPoint),
      targetPoint(targetPoint),
      isSp(isSp),
      isGsp(isGsp) {}
Attack CounterTo(const Attack& a) {
    Attack counter{*a.def, a.targetPoint, a.atk, a.atkPoint};
    counter.isCounter = counter.isSure = true;
    return counter;
}

// ---- Damage ----------------------------------------------------------------------------------

std::vector<DamageRate> DamageRates{CompatibilityRate, WeaknessRate};

namespace {

// What is left of a blow: the attack's share less the defence's, at the rates for this attack.
int Damage(const Attack& a, float factor, int attack, int defence) {
    float damage = factor * static_cast<float>(std::max(attack, 0)) - 0.4f * static_cast<float>(std::max(defence, 0));
    for (auto rate : DamageRates) damage *= rate(a);
    return std::max(0, ToInt(damage));
}
int NormalDamage(const Attack& a, bool isCritical, int defenseShort, int defenseLong) {
    auto& spec = *a.atk.Stat().Spec();
    bool isShort = a.atk.Stat().Param->m_AttackType == AttackType::Short;
    float factor = isCritical ? Random::Range(0.82f, 0.84f) : isShort ? 0.78f : 0.77f;
    return Damage(a, factor, isShort ? spec.AttackShort : spec.AttackLong, isShort ? defenseShort : defenseLong);
}

}  // namespace

int CalcNormalAttackDamage(const Attack& a, bool isCritical) {
    auto& def = *a.def->Stat().Spec();
    return NormalDamage(a, isCritical, def.DefenseShort, def.DefenseLong);
}
int CalcNormalAttackDamageToStageObject(const Attack& a, bool isCritical) {
    auto& obj = static_cast<const StageObject&>(a.target);
    return NormalDamage(a, isCritical, obj.DefenseShort(), obj.DefenseLong());
}
int CalcSpAttackDamage(const Attack& a, bool isCritical) {
    auto &atk = *a.atk.Stat().Spec(), &def = *a.def->Stat().Spec();
    float factor = isCritical ? Random::Range(0.9f, 1.0f) : 0.78f;
    return Damage(a, factor, a.isGsp ? atk.AttackGsp() : atk.AttackSp,
                  ToInt(static_cast<float>(def.DefenseShort + def.DefenseLong) * 0.5f));
}
int CalcAttackDamageWithAdditionalDamageSkill(int baseDamage, const Attack& a, bool withAttackScene) {
    int damage = baseDamage + a.atk.Stat().GetAdditionalAttackDamageBySkill(baseDamage, withAttackScene, true);
    if (a.def) damage += a.def->Stat().GetAdditionalAttackDamageBySkill(baseDamage, withAttackScene, false);
    return std::max(0, damage);
}
int ForetellDamage(const Attack& a) {
    auto calc = !a.def ? CalcNormalAttackDamageToStageObject : a.isSp ? CalcSpAttackDamage : CalcNormalAttackDamage;
    return CalcAttackDamageWithAdditionalDamageSkill(calc(a, false), a, false);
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

HitRate CalcHitRate(const Attack& a) {
    auto &atk = a.atk.Stat(), &def = a.def->Stat();
    HitRate hit{0, 0, 0, 0};
    if (def.IsSkillEffectActive(Skill::Effect::AbsoluteEvasion)) return hit;
    hit.rate = BaseHitRate(atk.Spec()->HitRate, def.Spec()->AvoidRate);
    if (atk.Param->m_SpAttackKind != SpAttackKind::GeldaSp) {
        if (atk.Param->m_AttackType == AttackType::Short) hit.adjShortRange = 10;
        if (a.isSp && a.atk.CharaData()) hit.adjSp = SpAttackLevelBonus(a.atk.CharaData()->SpAttackLevel());
        hit.adjAttackCount = AttackedInARowBonus(def.ContinuousAttackedCount);
        hit.rate += hit.adjShortRange + hit.adjSp + hit.adjAttackCount;
    }
    if (def.IsHelpless()) hit.rate = 100;
    if (atk.IsStatusAilment(StatusAilment::Drakness)) hit.rate -= 30;
    if (def.IsStatusAilment(StatusAilment::Drakness)) hit.rate += 30;
    hit.rate = std::clamp(hit.rate, 0, 100);
    return hit;
}

bool IsCounterCheckEnable(const Attack& a) {
    auto& def = *a.def;
    if (a.isSp || !IsEnableAttackSide(def, a.atk) || def.Stat().IsHelpless() || def.Stat().IsCounterSkillSealed()) return false;
    auto skill = def.Stat().GetCounterSkill(true);
    if (skill && skill->m_EffectValue == Idx(Skill::CounterType::IgnoreRange)) return true;
    if (!def.CharaData()) return false;
    int distance = GetGridLength(a.atkPoint, a.targetPoint);
    return distance >= def.CharaData()->NormalAttackRangeMin() && distance <= def.CharaData()->NormalAttackRangeMax();
}
bool IsGuardCheckEnable(const KaijuModel& def) { return !def.Stat().IsHelpless() && !def.Stat().IsGuardSkillSealed(); }

// ---- The blow ----------------------------------------------------------------------------------

AttackResult CalcBlow(const Attack& a, const std::function<void(const AttackResult&)>& onRolled) {
    AttackResult result = CalcAttackResult(a);
    if (onRolled) onRolled(result);
    // Now those skills count too that last for the attack's scene.
    if (!a.isCounter && result.m_Type != AttackResult::Type::AVOID)
        result.m_Damage = CalcAttackDamageWithAdditionalDamageSkill(result.m_BaseDamage, a, true);
    return result;
}
AttackResult CalcAttackResult(const Attack& a) {
    using Type = AttackResult::Type;
    AttackResult result;
    auto counter = a.isSure || !IsCounterCheckEnable(a) ? nullptr : a.def->Stat().GetCounterSkill(true);
    bool isCounter = counter && counter->m_TriggerRate > Roll();
    result.m_Counter = isCounter ? AttackResult::Counter::RESERVED : AttackResult::Counter::NONE;

    float luck = static_cast<float>(a.atk.Stat().Spec()->Luck);
    result.m_IsCritical = Random::Range(0.0f, 100.0f) < std::max(1.5f, luck * 100 / 750);

    if (!a.isSure) {
        if (Roll() >= CalcHitRate(a).rate) {
            result.m_Type = Type::AVOID;
            result.m_IsCritical = false;
        } else if (auto guard = isCounter || !IsGuardCheckEnable(*a.def) ? nullptr : a.def->Stat().GetGuardSkill(true)) {
            if (guard->m_TriggerRate > Roll()) result.m_Type = Type::DEFENSE;
        }
    }
    int damage = (a.isSp ? CalcSpAttackDamage : CalcNormalAttackDamage)(a, result.m_IsCritical);
    int share = result.m_Type == Type::AVOID ? 0 : 1, divide = result.m_Type == Type::DEFENSE ? 2 : 1;
    result.m_BaseDamage = damage * share / divide;
    result.m_Damage = CalcAttackDamageWithAdditionalDamageSkill(damage, a, false) * share / divide;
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
