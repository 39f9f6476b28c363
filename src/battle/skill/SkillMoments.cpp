#include "battle/skill/SkillMoments.h"

#include <algorithm>
#include <vector>

#include "masterdata/DBSkill.h"

namespace Skill {
namespace {

using C = Condition;
using T = Timing;

template <class L, class V>
bool Has(const L& list, const V& value) {
    return std::ranges::find(list, value) != std::ranges::end(list);
}

// When all conditions on how things stand for a unit are checked, and those on the turn.
constexpr T StatusTimings[] = {
    T::None,     T::BattleStart, T::TurnStart,  T::TurnEnd,      T::PhaseStartSelf, T::PhaseStartOther,          T::PhaseStart,
    T::PhaseEnd, T::WaitSelect,  T::KaijuBreak, T::FinishAction, T::SkillAfter,     T::AppearAsReinforcementSelf};
constexpr T TurnTimings[] = {T::TurnStart, T::PhaseStart, T::PhaseStartSelf, T::PhaseStartOther, T::FinishAction, T::ManualOnMove};
constexpr C TurnConditions[] = {C::OddTurn, C::EvenTurn, C::Turn, C::RepeatTurn, C::OnAndAfterTurn};
constexpr C AfterDamageConditions[] = {C::EnemyBreak, C::AllyEnemyBreak, C::AllyBreak, C::AllyBreakByEnemy};  // at the skill's own timing

// What single moments add.
const std::vector<std::pair<std::vector<T>, std::vector<C>>> Moments = {
    {{T::None, T::BattleStart, T::TurnStart, T::TurnEnd, T::PhaseStart, T::PhaseStartSelf, T::PhaseStartOther, T::PhaseEnd, T::PhaseEndSelf,
      T::PhaseEndOther, T::ManualOnMove, T::BootOtherSkillSelf, T::AppearAsReinforcementSelf, T::GRXQTESpeedAfter, T::GRXQTEAttackAfter,
      T::GRXQTECommandAfter},
     {C::Always}},
    {{T::None, T::TurnStart, T::PhaseStartSelf, T::ManualOnMove}, {C::Leader}},
    {{T::None}, {C::Arena}},
    {{T::WaitSelect}, {C::Wait, C::WaitWithoutMove}},
    {{T::FinishAction}, {C::ActionEnd, C::AdjoinPlayerChar, C::AdjoinEnemyChar}},
    {{T::ObjectAttackAfter}, {C::ObstacleAttack}},
    {{T::ObjectBreak},
     {C::ObstacleBreak, C::AllyObstacleBreak, C::EnemyObstacleBreak, C::ObstacleBreakN, C::AllyObstacleBreakN, C::EnemyObstacleBreakN}},
    {{T::KaijuHPChange}, {C::OnHpRateUnder}},
    {{T::AttackBefore}, {C::Guard, C::Evasion}},
    {{T::AttackBefore, T::AttackAfter}, {C::SelfSurrogate, C::SelfSurrogateAllyCompatibility, C::AllySurrogate, C::EnemySurrogate}},
    {{T::AttackAfter}, {C::Counter, C::EnemyCounter, C::AllyCounter, C::AllyEnemyCounter}},
    {{T::KaijuRevival}, {C::OnRevivalSelf, C::OnRevivalAlly, C::OnRevivalEnemy}},
    {{T::KaijuBreak},
     {C::Death,
      C::DeathMulti,
      C::DeathByAlly,
      C::DeathByEnemy,
      C::DeathToAlly,
      C::DeathToEnemy,
      C::UserCharDeath,
      C::CpuCharDeath,
      C::DeathSummonedCharAlly,
      C::DeathSummonedCharMine,
      C::AllyDeathSpecificChar,
      C::EnemyDeathSpecificChar,
      C::AllyDeathSpecificRace,
      C::EnemyDeathSpecificRace,
      C::AllyDeathSpecificId,
      C::EnemyDeathSpecificId,
      C::AllyDeathCountOver,
      C::EnemyDeathCountOver,
      C::AllyDeathSpecificCharLeader,
      C::EnemyDeathSpecificCharLeader,
      C::AllyDeathSpecificRaceLeader,
      C::EnemyDeathSpecificRaceLeader}},
};

// Planned, and without behaviour.
constexpr Effect IdleEffects[] = {Effect::None,         Effect::Exp,
                                  Effect::Money,        Effect::SkillDisable,
                                  Effect::Copy,         Effect::QuickCounter,
                                  Effect::GroundChange, Effect::ExtendEffectTime,
                                  Effect::MoveBlock,    Effect::ChangePlayerSide};

}  // namespace

bool IsChecked(Timing timing, Condition condition) {
    return (Has(StatusTimings, timing) && IsCheckedOfStatus(condition)) || (Has(TurnTimings, timing) && Has(TurnConditions, condition)) ||
           Has(AfterDamageConditions, condition) || IsCheckedAroundAttack(timing, condition) ||
           std::ranges::any_of(Moments, [&](auto& moment) { return Has(moment.first, timing) && Has(moment.second, condition); });
}
bool DoesAnything(Effect effect) { return !Has(IdleEffects, effect); }

}  // namespace Skill

void DB::ReportIdleRows(const std::vector<DBSkillEffect>& effects, const std::string& file) {
    for (auto& e : effects) {
        if (!Skill::IsChecked(e.m_Timing, e.m_Condition))
            Log::Warning(file, ": ", e.m_ID, " never acts: nothing checks ", NameOf(e.m_Condition), " at ", NameOf(e.m_Timing));
        if (!Skill::DoesAnything(e.m_Effect)) Log::Warning(file, ": ", e.m_ID, " does nothing: ", NameOf(e.m_Effect));
    }
}
