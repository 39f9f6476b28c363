// A unit's turn on the field: it is selected, walks, and attacks or waits. The player commands his own; others decide by themselves.
#pragma once
#include "battle/flow/BattleParts.h"

class BattleAilments;
class BattleAttack;

class BattleMove : BattleParts {
public:
    BattleMove(const BattleParts& parts, BattleAilments& ailments, BattleAttack& attack)
        : BattleParts(parts), m_Ailments(ailments), m_Attack(attack) {}
    void GridMapState_Selected();
    void GridMapState_Moving();
    void GridMapState_CommandSelect();
    void GridMapState_DecideWait();
    void GridMapState_ManualSkill();

private:
    void AttackFromHere(const KaijuRef& kj, const engine::Ref<BattleObjectBase>& target, bool isSp);
    void EndAutoMove(const KaijuRef& kj);
    void SelectOwnMember(const KaijuRef& kj, const KaijuRef& member);
    bool TapTarget(const KaijuRef& kj, const FieldTap& tap);
    void AttackTapped(const KaijuRef& kj, const KaijuRef& unit, bool isCommand);
    void SelectAttackPrediciton(const KaijuRef& kj, const KaijuRef& focus);
    void CancelCommand(const KaijuRef& kj);
    void WalkAndAttack(const KaijuRef& kj, const engine::Ref<BattleObjectBase>& target, bool isSp, bool is1stOnly);
    bool WalkTo(const KaijuRef& kj, const Point2& cell, const Point2& reachFrom);
    bool checkManualSkillBoot(const KaijuRef& curChr);
    Routine Seq_ManualSkillBoot(KaijuRef curChr);

    BattleAilments& m_Ailments;
    BattleAttack& m_Attack;
};
