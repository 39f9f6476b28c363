// One attack: whether it hits, what it deals, whether it is answered. The fight, the panel that foretells it and units that choose by
// themselves ask the same, so a new rule stands here once: on the damage as a DamageRate, on the chance to hit in CalcHitRate.
#pragma once
#include "battle/BattleField.h"

struct Attack {
    // Each with the cell where it stands when the blow falls: the attacker may still be on its way there, a hero has none (Invalid).
    Attack(const KaijuModel& atk, const GridMap::Point2& atkPoint, const BattleObjectBase& target, const GridMap::Point2& targetPoint,
           bool isSp = false, bool isGsp = false);
    const KaijuModel& atk;
    const BattleObjectBase& target;
    const KaijuModel* def;  // the target, or none when it is a stage object
    GridMap::Point2 atkPoint, targetPoint;
    bool isSp, isGsp;        // a special attack; a hero's
    bool isCounter = false;  // itself the answer to an attack
    bool isSure = false;     // neither evaded nor guarded nor countered
};
Attack CounterTo(const Attack& a);

// ---- On units
// What a blow does. onRolled: skills that answer the rolls act before its damage is fixed.
AttackResult CalcBlow(const Attack& a, const std::function<void(const AttackResult&)>& onRolled = {});
AttackResult CalcAttackResult(const Attack& a);  // rolls what chance decides, in a fixed order

struct HitRate {
    int rate;                                  // 0 to 100
    int adjShortRange, adjSp, adjAttackCount;  // what of it comes from these
};
HitRate CalcHitRate(const Attack& a);
bool IsCounterCheckEnable(const Attack& a);
bool IsGuardCheckEnable(const KaijuModel& def);

// ---- Damage, at least 0
// Of a hit that is neither critical nor guarded, skills included. For a stage object, which no chance protects, it is the blow itself.
int ForetellDamage(const Attack& a);
// What it is before skills. A critical hit draws a factor.
int CalcNormalAttackDamage(const Attack& a, bool isCritical);
int CalcNormalAttackDamageToStageObject(const Attack& a, bool isCritical);
int CalcSpAttackDamage(const Attack& a, bool isCritical);
int CalcAttackDamageWithAdditionalDamageSkill(int baseDamage, const Attack& a, bool withAttackScene);
// What the damage of each attack is multiplied by, one after the other.
using DamageRate = float (*)(const Attack& a);
extern std::vector<DamageRate> DamageRates;
float CalcCompatibilityDamageRate(CompatibilityType atkType, CompatibilityType defType);
float CalcAttributeDamageRate(AttributeType atkAttr, AttributeType defAttr);
int GetSkillDamage(const DB::DBSkillEffect& effect, int targetHP);
int GetSkillAdjustRandomValue(int input, Skill::DamageAdjustRangeType adjustRange);
