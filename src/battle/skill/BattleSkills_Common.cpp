// Conditions that many moments check: turns, deaths, broken objects, the end of an action.
#include "battle/rules/Cells.h"
#include "battle/skill/BattleSkills.h"
#include "battle/skill/Traits.h"

using C = Skill::Condition;
using T = Skill::Timing;
using namespace Traits;
using Skill::At;
using Skill::Standing;
using Skill::Turns;

bool BattleSkills::checkSkillBoot(const KaijuRef& bootChr, Timing timing, Condition cond, int condValue, bool isHit) {
    return checkSkillBootSub(bootChr, {timing, cond}, condValue, {.isHit = isHit});
}
void BattleSkills::checkSkillBoot_PlayerSide(PlayerSide half, const Asked& asked) {
    for (auto& kj : KaijuList(m_Field.m_KaijuList))
        if (HalfOf(*kj) == half) checkSkillBoot(kj, asked);
}
static constexpr C ParityConditions[] = {C::EvenTurn, C::OddTurn}, TurnConditions[] = {C::Turn, C::RepeatTurn, C::OnAndAfterTurn};
void BattleSkills::checkSkillBoot_Turn(const KaijuRef& curChr, const Asked& turns) {
    int turn = m_Field.m_GridTurnCount;
    checkSkillBoot(curChr, turns.timing, ParityConditions[turn % 2]);
    for (auto cond : TurnConditions) checkSkillBoot(curChr, turns.timing, cond, turn);
}
bool Skill::IsCheckedOfTurn(Condition condition) {
    auto has = [&](auto& list) { return std::ranges::find(list, condition) != std::end(list); };
    return has(ParityConditions) || has(TurnConditions);
}

// ---- Deaths --------------------------------------------------------------------------------------------

template <C condition>
static const Skill::Asked& AtDeath = At<T::KaijuBreak, condition>;

struct DeathFlags {
    bool killer = false, field = false;  // have answered a death
    KaijuList avenged;                   // units that have been asked about an ally's death by an enemy
};

// A unit that has become itself again died as that, and once.
KaijuList BattleSkills::AsTheyAreNow(KaijuList units) const {
    for (auto& kj : m_Field.m_KaijuList)
        if (auto& earlier = kj->Stat().BeforeReturnKaijuModel) std::ranges::replace(units, earlier, kj);
    return units;
}
void BattleSkills::checkSkillBoot_DeadCheckCommon(const KaijuList& targetList, const KaijuRef& atk) {
    DeathFlags flags;
    for (auto& kj : AsTheyAreNow(targetList))
        if (kj->Stat().IsDeadJustNow()) CheckDeath(kj, atk, flags);
}
void BattleSkills::CheckDeath(const KaijuRef& dead, const KaijuRef& atk, DeathFlags& flags) {
    auto& stat = dead->Stat();
    stat.DefeatedByKaijuModel = atk;
    auto half = HalfOf(*dead);
    checkSkillBoot(dead, AtDeath<C::Death>);
    for (auto& kj : KaijuList(m_Field.m_KaijuList)) {
        if (kj == dead || kj->IsDead()) continue;
        auto check = [&](const Asked& asked, int value = 0) { checkSkillBoot(kj, asked, value); };
        bool isAlly = HalfOf(*kj) == half, isLeader = kj->Stat().IsLeader;
        if (isAlly) check(AtDeath<C::AllyBreak>);
        check(AtDeath<C::DeathMulti>);
        if (!isAlly && atk && kj != atk) check(AtDeath<C::AllyEnemyBreak>);
        check(isAlly ? AtDeath<C::AllyDeathSpecificChar> : AtDeath<C::EnemyDeathSpecificChar>, KindOf(*dead));
        check(isAlly ? AtDeath<C::AllyDeathSpecificRace> : AtDeath<C::EnemyDeathSpecificRace>, Idx(P(*dead).m_Race));
        check(isAlly ? AtDeath<C::AllyDeathSpecificId> : AtDeath<C::EnemyDeathSpecificId>, static_cast<int>(P(*dead).m_Id));
        check(isAlly ? AtDeath<C::AllyDeathCountOver> : AtDeath<C::EnemyDeathCountOver>, m_Field.GetDeathCount(half));
        if (isLeader) {
            check(isAlly ? AtDeath<C::AllyDeathSpecificCharLeader> : AtDeath<C::EnemyDeathSpecificCharLeader>, KindOf(*dead));
            check(isAlly ? AtDeath<C::AllyDeathSpecificRaceLeader> : AtDeath<C::EnemyDeathSpecificRaceLeader>, Idx(P(*dead).m_Race));
        }
        if (!isAlly) continue;
        if (stat.IsSummoned) {
            check(AtDeath<C::DeathSummonedCharAlly>);
            if (stat.SummonedByKaijuModel == kj->GetRootKaijuModelBeforeMetamorphosis()) check(AtDeath<C::DeathSummonedCharMine>);
        }
        auto& avenged = flags.avenged;
        if ((!atk || HalfOf(*atk) != half) && std::find(avenged.begin(), avenged.end(), kj) == avenged.end()) {
            check(AtDeath<C::AllyBreakByEnemy>);
            avenged.push_back(kj);
        }
    }
    bool isByAlly = atk && HalfOf(*atk) == half;
    auto& how = isByAlly ? AtDeath<C::DeathByAlly> : AtDeath<C::DeathByEnemy>;
    checkSkillBoot(dead, how);
    checkSkillBoot_Field(how);
    if (atk) {
        auto& answer = isByAlly ? AtDeath<C::DeathToAlly> : AtDeath<C::DeathToEnemy>;
        if (!flags.killer) flags.killer = checkSkillBoot(atk, answer);
        if (!flags.field) flags.field = checkSkillBoot_Field(answer);
    }
    checkSkillBoot_Field(half == PlayerSide::Player ? AtDeath<C::UserCharDeath> : AtDeath<C::CpuCharDeath>);
    checkSkillBoot_StatusCommon({}, At<T::KaijuBreak, Standing>);
    if (stat.IsWaitRevival())
        m_SkillAfterSkillTargetList.push_back(
            {.Type = SkillAfterSkill::TYPE::ON_REVIVAL, .BootChr = dead, .Timing = T::KaijuRevival, .AffectedChrList = {dead}});
    stat.EndDeathChecks();
}

// ---- The end of an action ------------------------------------------------------------------------------

void BattleSkills::checkSkillBoot_FinishAction(const KaijuRef& curChr) {
    bool hasAlly = false, hasEnemy = false;  // one neighbour is enough
    for (auto& kj : KaijuList(m_Field.m_KaijuList)) {
        if (!IsAroundGrid(m_Field, *curChr, *kj, true)) continue;
        bool isAlly = HalfOf(*kj) == HalfOf(*curChr);
        bool& has = isAlly ? hasAlly : hasEnemy;
        if (!has) has = checkSkillBoot(curChr, isAlly ? At<T::FinishAction, C::AdjoinPlayerChar> : At<T::FinishAction, C::AdjoinEnemyChar>);
    }
    checkSkillBoot(curChr, At<T::FinishAction, C::ActionEnd>);
    checkSkillBoot_StatusCommon(curChr, At<T::FinishAction, Standing>);
    checkSkillBoot_Turn(curChr, At<T::FinishAction, Turns>);
    curChr->Stat().OnActionEnd();
}
void BattleSkills::checkSkillBoot_BreakObject(const KaijuRef& curChr, int breakCount) {
    if (breakCount < 1) return;
    for (auto& kj : KaijuList(m_Field.m_KaijuList)) {
        bool isAlly = HalfOf(*kj) == HalfOf(*curChr);
        checkSkillBoot(kj, kj == curChr ? At<T::ObjectBreak, C::ObstacleBreak>
                           : isAlly     ? At<T::ObjectBreak, C::AllyObstacleBreak>
                                        : At<T::ObjectBreak, C::EnemyObstacleBreak>);
        for (int i = 0; i < breakCount; ++i)
            checkSkillBoot(kj, kj == curChr ? At<T::ObjectBreak, C::ObstacleBreakN>
                               : isAlly     ? At<T::ObjectBreak, C::AllyObstacleBreakN>
                                            : At<T::ObjectBreak, C::EnemyObstacleBreakN>);
    }
}
void BattleSkills::checkSkillBoot_HPChangeCommon() { checkSkillBoot({}, At<T::KaijuHPChange, C::OnHpRateUnder>); }
void BattleSkills::checkSkillBoot_AppearAsReinforcement(const KaijuRef& curChr) {
    checkSkillBoot(curChr, At<T::AppearAsReinforcementSelf, C::Always>);
    checkSkillBoot_StatusCommon(curChr, At<T::AppearAsReinforcementSelf, Standing>);
}
void BattleSkills::checkSkillRemove_AfterAttack_Common(bool isGsp) {
    for (auto& kj : m_Field.m_KaijuList) {
        kj->Stat().SkillAttackSceneEnd(isGsp);
        UpdateAttackRangeParam(*kj);
    }
}
void BattleSkills::UpdateStatusAilmentBitsAll() {
    for (auto& kj : m_Field.m_KaijuList) kj->Stat().UpdateStatusAilmentBits();
}
void BattleSkills::SetRangeDamagedStatus(const KaijuList& rangeDamagedList) {
    for (auto& kj : m_Field.m_KaijuList) kj->Stat().IsRangeDamagedInAttackScene = false;
    for (auto& kj : rangeDamagedList) kj->Stat().IsRangeDamagedInAttackScene = true;
}
void BattleSkills::UpdateAll() {
    for (auto& kj : m_Field.m_KaijuList) kj->Stat().SkillUpdate();
}
