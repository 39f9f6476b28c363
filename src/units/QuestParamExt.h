// What a quest adds to the battle at a moment of its own: a component on its template.
#pragma once
#include "engine/Describe.h"
#include "masterdata/enums/PlayerSide.h"

class QuestParamExtBase : public engine::Component {
    COMPONENT(QuestParamExtBase, engine::Component)
    MEMBER_ENUM(BootTiming, PrepareStart = 0, BattleStart, TurnStart, TurnEnd, PhaseStartPlayer, PhaseStartEnemy, PhaseEndPlayer,
                PhaseEndEnemy, BattleWin, BattleLose, Num)
    MEMBER_ENUM(DamageTarget, None = 0, Player, Enemy, All)

    BootTiming GetBootTiming() const { return m_BootTiming; }
    bool IsBootTiming(BootTiming timing) const { return timing == m_BootTiming; }
    virtual DamageTarget GetDamageTarget() const { return DamageTarget::None; }
    bool IsDamageTarget(PlayerSide playerSide) const;
    virtual int GetDamage() const { return 0; }
    virtual std::string GetDamageRange() const { return {}; }  // cells, as of an attack
    virtual std::string GetCutScenePath_TurnEnd() const { return {}; }

    BootTiming m_BootTiming = BootTiming::PrepareStart;
};

// Damage to all on marked cells.
class QuestParamExt_OverallDamage : public QuestParamExtBase {
    COMPONENT(QuestParamExt_OverallDamage, QuestParamExtBase)
    DamageTarget GetDamageTarget() const override { return m_DamageTarget; }
    int GetDamage() const override { return m_Damage; }
    std::string GetDamageRange() const override { return m_DamageRange; }
    std::string GetCutScenePath_TurnEnd() const override { return m_CutScenePath; }

    std::string m_CutScenePath, m_DamageRange;
    DamageTarget m_DamageTarget = DamageTarget::None;
    s32 m_Damage = 0;
};
