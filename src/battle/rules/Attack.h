// One blow: whether it hits, what it deals, whether it is answered. The fight, the panel that foretells it and units that choose by
// themselves ask the same.
#pragma once
#include "battle/BattleField.h"

struct Attack {
    const KaijuModel& atk;
    const KaijuModel& def;
    bool isSp = false, isGsp = false;  // a special attack; a hero's
    bool isCounter = false;            // itself the answer to a blow
    bool ignoreCounter = false, ignoreGuardAvoid = false;
    GridMap::Point2 atkPoint = GridMap::Point2::Invalid;  // from where; it decides whether a counter reaches
};
// What a blow does. onRolled: skills that answer the rolls act before its damage is fixed.
AttackResult CalcBlow(const BattleField& f, const Attack& a, const std::function<void(const AttackResult&)>& onRolled = {});
AttackResult CalcAttackResult(const BattleField& f, const Attack& a);  // rolls what chance decides, in a fixed order

struct HitRate {
    int rate;                                  // 0 to 100
    int adjShortRange, adjSp, adjAttackCount;  // what of it comes from these
};
HitRate CalcHitRate(const KaijuModel& atk, const KaijuModel& def, bool isSp);
bool IsCounterCheckEnable(const BattleField& f, const Attack& a);
bool IsGuardCheckEnable(const KaijuModel& def);

// ---- Damage, at least 0
// Of a hit that is neither critical nor guarded, skills included. For a stage object, which no chance protects, it is the blow itself.
int ForetellDamage(const KaijuModel& atk, const BattleObjectBase& target, bool isSp = false, bool isGsp = false);
// The formulas behind it. A critical hit draws a factor.
int CalcNormalAttackDamage(const KaijuModel& atk, const KaijuModel& def, bool isCritical, bool withSkill);
int CalcSpAttackDamage(const KaijuModel& atk, const KaijuModel& def, bool isCritical, bool withSkill, bool isGsp);
int CalcNormalAttackDamageToStageObject(const KaijuModel& atk, const StageObject& obj, bool isCritical, bool withSkill);
int CalcAttackDamageWithAdditionalDamageSkill(int baseDamage, const KaijuModel* atk, const KaijuModel* def, bool withAttackScene);
float CalcCompatibilityDamageRate(CompatibilityType atkType, CompatibilityType defType);
float CalcAttributeDamageRate(AttributeType atkAttr, AttributeType defAttr);
int GetSkillDamage(const DB::DBSkillEffect& effect, int targetHP);
int GetSkillAdjustRandomValue(int input, Skill::DamageAdjustRangeType adjustRange);
