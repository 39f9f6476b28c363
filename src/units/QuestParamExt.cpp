/*
 * Names the stored fields and decides which sides a quest's damage concerns; the answer follows
 * the virtual GetDamageTarget, so without an override it is nobody.
 */
#include "units/QuestParamExt.h"

DESCRIBE(QuestParamExtBase) { FIELD(m_BootTiming); }
DESCRIBE(QuestParamExt_OverallDamage) {
    FIELD(m_CutScenePath);
    FIELD(m_DamageRange);
    FIELD(m_DamageTarget);
    FIELD(m_Damage);
}

bool QuestParamExtBase::IsDamageTarget(PlayerSide playerSide) const {
    switch (GetDamageTarget()) {
        // Also true for PlayerSide::None.
        case DamageTarget::All: return true;
        case DamageTarget::Enemy: return playerSide == PlayerSide::Enemy;
        case DamageTarget::Player: return playerSide == PlayerSide::Player;
        default: return false;
    }
}
