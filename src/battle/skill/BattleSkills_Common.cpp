// Conditions that many moments check: turns, deaths, broken objects, the end of an action.
#include "battle/rules/Cells.h"
#include "battle/skill/BattleSkills.h"
#include "battle/skill/Traits.h"

using C = Skill::Condition;
using T = Skill::Timing;
using namespace Traits;

bool BattleSkills::checkSkillBoot(const KaijuRef& bootChr, Timing timing, Condition cond, int condValue, bool isHit) {
    return checkSkillBootSub(bootChr, timing, cond, condValue, {.isHit = isHit});
}
void BattleSkills::checkSkillBoot_PlayerSide(PlayerSide half, Timing timing, Condition cond) {
    for (auto& kj : KaijuList(m_Field.m_KaijuList))
        if (HalfOf(*kj) == half) checkSkillBoot(kj, timing, cond);
}
void BattleSkills::checkSkillBoot_Turn(const KaijuRef& curChr, Timing timing) {
    int turn = m_Field.m_GridTurnCount;
    checkSkillBoot(curChr, timing, turn % 2 ? C::OddTurn : C::EvenTurn);
    for (auto cond : {C::Turn, C::RepeatTurn, C::OnAndAfterTurn}) checkSkillBoot(curChr, timing, cond, turn);
}

// ---- Deaths --------------------------------------------------------------------------------------------

struct DeathFlags {
    bool killer = false, field = false;  // have answered a death
    KaijuList avenged;                   // units that have been asked about an ally's death by an enemy
};

void BattleSkills::checkSkillBoot_DeadCheckCommon(const KaijuList& targetList, const KaijuRef& atk) {
    auto list = targetList;
    // A unit that has become itself again died once.
    for (auto& kj : targetList)
        if (auto& earlier = kj->Stat().BeforeReturnKaijuModel) std::erase(list, earlier);
    DeathFlags flags;
    for (auto& kj : list)
        if (kj->Stat().IsDeadJustNow) CheckDeath(kj, atk, flags);
}
void BattleSkills::CheckDeath(const KaijuRef& dead, const KaijuRef& atk, DeathFlags& flags) {
    auto& stat = dead->Stat();
    stat.DefeatedByKaijuModel = atk;
    auto half = HalfOf(*dead);
    checkSkillBoot(dead, T::KaijuBreak, C::Death);
    for (auto& kj : KaijuList(m_Field.m_KaijuList)) {
        if (kj == dead || kj->IsDead()) continue;
        auto check = [&](C cond, int value = 0) { checkSkillBoot(kj, T::KaijuBreak, cond, value); };
        bool isAlly = HalfOf(*kj) == half, isLeader = kj->Stat().IsLeader;
        if (isAlly) check(C::AllyBreak);
        check(C::DeathMulti);
        if (!isAlly && atk && kj != atk) check(C::AllyEnemyBreak);
        check(isAlly ? C::AllyDeathSpecificChar : C::EnemyDeathSpecificChar, KindOf(*dead));
        check(isAlly ? C::AllyDeathSpecificRace : C::EnemyDeathSpecificRace, Idx(P(*dead).m_Race));
        check(isAlly ? C::AllyDeathSpecificId : C::EnemyDeathSpecificId, static_cast<int>(P(*dead).m_Id));
        check(isAlly ? C::AllyDeathCountOver : C::EnemyDeathCountOver, m_Field.GetDeathCount(half));
        if (isLeader) {
            check(isAlly ? C::AllyDeathSpecificCharLeader : C::EnemyDeathSpecificCharLeader, KindOf(*dead));
            check(isAlly ? C::AllyDeathSpecificRaceLeader : C::EnemyDeathSpecificRaceLeader, Idx(P(*dead).m_Race));
        }
        if (!isAlly) continue;
        if (stat.IsSummoned) {
            check(C::DeathSummonedCharAlly);
            if (stat.SummonedByKaijuModel == kj->GetRootKaijuModelBeforeMetamorphosis()) check(C::DeathSummonedCharMine);
        }
        auto& avenged = flags.avenged;
        if ((!atk || HalfOf(*atk) != half) && std::find(avenged.begin(), avenged.end(), kj) == avenged.end()) {
            check(C::AllyBreakByEnemy);
            avenged.push_back(kj);
        }
    }
    bool isByAlly = atk && HalfOf(*atk) == half;
    checkSkillBoot(dead, T::KaijuBreak, isByAlly ? C::DeathByAlly : C::DeathByEnemy);
    checkSkillBoot_Field(T::KaijuBreak, isByAlly ? C::DeathByAlly : C::DeathByEnemy);
    if (atk) {
        auto answer = isByAlly ? C::DeathToAlly : C::DeathToEnemy;
        if (!flags.killer) flags.killer = checkSkillBoot(atk, T::KaijuBreak, answer);
        if (!flags.field) flags.field = checkSkillBoot_Field(T::KaijuBreak, answer);
    }
    checkSkillBoot_Field(T::KaijuBreak, half == PlayerSide::Player ? C::UserCharDeath : C::CpuCharDeath);
    checkSkillBoot_StatusCommon({}, T::KaijuBreak);
    if (stat.IsWaitRevival)
        m_SkillAfterSkillTargetList.push_back(
            {.Type = SkillAfterSkill::TYPE::ON_REVIVAL, .BootChr = dead, .Timing = T::KaijuRevival, .AffectedChrList = {dead}});
    stat.IsDeadJustNow = false;
}

// ---- The end of an action ------------------------------------------------------------------------------

void BattleSkills::checkSkillBoot_FinishAction(const KaijuRef& curChr) {
    bool hasAlly = false, hasEnemy = false;  // one neighbour is enough
    for (auto& kj : KaijuList(m_Field.m_KaijuList)) {
        if (!IsAroundGrid(m_Field, *curChr, *kj, true)) continue;
        bool isAlly = HalfOf(*kj) == HalfOf(*curChr);
        bool& has = isAlly ? hasAlly : hasEnemy;
        if (!has) has = checkSkillBoot(curChr, T::FinishAction, isAlly ? C::AdjoinPlayerChar : C::AdjoinEnemyChar);
    }
    checkSkillBoot(curChr, T::FinishAction, C::ActionEnd);
    checkSkillBoot_StatusCommon(curChr, T::FinishAction);
    checkSkillBoot_Turn(curChr, T::FinishAction);
    curChr->Stat().OnActionEnd();
}
void BattleSkills::checkSkillBoot_BreakObject(const KaijuRef& curChr, int breakCount) {
    if (breakCount < 1) return;
    for (auto& kj : KaijuList(m_Field.m_KaijuList)) {
        bool isAlly = HalfOf(*kj) == HalfOf(*curChr);
        checkSkillBoot(kj, T::ObjectBreak, kj == curChr ? C::ObstacleBreak : isAlly ? C::AllyObstacleBreak : C::EnemyObstacleBreak);
        for (int i = 0; i < breakCount; ++i)
            checkSkillBoot(kj, T::ObjectBreak, kj == curChr ? C::ObstacleBreakN : isAlly ? C::AllyObstacleBreakN : C::EnemyObstacleBreakN);
    }
}
void BattleSkills::checkSkillBoot_HPChangeCommon() { checkSkillBoot({}, T::KaijuHPChange, C::OnHpRateUnder); }
void BattleSkills::checkSkillBoot_AppearAsReinforcement(const KaijuRef& curChr) {
    checkSkillBoot(curChr, T::AppearAsReinforcementSelf, C::Always);
    checkSkillBoot_StatusCommon(curChr, T::AppearAsReinforcementSelf);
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
