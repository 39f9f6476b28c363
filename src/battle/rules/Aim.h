// Whom a unit may attack, and what it does when it decides by itself.
#pragma once
#include "battle/BattleField.h"

struct Attack;

// ---- Whom
Targets CreateAimTargetList(const BattleField& f, const KaijuModel& kj);                // all that it may aim at
KaijuList CreateForceAimTargetListBySkill(const BattleField& f, const KaijuModel& kj);  // whom skills make it aim at, if anybody
bool IsAimTargetKaiju(const BattleField& f, const KaijuModel& kj, const KaijuModel& target, bool ignoreSkill);
bool IsNonAimBySkill(const BattleField& f, const KaijuModel& kj);  // a skill hides it
bool IsWinConditionTargetStageObject(const BattleField& f, const StageObject& obj);
KaijuList CreateGeldaSpTargetList(const BattleField& f, const KaijuModel& kj);

// ---- Now, by the acting unit from where it stands
bool IsPlayerAttackRangeSp(const BattleField& f, const KaijuModel& kj);
bool IsEnableAttackTo(const BattleField& f, const BattleObjectBase& target, bool isSp);
bool IsEnableAttackRangeTo(const BattleField& f, const BattleObjectBase& target, const std::vector<GridMap::Point2>& range, bool isSp);
KaijuList CreateRangeDamageCharList(const BattleField& f, const KaijuModel& atk, const KaijuModel& def,
                                    bool isRangeAttack);  // who is hit besides

// ---- Its own choice
struct AutoChoice {
    engine::Ref<BattleObjectBase> target;  // to attack now
    bool isSp = false;
    std::vector<GridMap::Point2> route;  // without a target: where to go first
};
AutoChoice SelectAttackTargetAuto(const BattleField& f, const KaijuModel& kj, const Targets& targets, bool mayWalk);
// The way to the cell with the best attack on one of them. None: from where it stands; empty: there is no such cell.
List<GridMap::Point2> SearchAttackRoute(const BattleField& f, const KaijuModel& kj, const Targets& targets, bool isSp,
                                        bool isPreferCurrentPos);
DamageEfficiency CalcDamageEfficiency(const Attack& a);
engine::Ref<KaijuModel> GetDamageEfficiencyChr(const BattleField& f, const KaijuModel& atk, bool isLargest);

// ---- Where to look
engine::Vector3 GetCenterPos(const Targets& targets);
engine::Vector3 GetCenterPos(const KaijuList& units);
engine::Vector3 GetAttackFocusPos(const BattleField& f, const Targets& targets, const BattleObjectBase& focus,
                                  const GridMap::Point2& attackerCell);
