// Conditions that many moments check: numbers, turns, deaths, broken objects.
#include "battle/rules/Cells.h"
#include "battle/skill/BattleSkills.h"
#include "core/Global.h"
#include "masterdata/DBCharaParam.h"

using C = Skill::Condition;
using T = Skill::Timing;

namespace {

PlayerSide HalfOf(const KaijuModel& kj) { return kj.GetPlayerSideForUI(); }
const DB::DBCharaParam& P(const KaijuModel& kj) { return *kj.Stat().Param; }
int KindOf(const KaijuModel& kj) { return static_cast<int>(P(kj).m_CharaKind); }
int IdOf(const KaijuModel& kj) { return static_cast<int>(P(kj).m_Id); }
int HpRate(const KaijuModel& kj) { return kj.MaxHP() < 1 ? 0 : static_cast<int>(s64{kj.CurHP()} * 100 / kj.MaxHP()); }
bool InRace(const KaijuModel& kj, int set) { return Global::IncludeRaceAinB(P(kj).m_Race, static_cast<Race>(set)); }
bool InCompatibility(const KaijuModel& kj, int set) {
    return Global::IncludeCompatibilityTypeAinB(P(kj).m_CompatibilityType, static_cast<CompatibilityType>(set));
}

}  // namespace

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

std::array<int, 2> BattleSkills::getCompatibilityTypeSum() const {
    std::array<int, 2> sums{Idx(CompatibilityType::MultiOffset), Idx(CompatibilityType::MultiOffset)};
    for (auto& kj : m_Field.m_KaijuList)
        if (!kj->IsDead()) sums[HalfOf(*kj) == PlayerSide::Player ? 0 : 1] |= 1 << Idx(P(*kj).m_CompatibilityType);
    return sums;
}

// ---- How things stand for a unit -----------------------------------------------------------------------

void BattleSkills::checkSkillBoot_StatusCommon(const KaijuRef& player, Timing timing) {
    UpdateStatusAilmentBitsAll();
    auto& objects = m_Field.m_StageObjectList;
    bool hasObstacle = std::any_of(objects.begin(), objects.end(),
                                   [](auto& obj) { return !obj->IsDead() && obj->Param()->IsAttackTarget(PlayerSide::Num); });
    TeamSkillInfo types[2];  // of the player's half and the other
    int members[2] = {};
    for (auto& kj : m_Field.m_KaijuList) {
        if (kj->IsDead()) continue;
        int half = HalfOf(*kj) == PlayerSide::Player ? 0 : 1;
        ++members[half];
        ++(P(*kj).m_AttackType == AttackType::Short ? types[half].ShortAttackTypeNum : types[half].LongAttackTypeNum);
    }
    auto compatibility = getCompatibilityTypeSum();
    int turn = m_Field.m_GridTurnCount;
    KaijuList units = player ? KaijuList{player} : m_Field.m_KaijuList;
    Series series(*this);
    for (auto& kj : units) {
        int own = HalfOf(*kj) == PlayerSide::Player ? 0 : 1, other = 1 - own, f = members[own], e = members[other];
        auto check = [&](C cond, int value = 0) { checkSkillBoot(kj, timing, cond, value); };
        auto checkAll = [&](std::initializer_list<C> conds, int value) {
            for (auto cond : conds) check(cond, value);
        };
        auto& stat = kj->Stat();
        checkAll({C::HpRateOver, C::HpRateUnder, C::HpRateXXXtoYYY}, HpRate(*kj));
        checkAll({C::HpValueOver, C::HpValueUnder}, kj->CurHP());
        check(C::UnderStatusAilment, stat.StatusAilmentBits);
        checkAll({C::PlayerMemberNumOver, C::PlayerMemberNumUnder, C::PlayerMemberNumEqual}, f);
        checkAll({C::EnemyMemberNumOver, C::EnemyMemberNumUnder, C::EnemyMemberNumEqual}, e);
        checkAll({C::TurnPlayerMemberNumOver, C::TurnPlayerMemberNumUnder}, turn * 100 + f);
        checkAll({C::TurnEnemyMemberNumOver, C::TurnEnemyMemberNumUnder}, turn * 100 + e);
        check(f < e ? C::MemberNumEnemyMoreThanPlayer : e < f ? C::MemberNumPlayerMoreThanEnemy : C::MemberNumEnemyEqualPlayer);
        check(f < e   ? C::OnAndAfterTurnMemberNumEnemyMoreThanPlayer
              : e < f ? C::OnAndAfterTurnMemberNumPlayerMoreThanEnemy
                      : C::OnAndAfterTurnMemberNumEnemyEqualPlayer,
              turn);
        check(C::CompatibilityPlayerMemberOr, compatibility[own]);
        check(C::CompatibilityEnemyMemberOr, compatibility[other]);
        check(C::CompatibilityPlayerMemberAnd, compatibility[own]);
        check(C::CompatibilityEnemyMemberAnd, compatibility[other]);
        checkAll({C::AttackRangeEnemyMemberNumOverN, C::AttackRangeEnemyMemberNumUnderN},
                 types[other].LongAttackTypeNum * 100 + types[other].ShortAttackTypeNum);
        check(C::MostAttackTypePlayer, Idx(types[own].MostAttackType()));
        check(C::MostAttackTypeEnemy, Idx(types[other].MostAttackType()));
        if (stat.IsLeader) {
            check(C::CompatibilityPlayerMemberAndLeader, compatibility[own]);
            check(C::CompatibilityEnemyMemberAndLeader, compatibility[other]);
        } else {
            check(C::NotLeader);
        }
        if (auto leader = LeaderOfOther(*kj)) {
            check(C::EnemyLeaderCompatibility, Idx(P(*leader).m_CompatibilityType));
            check(C::SpecificCharEnemyLeader, KindOf(*leader));
        }
        if (auto leader = m_Field.GetTeamLeader(HalfOf(*kj))) {
            check(C::AllyLeaderCompatibility, Idx(P(*leader).m_CompatibilityType));
            check(C::SpecificCharAllyLeader, KindOf(*leader));
        }
        checkAll({C::MovabilityOver, C::MovabilityUnder}, stat.GetMovability());
        auto& summoned = m_Field.m_SummonedList;
        auto root = kj->GetRootKaijuModelBeforeMetamorphosis();
        auto isMine = [&](auto& s) { return !s->IsDead() && s->Stat().SummonedByKaijuModel == root; };
        auto isAlly = [&](auto& s) { return !s->IsDead() && HalfOf(*s) == HalfOf(*kj); };
        if (std::none_of(summoned.begin(), summoned.end(), isMine)) check(C::NoSummonedCharMine);
        if (std::none_of(summoned.begin(), summoned.end(), isAlly)) check(C::NoSummonedCharAlly);
        if (hasObstacle) check(C::ObstacleExist);
        checkSkillBoot_Others(kj, timing);
        checkSkillBoot_HPSPRecoveryCommon(kj, timing);
    }
}

namespace {

// Of whom an effect's condition speaks. By its first and last condition.
enum Whom { Ally, AllyOrSelf, Enemy };
enum Asks {
    Exists,   // once, when there is one
    Lacks,    // once, when there is none
    Count,    // with their number
    Present,  // once for the condition, with its own value
    ForEach   // once for each of them
};
struct OthersRule {
    C first, last;
    Whom whom;
    Asks asks;
    bool (*matches)(const KaijuModel& other, int value, C cond);
    int turnFactor = 0;  // the value also names a turn, above this
};
bool IsKind(const KaijuModel& u, int v, C) { return KindOf(u) == v; }
bool IsId(const KaijuModel& u, int v, C) { return IdOf(u) == v; }
bool IsSeries(const KaijuModel& u, int v, C) { return P(u).SeriesKind() == v; }
bool IsRace(const KaijuModel& u, int v, C) { return InRace(u, v); }
bool IsCompatible(const KaijuModel& u, int v, C) { return InCompatibility(u, v); }
bool IsType(const KaijuModel& u, int v, C) { return Idx(P(u).m_AttackType) == v; }
bool IsGeneration(const KaijuModel& u, int v, C) { return P(u).GenerationKind() == v; }
bool Collects(const KaijuModel& u, int, C) { return u.Stat().IsSkillEffectActive(Skill::Effect::CollectAtkTarget); }
// The condition names the compatibility.
bool IsRaceAndType(const KaijuModel& u, int v, C cond) {
    return InRace(u, v) && InCompatibility(u, Idx(cond) - Idx(C::SpecificRacePowerPlayerMemberMulti) + 1);
}

const OthersRule OthersRules[] = {
    {C::SpecificCharPlayerMember, C::SpecificCharPlayerMember, Ally, Exists, IsKind},
    {C::NoSpecificCharPlayerMember, C::NoSpecificCharPlayerMember, Ally, Lacks, IsKind},
    {C::SpecificCharEnemyMember, C::SpecificCharEnemyMember, Enemy, Exists, IsKind},
    {C::NoSpecificCharEnemyMember, C::NoSpecificCharEnemyMember, Enemy, Lacks, IsKind},
    {C::TurnPlayerSeries, C::TurnPlayerSeries, AllyOrSelf, Exists, IsSeries, 1000},
    {C::TurnEnemySeries, C::TurnEnemySeries, Enemy, Exists, IsSeries, 1000},
    {C::TurnPlayerSpecificChar, C::TurnPlayerSpecificChar, AllyOrSelf, Exists, IsKind, 1000000},
    {C::TurnEnemySpecificChar, C::TurnEnemySpecificChar, Enemy, Exists, IsKind, 1000000},
    {C::SpecificRaceEnemyMemberNumOver1, C::SpecificRaceEnemyMemberNumOver5, Enemy, Count, IsRace},
    {C::SpecificRacePlayerMemberNumOver1, C::SpecificRacePlayerMemberNumOver5, AllyOrSelf, Count, IsRace},
    {C::AttributeEnemyMemberNumOver1, C::AttributeEnemyMemberNumOver5, Enemy, Count, IsCompatible},
    {C::SpecificCharPlayerMemberNumEqual1, C::SpecificCharPlayerMemberNumEqual5, AllyOrSelf, Count, IsKind},
    {C::AllyCollectAtkTarget, C::AllyCollectAtkTarget, AllyOrSelf, Present, Collects},
    {C::EnemyCollectAtkTarget, C::EnemyCollectAtkTarget, Enemy, Present, Collects},
    {C::SpecificCharPlayerMemberMulti, C::SpecificCharPlayerMemberMulti, Ally, ForEach, IsKind},
    {C::SpecificCharEnemyMemberMulti, C::SpecificCharEnemyMemberMulti, Enemy, ForEach, IsKind},
    {C::SpecificIdPlayerMemberMulti, C::SpecificIdPlayerMemberMulti, Ally, ForEach, IsId},
    {C::SpecificIdEnemyMemberMulti, C::SpecificIdEnemyMemberMulti, Enemy, ForEach, IsId},
    {C::AttackTypePlayerMemberMulti, C::AttackTypePlayerMemberMulti, Ally, ForEach, IsType},
    {C::AttackTypeEnemyMemberMulti, C::AttackTypeEnemyMemberMulti, Enemy, ForEach, IsType},
    {C::SpecificRacePowerPlayerMemberMulti, C::SpecificRaceNothingPlayerMemberMulti, Ally, ForEach, IsRaceAndType},
    {C::GenerationPlayerMemberMultiLeader, C::GenerationPlayerMemberMultiLeader, Ally, ForEach, IsGeneration},
};

struct OwedCheck {
    C cond;
    int value;
    size_t times = 1;
};

}  // namespace

// Conditions on other units, as the unit's own skills ask for them.
void BattleSkills::checkSkillBoot_Others(const KaijuRef& kj, Timing timing) {
    std::vector<OwedCheck> once, counts, each;
    auto find = [](std::vector<OwedCheck>& list, C cond, std::optional<int> value) {
        return std::find_if(list.begin(), list.end(), [&](auto& c) { return c.cond == cond && (!value || c.value == *value); });
    };
    for (auto& [id, effects] : kj->Stat().GetAllSkillEffect())
        for (auto& effect : effects) {
            auto cond = effect->m_Condition;
            auto rule =
                std::find_if(std::begin(OthersRules), std::end(OthersRules), [&](auto& r) { return cond >= r.first && cond <= r.last; });
            if (rule == std::end(OthersRules) || (cond == C::GenerationPlayerMemberMultiLeader && !kj->Stat().IsLeader)) continue;
            int value = effect->m_ConditionValue, wanted = rule->turnFactor ? value % rule->turnFactor : value;
            if (rule->turnFactor && value / rule->turnFactor != m_Field.m_GridTurnCount) continue;
            auto isMeant = [&](auto& other) {
                bool isAlly = HalfOf(*other) == HalfOf(*kj);
                return !other->IsDead() && isAlly == (rule->whom != Enemy) && !(rule->whom == Ally && other == kj) &&
                       rule->matches(*other, wanted, cond);
            };
            auto number = static_cast<size_t>(std::count_if(m_Field.m_KaijuList.begin(), m_Field.m_KaijuList.end(), isMeant));
            if (rule->asks == Count) {
                if (auto it = find(counts, cond, {}); it != counts.end()) it->value = static_cast<int>(number);
                else counts.push_back({cond, static_cast<int>(number)});
            } else if (rule->asks == Present) {
                if (number > 0 && find(counts, cond, {}) == counts.end()) counts.push_back({cond, value});
            } else if (rule->asks == ForEach) {
                if (number > 0 && effect->m_Timing == timing && find(each, cond, value) == each.end())
                    each.push_back({cond, value, number});
            } else if ((number > 0) == (rule->asks == Exists) && find(once, cond, value) == once.end()) {
                once.push_back({cond, value});
            }
        }
    for (auto* list : {&once, &counts, &each})
        for (auto& check : *list)
            for (size_t i = 0; i < check.times; ++i) checkSkillBoot(kj, timing, check.cond, check.value);
}

// Once for each time that skills have given HP or SP since the last check. They keep for a unit that doesn't ask yet.
void BattleSkills::checkSkillBoot_HPSPRecoveryCommon(const KaijuRef& kj, Timing timing) {
    auto& stat = kj->Stat();
    auto asks = [&](C cond) {
        for (auto& [id, effects] : stat.GetAllSkillEffect())
            for (auto& effect : effects)
                if (effect->m_Timing == timing && effect->m_Condition == cond) return true;
        return false;
    };
    if (stat.RecoveredHPCount > 0 && asks(C::HpRecovery))
        for (; stat.RecoveredHPCount > 0; --stat.RecoveredHPCount) checkSkillBoot(kj, timing, C::HpRecovery);
    if (stat.AddedSpPointCount < 1) return;
    if (asks(C::SpPointUp))
        for (; stat.AddedSpPointCount > 0; --stat.AddedSpPointCount) checkSkillBoot(kj, timing, C::SpPointUp);
    CheckReserveSpAttackUI(kj, false);
}
// A special attack that has just become usable is chosen next.
void BattleSkills::CheckReserveSpAttackUI(const KaijuRef& kj, bool enableBefore) {
    auto& reserve = m_Field.m_SpAttackSelectReserve;
    if (kj->PlayerSide() == PlayerSide::Player && !enableBefore && kj->Stat().IsEnableSpAttack() &&
        std::find(reserve.begin(), reserve.end(), kj) == reserve.end())
        reserve.push_back(kj);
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
        check(isAlly ? C::AllyDeathSpecificId : C::EnemyDeathSpecificId, IdOf(*dead));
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
