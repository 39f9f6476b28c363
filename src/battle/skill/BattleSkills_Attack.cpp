// Around an attack: which conditions are checked of whom, with which value. The tables below are the order of the checks.
#include "battle/rules/Cells.h"
#include "battle/skill/BattleSkills.h"
#include "masterdata/DBCharaParam.h"

using C = Skill::Condition;
using T = Skill::Timing;
using engine::NextFrame;
using Result = AttackResult;

struct BattleSkills::Attack {
    KaijuRef atk, def;
    T timing = T::AttackAfter;
    Result result;
    KaijuRef nearTo;  // to whom distances are measured
    bool isHit = true;
};

namespace {

using Unit = const KaijuModel&;
using KaijuRef = engine::Ref<KaijuModel>;

PlayerSide HalfOf(Unit u) { return u.GetPlayerSideForUI(); }
const DB::DBCharaParam& P(Unit u) { return *u.Stat().Param; }
int Kind(Unit u) { return static_cast<int>(P(u).m_CharaKind); }
int RaceOf(Unit u) { return Idx(P(u).m_Race); }
int Compat(Unit u) { return Idx(P(u).m_CompatibilityType); }
int AttackTypeOf(Unit u) { return Idx(P(u).m_AttackType); }
int NormalAttr(Unit u) { return Idx(P(u).m_NormalAttackAttribute); }
int SpAttr(Unit u) { return Idx(P(u).m_SpAttackAttribute); }
int Weak(Unit u) { return u.Stat().Spec() ? Idx(u.Stat().Spec()->WeakAttributeWithSkill()) : 0; }
int Generation(Unit u) { return P(u).GenerationKind(); }
int Ailments(Unit u) { return u.Stat().StatusAilmentBits; }
int Movability(Unit u) { return u.Stat().GetMovability(); }
int SpRate(Unit u) { return u.MaxSP() < 1 ? 0 : static_cast<int>(u.Stat().BeforeAttackSpPoint * 100) / u.MaxSP(); }

// Whose skills are asked. The lower three are several: all of the attacker's or defender's half.
enum Who { Atk, Def, Field, AtkAlly, DefHalf, DefAlly };
enum Of { Nobody, A, D, Distance };  // of whom the value is; Distance: from the asked unit
enum Hit { Always, IfHit };          // IfHit: what needs a hit doesn't boot after a miss
enum When {
    AnyTime,
    IfShort,
    IfLong,
    SameKind,
    Collects,     // the defender draws attacks
    EnemyLeader,  // the defender leads the other half
    AskedLeads,
    AttackerLeads,
    DefenderLeads,
    ByPlayer,
    ByCpu,
    Avoided,
    Guarded,
    Countered
};

bool Holds(When when, Unit atk, Unit def, const KaijuRef& asked, const Result& result) {
    switch (when) {
        case AnyTime: return true;
        case IfShort: return P(atk).m_AttackType == AttackType::Short;
        case IfLong: return P(atk).m_AttackType != AttackType::Short;
        case SameKind: return P(atk).m_CharaKind == P(def).m_CharaKind;
        case Collects: return def.Stat().IsSkillEffectActive(Skill::Effect::CollectAtkTarget);
        case EnemyLeader: return def.Stat().IsLeader && HalfOf(def) != HalfOf(atk);
        case AskedLeads: return asked && asked->Stat().IsLeader;
        case AttackerLeads: return atk.Stat().IsLeader;
        case DefenderLeads: return def.Stat().IsLeader;
        case ByPlayer: return HalfOf(atk) == PlayerSide::Player;
        case ByCpu: return HalfOf(atk) != PlayerSide::Player;
        case Avoided: return result.m_Type == Result::Type::AVOID;
        case Guarded: return result.m_Type == Result::Type::DEFENSE;
        case Countered: return result.IsCounter();
    }
    return false;
}

}  // namespace

struct BattleSkills::AttackCheck {
    Who who;
    C cond;
    Of of = Nobody;
    int (*value)(Unit) = nullptr;
    Hit hit = Always;
    When when = AnyTime;
};

// ---- Asking ------------------------------------------------------------------------------------------

void BattleSkills::RunFor(const Attack& a, const KaijuRef& unit, std::span<const AttackCheck> checks) {
    bool isAtkAlly = HalfOf(*unit) == HalfOf(*a.atk) && unit != a.atk, isDefHalf = HalfOf(*unit) == HalfOf(*a.def);
    for (auto& check : checks) {
        if (check.who == AtkAlly ? !isAtkAlly : check.who == DefHalf ? !isDefHalf : !isDefHalf || unit == a.def) continue;
        if (!Holds(check.when, *a.atk, *a.def, unit, a.result)) continue;
        int value = check.of == A          ? check.value(*a.atk)
                    : check.of == D        ? check.value(*a.def)
                    : check.of == Distance ? GetGridLength(unit->FixedGridPoint, a.nearTo->FixedGridPoint)
                                           : 0;
        checkSkillBoot(unit, a.timing, check.cond, value, check.hit == Always || a.isHit);
    }
}
void BattleSkills::RunForAll(const Attack& a, std::span<const AttackCheck> checks) {
    for (auto& kj : KaijuList(m_Field.m_KaijuList)) RunFor(a, kj, checks);
}
void BattleSkills::Run(const Attack& a, std::span<const AttackCheck> checks) {
    for (auto& check : checks) {
        auto& asked = check.who == Atk ? a.atk : a.def;
        if (!Holds(check.when, *a.atk, *a.def, asked, a.result)) continue;
        int value = check.of == A ? check.value(*a.atk) : check.of == D ? check.value(*a.def) : 0;
        if (check.who == Field) checkSkillBoot_Field(a.timing, check.cond, value);
        else checkSkillBoot(asked, a.timing, check.cond, value, check.hit == Always || a.isHit);
    }
}

// ---- Before ------------------------------------------------------------------------------------------

void BattleSkills::CheckSkillBoot_BeforeAttack1(const KaijuRef& atk, const KaijuRef& def, bool isSp, bool isGsp) {
    static constexpr AttackCheck NormalField[] = {
        {Field, C::UserNormalSpAtk, Nobody, nullptr, Always, ByPlayer},
        {Field, C::CpuNormalSpAtk, Nobody, nullptr, Always, ByCpu},
        {Field, C::NormalAtk},
        {Field, C::NormalSpAtk},
        {Field, C::StatusAilmentNormalAtk, D, Ailments},
        {Field, C::StatusAilmentNormalSpAtk, D, Ailments},
        {Atk, C::Always},
        {Def, C::Always},
        {Atk, C::SpRateOverNormalAtk, D, SpRate},
        {Atk, C::SpRateOverNormalSpAtk, D, SpRate},
    };
    static constexpr AttackCheck Normal[] = {
        {Atk, C::NormalAtk},
        {Atk, C::NormalSpAtk},
        {Def, C::AbsorbNormalAtk},
        {Def, C::AbsorbNormalSpAtk},
        {Atk, C::ShortRangeAtk, Nobody, nullptr, Always, IfShort},
        {Atk, C::LongRangeAtk, Nobody, nullptr, Always, IfLong},
        {Def, C::AbsorbShortRangeAtk, Nobody, nullptr, Always, IfShort},
        {Def, C::AbsorbLongRangeAtk, Nobody, nullptr, Always, IfLong},
        {Atk, C::CompatibilityNormalAtk, D, Compat},
        {Atk, C::CompatibilityNormalSpAtk, D, Compat},
        {Def, C::AbsorbCompatibilityNormalAtk, A, Compat},
        {Def, C::AbsorbCompatibilityNormalSpAtk, A, Compat},
        {Def, C::AbsorbAttributeNormalAtk, A, NormalAttr},
        {Def, C::AbsorbAttributeNormalSpAtk, A, NormalAttr},
        {Atk, C::AttackTypeNormalAtk, D, AttackTypeOf},
        {Def, C::AbsorbAttackTypeNormalAtk, A, AttackTypeOf},
        {Atk, C::WeakAttributeNormalAtk, D, Weak},
        {Atk, C::WeakAttributeNormalSpAtk, D, Weak},
        {Atk, C::StatusAilmentNormalAtk, D, Ailments},
        {Atk, C::StatusAilmentNormalSpAtk, D, Ailments},
        {Def, C::AbsorbStatusAilmentNormalAtk, A, Ailments},
        {Def, C::AbsorbStatusAilmentNormalSpAtk, A, Ailments},
        {Atk, C::SpecificCharAtk, D, Kind},
        {Atk, C::SpecificCharNormalSpAtk, D, Kind},
        {Atk, C::SpecificRaceAtk, D, RaceOf},
        {Atk, C::SpecificRaceNormalSpAtk, D, RaceOf},
        {Def, C::AbsorbSpecificCharAtk, A, Kind},
        {Def, C::AbsorbSpecificCharNormalSpAtk, A, Kind},
        {Def, C::AbsorbSpecificRaceAtk, A, RaceOf},
        {Def, C::AbsorbSpecificRaceNormalSpAtk, A, RaceOf},
        {Def, C::AbsorbMovabilityOverNormalAtk, A, Movability},
        {Def, C::AbsorbMovabilityOverNormalSpAtk, A, Movability},
        {Atk, C::SameSpecificCharAtk, Nobody, nullptr, Always, SameKind},
        {Atk, C::SameSpecificCharNormalSpAtk, Nobody, nullptr, Always, SameKind},
        {Atk, C::CollectAtkTargetNormalAtk, Nobody, nullptr, Always, Collects},
        {Atk, C::CollectAtkTargetNormalSpAtk, Nobody, nullptr, Always, Collects},
        {Atk, C::NormalAtkToEnemyLeader, Nobody, nullptr, Always, EnemyLeader},
        {Atk, C::NormalSpAtkToEnemyLeader, Nobody, nullptr, Always, EnemyLeader},
        {Atk, C::MovabilityUnderNormalAtk, D, Movability},
        {Atk, C::MovabilityUnderNormalSpAtk, D, Movability},
    };
    static constexpr AttackCheck Special[] = {
        {Field, C::UserNormalSpAtk, Nobody, nullptr, Always, ByPlayer},
        {Field, C::CpuNormalSpAtk, Nobody, nullptr, Always, ByCpu},
        {Field, C::SpAtk},
        {Field, C::NormalSpAtk},
        {Field, C::StatusAilmentSpAtk, D, Ailments},
        {Field, C::StatusAilmentNormalSpAtk, D, Ailments},
        {Atk, C::Always},
        {Def, C::Always},
        {Atk, C::SpRateOverSpAtk, D, SpRate},
        {Atk, C::SpRateOverNormalSpAtk, D, SpRate},
        {Atk, C::SpAtk},
        {Atk, C::NormalSpAtk},
        {Atk, C::CompatibilitySpAtk, D, Compat},
        {Atk, C::CompatibilityNormalSpAtk, D, Compat},
        {Atk, C::WeakAttributeSpAtk, D, Weak},
        {Atk, C::WeakAttributeNormalSpAtk, D, Weak},
        {Atk, C::StatusAilmentSpAtk, D, Ailments},
        {Atk, C::StatusAilmentNormalSpAtk, D, Ailments},
        {Atk, C::SpecificCharSpAtk, D, Kind},
        {Atk, C::SpecificCharNormalSpAtk, D, Kind},
        {Atk, C::SpecificRaceSpAtk, D, RaceOf},
        {Atk, C::SpecificRaceNormalSpAtk, D, RaceOf},
        {Atk, C::SameSpecificCharSpAtk, Nobody, nullptr, Always, SameKind},
        {Atk, C::SameSpecificCharNormalSpAtk, Nobody, nullptr, Always, SameKind},
        {Atk, C::CollectAtkTargetSpAtk, Nobody, nullptr, Always, Collects},
        {Atk, C::CollectAtkTargetNormalSpAtk, Nobody, nullptr, Always, Collects},
        {Atk, C::SpAtkToEnemyLeader, Nobody, nullptr, Always, EnemyLeader},
        {Atk, C::NormalSpAtkToEnemyLeader, Nobody, nullptr, Always, EnemyLeader},
        {Atk, C::MovabilityUnderSpAtk, D, Movability},
        {Atk, C::MovabilityUnderNormalSpAtk, D, Movability},
        {Def, C::AbsorbDirectSpAtk},
        {Def, C::AbsorbAttributeDirectSpAtk, A, SpAttr},
        {Def, C::AbsorbSpecificCharDirectSpAtk, A, Kind},
        {Def, C::AbsorbSpecificRaceDirectSpAtk, A, RaceOf},
        {Def, C::AbsorbCompatibilityDirectSpAtk, A, Compat},
    };
    static constexpr AttackCheck SpecialAllies[] = {
        {AtkAlly, C::AllySpAtk},
        {AtkAlly, C::AllySpAtkLeader, Nobody, nullptr, Always, AskedLeads},
        {AtkAlly, C::AllyNormalSpAtkLeader, Nobody, nullptr, Always, AskedLeads},
        {AtkAlly, C::AllyLeaderSpAtk, Nobody, nullptr, Always, AttackerLeads},
        {AtkAlly, C::AllyLeaderNormalSpAtk, Nobody, nullptr, Always, AttackerLeads},
        {AtkAlly, C::AllySpecificCharAtk, D, Kind},
        {AtkAlly, C::AllySpecificRaceAtk, D, RaceOf},
        {AtkAlly, C::AllyAttributeSpAtk, A, SpAttr},
        {AtkAlly, C::AllySpecificCharSpAtk, A, Kind},
        {AtkAlly, C::AllySpecificCharNormalSpAtk, A, Kind},
        {DefHalf, C::EnemyAttributeSpAtk, A, SpAttr},
    };

    m_SkillBootChrList.clear();
    SetRangeDamagedStatus(isSp ? m_SkillAttackRangeDamageCharList : KaijuList());
    UpdateStatusAilmentBitsAll();
    Attack a{.atk = atk, .def = def, .timing = T::AttackBefore, .nearTo = def};
    if (isGsp) {
        checkSkillBoot_Field(T::AttackBefore, C::GeldaSpAtk);
        checkSkillBoot(atk, T::AttackBefore, C::GeldaSpAtk);
        checkSkillBoot(atk, T::AttackBefore, C::SpecificCharGeldaSpAtk, Kind(*def));
        for (auto& kj : KaijuList(m_Field.m_KaijuList))
            if (kj != atk && HalfOf(*kj) == HalfOf(*atk)) checkSkillBoot(kj, T::AttackBefore, C::GeldaSpAtk);
        checkSkillBoot(def, T::AttackBefore, C::AbsorbSpecificCharDirectGeldaSpAtkWithHitCheck, Kind(*atk));
        checkSkillBoot(def, T::AttackBefore, C::AbsorbSpecificCharDirectGeldaSpAtkWithoutHitCheck, Kind(*atk));
        checkSkillBoot(atk, T::AttackBefore, C::Always);
        checkSkillBoot(def, T::AttackBefore, C::Always);
        checkSkillBoot(def, T::AttackBefore, C::AbsorbGeldaSpAtk);
    } else if (isSp) {
        Run(a, Special);
        RunForAll(a, SpecialAllies);
        // Each one that it hits takes it in turn.
        auto target = m_SkillAttackTargetChar;
        auto others = std::exchange(m_SkillAttackRangeDamageCharList, {});
        KaijuList hit{def};
        hit.insert(hit.end(), others.begin(), others.end());
        for (auto& kj : hit) {
            m_SkillAttackTargetChar = kj;
            a.def = kj;
            CheckAbsorbed(a);
        }
        m_SkillAttackTargetChar = target;
        m_SkillAttackRangeDamageCharList = others;
    } else {
        Run(a, NormalField);
        Run(a, Normal);
        CheckNormalAllies(a);
    }
}

// Of whom a special attack hits, and of his half.
void BattleSkills::CheckAbsorbed(const Attack& a) {
    static constexpr AttackCheck Victim[] = {
        {Def, C::AbsorbSpAtk},
        {Def, C::AbsorbNormalSpAtk},
        {Def, C::AbsorbCompatibilitySpAtk, A, Compat},
        {Def, C::AbsorbCompatibilityNormalSpAtk, A, Compat},
        {Def, C::AbsorbAttributeSpAtk, A, SpAttr},
        {Def, C::AbsorbAttributeNormalSpAtk, A, SpAttr},
        {Def, C::AbsorbStatusAilmentSpAtk, A, Ailments},
        {Def, C::AbsorbStatusAilmentNormalSpAtk, A, Ailments},
        {Def, C::AbsorbSpecificCharSpAtk, A, Kind},
        {Def, C::AbsorbSpecificCharNormalSpAtk, A, Kind},
        {Def, C::AbsorbSpecificRaceSpAtk, A, RaceOf},
        {Def, C::AbsorbSpecificRaceNormalSpAtk, A, RaceOf},
        {Def, C::AbsorbMovabilityOverSpAtk, A, Movability},
        {Def, C::AbsorbMovabilityOverNormalSpAtk, A, Movability},
    };
    static constexpr AttackCheck Allies[] = {
        {DefAlly, C::AllyAbsorbSpAtk},
        {DefAlly, C::AllyAbsorbStatusAilmentNormalSpAtk, A, Ailments},
        {DefAlly, C::AllyAbsorbSpecificCharSpAtk, A, Kind},
        {DefAlly, C::AllyAbsorbSpecificRaceSpAtk, A, RaceOf},
        {DefAlly, C::AllySpecificCharAbsorbSpAtk, D, Kind},
        {DefAlly, C::AllySpecificCharAbsorbNormalSpAtk, D, Kind},
        {DefAlly, C::AllyGenerationAbsorbSpAtk, D, Generation},
        {DefAlly, C::AllyGenerationAbsorbNormalSpAtk, D, Generation},
        {DefAlly, C::AdjoinAllyAbsorbSpAtkN, Distance},
        {DefAlly, C::AdjoinAllyAbsorbNormalSpAtkN, Distance},
        {DefAlly, C::AllyLeaderAbsorbSpAtk, Nobody, nullptr, Always, DefenderLeads},
        {DefAlly, C::AllyLeaderAbsorbNormalSpAtk, Nobody, nullptr, Always, DefenderLeads},
        {DefAlly, C::AllyCounter, Nobody, nullptr, Always, Countered},
        {DefAlly, C::AllyGuard, Nobody, nullptr, Always, Guarded},
        {DefAlly, C::AllyEvasion, Nobody, nullptr, Always, Avoided},
    };
    Run(a, Victim);
    RunForAll(a, Allies);
}

// Of all units around a normal attack. True where the unit belongs to the defender's half.
bool BattleSkills::CheckNormalAlly(const Attack& a, const KaijuRef& unit) {
    static constexpr AttackCheck Allies[] = {
        {AtkAlly, C::AllyNormalAtk},
        {AtkAlly, C::AllyShortRangeAtk, Nobody, nullptr, Always, IfShort},
        {AtkAlly, C::AllyLongRangeAtk, Nobody, nullptr, Always, IfLong},
        {AtkAlly, C::AllyNormalAtkLeader, Nobody, nullptr, Always, AskedLeads},
        {AtkAlly, C::AllyNormalSpAtkLeader, Nobody, nullptr, Always, AskedLeads},
        {AtkAlly, C::AllyLeaderNormalAtk, Nobody, nullptr, Always, AttackerLeads},
        {AtkAlly, C::AllyLeaderNormalSpAtk, Nobody, nullptr, Always, AttackerLeads},
        {AtkAlly, C::AllySpecificCharAtk, D, Kind},
        {AtkAlly, C::AllySpecificRaceAtk, D, RaceOf},
        {AtkAlly, C::AllyAttributeNormalAtk, A, NormalAttr},
        {AtkAlly, C::AllySpecificCharNormalAtk, A, Kind},
        {AtkAlly, C::AllySpecificCharNormalSpAtk, A, Kind},
        {DefHalf, C::EnemyAttributeNormalAtk, A, NormalAttr},
        {DefAlly, C::AllyAbsorbNormalAtk},
        {DefAlly, C::AllyAbsorbShortRangeAtk, Nobody, nullptr, Always, IfShort},
        {DefAlly, C::AllyAbsorbLongRangeAtk, Nobody, nullptr, Always, IfLong},
        {DefAlly, C::AllyAbsorbStatusAilmentNormalSpAtk, A, Ailments},
        {DefAlly, C::AllyAbsorbSpecificCharAtk, A, Kind},
        {DefAlly, C::AllyAbsorbSpecificRaceAtk, A, RaceOf},
        {DefAlly, C::AllySpecificCharAbsorbNormalAtk, D, Kind},
        {DefAlly, C::AllySpecificCharAbsorbNormalSpAtk, D, Kind},
        {DefAlly, C::AllyGenerationAbsorbNormalAtk, D, Generation},
        {DefAlly, C::AllyGenerationAbsorbNormalSpAtk, D, Generation},
        {DefAlly, C::AdjoinAllyAbsorbNormalAtkN, Distance},
        {DefAlly, C::AdjoinAllyAbsorbNormalSpAtkN, Distance},
        {DefAlly, C::AllyLeaderAbsorbNormalAtk, Nobody, nullptr, Always, DefenderLeads},
        {DefAlly, C::AllyLeaderAbsorbNormalSpAtk, Nobody, nullptr, Always, DefenderLeads},
        {DefAlly, C::AllyEvasion, Nobody, nullptr, Always, Avoided},
        {DefAlly, C::AllyGuard, Nobody, nullptr, Always, Guarded},
    };
    RunFor(a, unit, Allies);
    return HalfOf(*unit) == HalfOf(*a.def);
}
void BattleSkills::CheckNormalAllies(const Attack& a) {
    for (auto& kj : KaijuList(m_Field.m_KaijuList)) CheckNormalAlly(a, kj);
}

void BattleSkills::checkSkillBoot_BeforeAttack2_Common(const Result& result, const KaijuRef& atk, const KaijuRef& def) {
    checkSkillBoot(atk, T::AttackBefore, C::EnemyWeakAttribute, Weak(*def));
    if (result.m_Type != Result::Type::DAMAGE)
        checkSkillBoot(def, T::AttackBefore, result.m_Type == Result::Type::DEFENSE ? C::Guard : C::Evasion);
    checkSkillBoot_SurrogateCommon(T::AttackBefore, def);
}
void BattleSkills::checkSkillBoot_SurrogateCommon(Timing timing, const KaijuRef& enemy) {
    auto units = m_Field.m_KaijuList;
    for (auto& surrogate : units) {
        if (!surrogate->Stat().IsSkillEffectActive(Skill::Effect::Surrogate)) continue;
        checkSkillBoot(surrogate, timing, C::SelfSurrogate);
        if (enemy && HalfOf(*enemy) == HalfOf(*surrogate))
            checkSkillBoot(surrogate, timing, C::SelfSurrogateAllyCompatibility, Compat(*enemy));
        for (auto& kj : units)
            if (kj != surrogate) checkSkillBoot(kj, timing, HalfOf(*kj) == HalfOf(*surrogate) ? C::AllySurrogate : C::EnemySurrogate);
    }
}

// ---- Those hit besides ---------------------------------------------------------------------------------

void BattleSkills::checkSkillBoot_RangeDamagedCommon(const Result& result, const KaijuRef& enemy) {
    if (!m_IsRangeDamageBootCheckBegin) Log::Error("Invalid boot skill check!");
    if (result.m_Type != Result::Type::DAMAGE)
        checkSkillBoot(enemy, T::AttackAfter, result.m_Type == Result::Type::AVOID ? C::Evasion : C::Guard);
}
void BattleSkills::checkSkillBoot_AfterSpAttackCommon(const Result& result, const KaijuRef& player, const KaijuRef& enemy) {
    static constexpr AttackCheck Attacker[] = {
        {Atk, C::HitSpAtk, Nobody, nullptr, IfHit},
        {Atk, C::HitNormalSpAtk, Nobody, nullptr, IfHit},
        {Atk, C::CompatibilitySpAtk, D, Compat, IfHit},
        {Atk, C::CompatibilityNormalSpAtk, D, Compat, IfHit},
        {Atk, C::WeakAttributeSpAtk, D, Weak, IfHit},
        {Atk, C::WeakAttributeNormalSpAtk, D, Weak, IfHit},
        {Atk, C::StatusAilmentSpAtk, D, Ailments, IfHit},
        {Atk, C::StatusAilmentNormalSpAtk, D, Ailments, IfHit},
        {Atk, C::SpecificCharSpAtk, D, Kind, IfHit},
        {Atk, C::SpecificCharNormalSpAtk, D, Kind, IfHit},
        {Atk, C::SpecificRaceSpAtk, D, RaceOf, IfHit},
        {Atk, C::SpecificRaceNormalSpAtk, D, RaceOf, IfHit},
        {Atk, C::SameSpecificCharSpAtk, Nobody, nullptr, IfHit, SameKind},
        {Atk, C::SameSpecificCharNormalSpAtk, Nobody, nullptr, IfHit, SameKind},
        {Atk, C::CollectAtkTargetSpAtk, Nobody, nullptr, IfHit, Collects},
        {Atk, C::CollectAtkTargetNormalSpAtk, Nobody, nullptr, IfHit, Collects},
        {Atk, C::SpAtkToEnemyLeader, Nobody, nullptr, IfHit, EnemyLeader},
        {Atk, C::NormalSpAtkToEnemyLeader, Nobody, nullptr, IfHit, EnemyLeader},
        {Atk, C::MovabilityUnderSpAtk, D, Movability},
        {Atk, C::MovabilityUnderNormalSpAtk, D, Movability},
    };
    auto target = std::exchange(m_SkillAttackTargetChar, enemy);
    auto others = std::exchange(m_SkillAttackRangeDamageCharList, {});
    Attack a{.atk = player, .def = enemy, .result = result, .nearTo = enemy, .isHit = result.m_Type != Result::Type::AVOID};
    m_SkillTargetFilter = SKILL_TARGET_FILTER::ONLY_ATTACK_TARGET;
    Run(a, Attacker);
    m_SkillTargetFilter = SKILL_TARGET_FILTER::NORMAL;
    CheckAbsorbed(a);
    m_SkillAttackTargetChar = target;
    m_SkillAttackRangeDamageCharList = others;
}

// ---- After: over several frames, so that no frame does too much ------------------------------------------

engine::Routine BattleSkills::WaitForReturns() {
    while (!m_Field.m_ReturnList.empty()) co_await NextFrame();
}

engine::Routine BattleSkills::Seq_CheckSkillBoot_AfterNormalAttack(Result result, Result counterResult, KaijuRef player, KaijuRef enemy) {
    static constexpr AttackCheck First[] = {
        {Atk, C::NormalAtk, Nobody, nullptr, IfHit},
        {Atk, C::NormalSpAtk, Nobody, nullptr, IfHit},
        {Atk, C::NormalAtkWithoutHitCheck},
        {Atk, C::NormalSpAtkWithoutHitCheck},
        {Def, C::AbsorbNormalAtk},
        {Def, C::AbsorbNormalSpAtk},
        {Atk, C::ShortRangeAtk, Nobody, nullptr, Always, IfShort},
        {Atk, C::LongRangeAtk, Nobody, nullptr, Always, IfLong},
        {Def, C::AbsorbShortRangeAtk, Nobody, nullptr, Always, IfShort},
        {Def, C::AbsorbLongRangeAtk, Nobody, nullptr, Always, IfLong},
        {Atk, C::HitNormalAtk, Nobody, nullptr, IfHit},
        {Atk, C::HitNormalSpAtk, Nobody, nullptr, IfHit},
    };
    static constexpr AttackCheck Second[] = {
        {Atk, C::CompatibilityNormalAtk, D, Compat, IfHit},       {Atk, C::CompatibilityNormalSpAtk, D, Compat, IfHit},
        {Def, C::AbsorbCompatibilityNormalAtk, A, Compat, IfHit}, {Def, C::AbsorbCompatibilityNormalSpAtk, A, Compat, IfHit},
        {Def, C::AbsorbAttributeNormalAtk, A, NormalAttr},        {Def, C::AbsorbAttributeNormalSpAtk, A, NormalAttr},
        {Atk, C::AttackTypeNormalAtk, D, AttackTypeOf, IfHit},    {Def, C::AbsorbAttackTypeNormalAtk, A, AttackTypeOf, IfHit},
    };
    static constexpr AttackCheck Third[] = {
        {Atk, C::WeakAttributeNormalAtk, D, Weak, IfHit},
        {Atk, C::WeakAttributeNormalSpAtk, D, Weak, IfHit},
        {Atk, C::StatusAilmentNormalAtk, D, Ailments, IfHit},
        {Atk, C::StatusAilmentNormalSpAtk, D, Ailments, IfHit},
        {Def, C::AbsorbStatusAilmentNormalAtk, A, Ailments, IfHit},
        {Def, C::AbsorbStatusAilmentNormalSpAtk, A, Ailments, IfHit},
        {Atk, C::SpecificCharAtk, D, Kind, IfHit},
        {Atk, C::SpecificCharNormalSpAtk, D, Kind, IfHit},
        {Atk, C::SpecificRaceAtk, D, RaceOf, IfHit},
        {Atk, C::SpecificRaceNormalSpAtk, D, RaceOf, IfHit},
        {Def, C::AbsorbSpecificCharAtk, A, Kind, IfHit},
        {Def, C::AbsorbSpecificCharNormalSpAtk, A, Kind, IfHit},
        {Def, C::AbsorbSpecificRaceAtk, A, RaceOf, IfHit},
        {Def, C::AbsorbSpecificRaceNormalSpAtk, A, RaceOf, IfHit},
        {Def, C::AbsorbMovabilityOverNormalAtk, A, Movability, IfHit},
        {Def, C::AbsorbMovabilityOverNormalSpAtk, A, Movability, IfHit},
        {Atk, C::SameSpecificCharAtk, Nobody, nullptr, IfHit, SameKind},
        {Atk, C::SameSpecificCharNormalSpAtk, Nobody, nullptr, IfHit, SameKind},
        {Atk, C::CollectAtkTargetNormalAtk, Nobody, nullptr, Always, Collects},
        {Atk, C::CollectAtkTargetNormalSpAtk, Nobody, nullptr, Always, Collects},
        {Atk, C::NormalAtkToEnemyLeader, Nobody, nullptr, Always, EnemyLeader},
        {Atk, C::NormalSpAtkToEnemyLeader, Nobody, nullptr, Always, EnemyLeader},
        {Atk, C::MovabilityUnderNormalAtk, D, Movability},
        {Atk, C::MovabilityUnderNormalSpAtk, D, Movability},
    };
    m_SkillBootChrList.clear();
    co_await WaitForReturns();
    Attack a{.atk = player, .def = enemy, .result = result, .nearTo = enemy, .isHit = result.m_Type != Result::Type::AVOID};
    Run(a, First);
    co_await NextFrame();
    Run(a, Second);
    co_await NextFrame();
    Run(a, Third);
    co_await NextFrame();
    co_await seq_checkSkillBoot_AfterAttack_Common(result, player, enemy, false, false);
    co_await NextFrame();
    for (auto& kj : KaijuList(m_Field.m_KaijuList))
        if (CheckNormalAlly(a, kj)) co_await NextFrame();
    if (result.IsCounter()) {
        bool isHit = counterResult.m_Type != Result::Type::AVOID;
        checkSkillBoot(enemy, T::AttackAfter, C::Counter, 0, isHit);
        checkSkillBoot(player, T::AttackAfter, C::EnemyCounter, 0, isHit);
        for (auto& kj : KaijuList(m_Field.m_KaijuList)) {
            if (kj != enemy && HalfOf(*kj) == HalfOf(*enemy)) checkSkillBoot(kj, T::AttackAfter, C::AllyCounter, 0, isHit);
            if (kj != player && HalfOf(*kj) == HalfOf(*player)) checkSkillBoot(kj, T::AttackAfter, C::AllyEnemyCounter, 0, isHit);
        }
        co_await NextFrame();
    }
    checkSkillRemove_AfterAttack_Common(false);
    checkSkillBoot_FinishAction(player);
}

void BattleSkills::BeginRangeChecks() {
    if (m_IsRangeDamageBootCheckBegin) return;
    Log::Error("Invalid boot skill check!");
    m_SkillBootChrList.clear();
}
engine::Routine BattleSkills::Seq_CheckSkillBoot_AfterSpAttack(Result result, KaijuRef player, KaijuRef enemy) {
    static constexpr AttackCheck First[] = {
        {Atk, C::SpAtk, Nobody, nullptr, IfHit},
        {Atk, C::NormalSpAtk, Nobody, nullptr, IfHit},
        {Atk, C::SpAtkWithoutHitCheck},
        {Atk, C::NormalSpAtkWithoutHitCheck},
        {Def, C::AbsorbDirectSpAtk, Nobody, nullptr, IfHit},
        {Def, C::AbsorbAttributeDirectSpAtk, A, SpAttr, IfHit},
        {Def, C::AbsorbSpecificCharDirectSpAtk, A, Kind, IfHit},
        {Def, C::AbsorbSpecificRaceDirectSpAtk, A, RaceOf, IfHit},
        {Def, C::AbsorbCompatibilityDirectSpAtk, A, Compat, IfHit},
    };
    static constexpr AttackCheck OnOthers[] = {
        {Atk, C::CompatibilitySpAtk, D, Compat, IfHit},
        {Atk, C::CompatibilityNormalSpAtk, D, Compat, IfHit},
    };
    static constexpr AttackCheck Second[] = {
        {Atk, C::WeakAttributeSpAtk, D, Weak, IfHit},
        {Atk, C::WeakAttributeNormalSpAtk, D, Weak, IfHit},
        {Atk, C::StatusAilmentSpAtk, D, Ailments, IfHit},
        {Atk, C::StatusAilmentNormalSpAtk, D, Ailments, IfHit},
        {Atk, C::SpecificCharSpAtk, D, Kind, IfHit},
        {Atk, C::SpecificCharNormalSpAtk, D, Kind, IfHit},
        {Atk, C::SpecificRaceSpAtk, D, RaceOf, IfHit},
        {Atk, C::SpecificRaceNormalSpAtk, D, RaceOf, IfHit},
        {Atk, C::SameSpecificCharSpAtk, Nobody, nullptr, IfHit, SameKind},
        {Atk, C::SameSpecificCharNormalSpAtk, Nobody, nullptr, IfHit, SameKind},
    };
    static constexpr AttackCheck Allies[] = {
        {AtkAlly, C::AllySpAtk},
        {AtkAlly, C::AllySpAtkLeader, Nobody, nullptr, Always, AskedLeads},
        {AtkAlly, C::AllyNormalSpAtkLeader, Nobody, nullptr, Always, AskedLeads},
        {AtkAlly, C::AllyLeaderSpAtk, Nobody, nullptr, Always, AttackerLeads},
        {AtkAlly, C::AllyLeaderNormalSpAtk, Nobody, nullptr, Always, AttackerLeads},
        {AtkAlly, C::AllyAttributeSpAtk, A, SpAttr},
        {AtkAlly, C::AllySpecificCharSpAtk, A, Kind},
        {AtkAlly, C::AllySpecificCharNormalSpAtk, A, Kind},
        {DefHalf, C::EnemyAttributeSpAtk, A, SpAttr},
    };
    BeginRangeChecks();
    co_await WaitForReturns();
    Attack a{.atk = player, .def = enemy, .result = result, .nearTo = enemy, .isHit = result.m_Type != Result::Type::AVOID};
    Run(a, First);
    // The target itself is asked for below, as each of those hit.
    m_SkillTargetFilter = SKILL_TARGET_FILTER::IGNORE_ATTACK_TARGET;
    Run(a, OnOthers);
    co_await NextFrame();
    Run(a, Second);
    co_await NextFrame();
    RunForAll(a, Allies);
    co_await NextFrame();
    checkSkillBoot_AfterSpAttackCommon(result, player, enemy);
    m_SkillTargetFilter = SKILL_TARGET_FILTER::NORMAL;
    co_await NextFrame();
    co_await seq_checkSkillBoot_AfterAttack_Common(result, player, enemy, true, false);
    co_await NextFrame();
    checkSkillRemove_AfterAttack_Common(false);
    checkSkillBoot_FinishAction(player);
    m_IsRangeDamageBootCheckBegin = false;
}
engine::Routine BattleSkills::Seq_CheckSkillBoot_AfterGeldaSpAttack(Result result, KaijuRef player, KaijuRef enemy) {
    BeginRangeChecks();
    co_await WaitForReturns();
    bool isHit = result.m_Type != Result::Type::AVOID;
    checkSkillBoot(player, T::AttackAfter, C::GeldaSpAtk, 0, isHit);
    checkSkillBoot(player, T::AttackAfter, C::GeldaSpAtkWithoutHitCheck);
    checkSkillBoot(player, T::AttackAfter, C::SpecificCharGeldaSpAtk, Kind(*enemy), isHit);
    checkSkillBoot(enemy, T::AttackAfter, C::AbsorbGeldaSpAtk);
    checkSkillBoot(enemy, T::AttackAfter, C::AbsorbSpecificCharDirectGeldaSpAtkWithHitCheck, Kind(*player), isHit);
    checkSkillBoot(enemy, T::AttackAfter, C::AbsorbSpecificCharDirectGeldaSpAtkWithoutHitCheck, Kind(*player));
    for (auto& kj : KaijuList(m_Field.m_KaijuList))
        if (kj != player && HalfOf(*kj) == HalfOf(*player)) checkSkillBoot(kj, T::AttackAfter, C::GeldaSpAtk, 0, isHit);
    for (auto& kj : KaijuList(m_SkillAttackRangeDamageCharList)) checkSkillBoot(kj, T::AttackAfter, C::AbsorbGeldaSpAtk);
    co_await NextFrame();
    co_await seq_checkSkillBoot_AfterAttack_Common(result, player, enemy, false, true);
    checkSkillRemove_AfterAttack_Common(true);
    m_IsRangeDamageBootCheckBegin = false;
}

engine::Routine BattleSkills::seq_checkSkillBoot_AfterAttack_Common(Result result, KaijuRef atk, KaijuRef def, bool isSp, bool isGsp) {
    bool isHit = result.m_Type != Result::Type::AVOID;
    auto check = [&](const KaijuRef& kj, C cond, int value = 0) { checkSkillBoot(kj, T::AttackAfter, cond, value, isHit); };
    auto alliesOf = [this](const KaijuRef& kj) {
        auto allies = m_Field.m_KaijuList;
        std::erase_if(allies, [&](auto& other) { return other == kj || HalfOf(*other) != HalfOf(*kj); });
        return allies;
    };
    if (!isGsp) checkSkillBoot_Field(T::AttackAfter, HalfOf(*atk) == PlayerSide::Player ? C::UserNormalSpAtk : C::CpuNormalSpAtk);
    check(atk, C::Always);
    if (result.m_IsCritical && !isGsp) {
        checkSkillBoot(atk, T::AttackAfter, isSp ? C::CriticalSpAtk : C::CriticalNormalAtk);
        checkSkillBoot(atk, T::AttackAfter, C::CriticalNormalSpAtk);
    }
    check(atk, C::EnemyWeakAttribute, Weak(*def));
    checkSkillBoot(atk, T::AttackAfter, isSp ? C::SpRateOverSpAtk : C::SpRateOverNormalAtk, SpRate(*def));
    checkSkillBoot(atk, T::AttackAfter, C::SpRateOverNormalSpAtk, SpRate(*def));
    if (result.m_Type != Result::Type::DAMAGE) {
        bool isGuard = result.m_Type == Result::Type::DEFENSE;
        check(def, isGuard ? C::Guard : C::Evasion);
        check(atk, isGuard ? C::EnemyGuard : C::EnemyEvasion);
        for (auto& kj : alliesOf(atk)) check(kj, isGuard ? C::AllyEnemyGuard : C::AllyEnemyEvasion);
    }
    co_await NextFrame();

    // Who has died of it; of the attacker's own half by the defender's hand.
    KaijuList broken{def}, ownBroken;
    broken.insert(broken.end(), m_SkillAttackRangeDamageCharList.begin(), m_SkillAttackRangeDamageCharList.end());
    for (auto& kj : m_Field.m_KaijuList)
        if (kj->Stat().IsDeadJustNow && std::find(broken.begin(), broken.end(), kj) == broken.end())
            (HalfOf(*kj) == HalfOf(*atk) ? ownBroken : broken).push_back(kj);
    for (auto* list : {&broken, &ownBroken}) {
        for (auto& dead : *list) {
            if (!dead->IsDead()) continue;
            check(atk, C::EnemyBreak);
            for (auto& kj : KaijuList(m_Field.m_KaijuList)) {
                if (kj != atk && HalfOf(*kj) == HalfOf(*atk)) check(kj, C::AllyEnemyBreak);
                if (kj == dead || HalfOf(*kj) != HalfOf(*dead)) continue;
                check(kj, C::AllyBreak);
                if (list == &broken && HalfOf(*atk) != HalfOf(*dead)) check(kj, C::AllyBreakByEnemy);
            }
            co_await NextFrame();
        }
        if (list == &broken || !list->empty()) checkSkillBoot_DeadCheckCommon(*list, list == &broken ? atk : def);
    }
    if (result.IsCounter()) {
        std::swap(m_SkillAttackChar, m_SkillAttackTargetChar);
        auto others = std::exchange(m_SkillAttackRangeDamageCharList, {});
        checkSkillBoot_DeadCheckCommon({atk}, m_SkillAttackChar);
        std::swap(m_SkillAttackChar, m_SkillAttackTargetChar);
        m_SkillAttackRangeDamageCharList = others;
    }
    co_await NextFrame();
    checkSkillBoot_SurrogateCommon(T::AttackAfter, def);
    checkSkillBoot_HPChangeCommon();
}
