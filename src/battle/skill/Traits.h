// What skills ask about a unit.
#pragma once
#include "battle/BattleField.h"
#include "core/Global.h"
#include "masterdata/DBCharaParam.h"

namespace Traits {

inline const DB::DBCharaParam& P(const KaijuModel& u) { return *u.Stat().Param; }
inline PlayerSide HalfOf(const KaijuModel& u) { return u.GetPlayerSideForUI(); }
inline int KindOf(const KaijuModel& u) { return static_cast<int>(P(u).m_CharaKind); }
inline int HpRate(const KaijuModel& u) { return u.MaxHP() < 1 ? 0 : static_cast<int>(s64{u.CurHP()} * 100 / u.MaxHP()); }
inline engine::Ref<KaijuModel> LeaderOfOther(const BattleField& f, const KaijuModel& u) {  // of the half that it fights
    return f.GetTeamLeader(HalfOf(u) == PlayerSide::Player ? PlayerSide::Enemy : PlayerSide::Player);
}
// The sets are values of a skill effect.
inline bool InRace(const KaijuModel& u, int set) { return Global::IncludeRaceAinB(P(u).m_Race, static_cast<Race>(set)); }
inline bool InCompatibility(const KaijuModel& u, int set) {
    return Global::IncludeCompatibilityTypeAinB(P(u).m_CompatibilityType, static_cast<CompatibilityType>(set));
}

}  // namespace Traits
