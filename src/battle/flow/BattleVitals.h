// What units have and lose: HP, SP, the hero's gauge, and all that a death brings.
#pragma once
#include "battle/BattleField.h"

class BattleFlow;
class BattleHud;
class BattleSkills;
struct Ledger;

class BattleVitals {
public:
    using KaijuRef = engine::Ref<KaijuModel>;
    BattleVitals(BattleField& field, Ledger& ledger, BattleSkills& skills, BattleHud& hud, BattleFlow& flow)
        : m_Field(field), m_Ledger(ledger), m_Skills(skills), m_Hud(hud), m_Flow(flow) {}

    void OnBeforeHPChange();  // before an attack: what its skills compare with
    void ChangeHP(const KaijuRef& kj, int value);
    // Of one unit, of a half, or (Num) of all. It counts as much as the unit's own rate says.
    void ChangeSpPoint(float pt, const KaijuRef& target, PlayerSide side);
    void ChangeSpPoint_AfterAttack(const KaijuRef& atk, const KaijuRef& def, bool isSp);
    void ChangeGeldaSpPoint(GELDA_SP_CHANGE_TIMING timing);

private:
    void OnDeath(const KaijuRef& kj);

    BattleField& m_Field;
    Ledger& m_Ledger;
    BattleSkills& m_Skills;
    BattleHud& m_Hud;
    BattleFlow& m_Flow;
};
