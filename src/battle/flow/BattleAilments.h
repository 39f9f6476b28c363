// What poison, burns and frost take from units: at the start of a phase, and when an action ends. They never kill.
#pragma once
#include "battle/flow/BattleParts.h"

class BattleArrivals;

class BattleAilments : BattleParts {
public:
    BattleAilments(const BattleParts& parts, BattleArrivals& arrivals) : BattleParts(parts), m_Arrivals(arrivals) {}
    Routine Seq_AilmentDamage_Poison(PlayerSide side);  // of all units of that half
    Routine Seq_AilmentDamage_BurnAndFrozen(KaijuRef kj);

private:
    Routine Seq_AilmentDamage_Common(KaijuRef kj, StatusAilment ailment, int damage);
    BattleArrivals& m_Arrivals;
};
