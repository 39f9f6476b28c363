// Which of a unit's skills boot at a moment of the battle, and what becomes of effects that reach it.
#include <array>

#include "core/Global.h"
#include "engine/Random.h"
#include "masterdata/DBCharaParam.h"
#include "masterdata/GameDataMgr.h"
#include "units/KaijuModel.h"

using Skill::ActiveParam;
using Skill::Condition;
using Skill::Effect;
using Skill::EffectTime;
using Skill::SealCategory;
using Skill::Timing;
using Skill::TriggerNum;
using Skill::Type;

namespace KaijuStatus {
namespace {

// How the value that a moment brings (c) must meet the one of the effect (v).
enum class Rule : u8 {
    None,  // the moment is enough
    Equal,
    AtLeast,
    AtMost,
    HpFallsThrough,
    Multiple,
    RaceIn,
    AttributeIn,
    CompatibilityIn,
    CompatibilityAll,
    AilmentBit,
    AtLeastN,  // N: 1 to 5, by the condition's place in its row of five
    ExactlyN,
    TurnAndMembersOver,  // both numbers in one: turn * 100 + members
    TurnAndMembersUnder,
    CountInRangeOver,
    CountInRangeUnder,
    RateBand,
};

using C = Condition;
const std::vector<std::pair<Rule, std::vector<C>>> Rules = {
    {Rule::Equal,
     {C::ParamUp,
      C::ParamDown,
      C::StatusAilment,
      C::SpecificCharAtk,
      C::AllySpecificCharAtk,
      C::AbsorbSpecificCharAtk,
      C::AllyAbsorbSpecificCharAtk,
      C::Turn,
      C::AttackTypeNormalAtk,
      C::AbsorbAttackTypeNormalAtk,
      C::SpecificCharSpAtk,
      C::AbsorbSpecificCharSpAtk,
      C::AllyAbsorbSpecificCharSpAtk,
      C::SpecificCharNormalSpAtk,
      C::AbsorbSpecificCharNormalSpAtk,
      C::AllySpecificCharAbsorbNormalAtk,
      C::AllySpecificCharAbsorbSpAtk,
      C::AllySpecificCharAbsorbNormalSpAtk,
      C::SpecificCharPlayerMember,
      C::SpecificCharEnemyMember,
      C::SpecificCharGeldaSpAtk,
      C::AllyDeathSpecificChar,
      C::EnemyDeathSpecificChar,
      C::AbsorbSpecificCharDirectSpAtk,
      C::AbsorbSpecificCharDirectGeldaSpAtkWithHitCheck,
      C::AbsorbSpecificCharDirectGeldaSpAtkWithoutHitCheck,
      C::SpecificCharPlayerMemberMulti,
      C::SpecificCharEnemyMemberMulti,
      C::SpecificCharEnemyLeader,
      C::SpecificCharAllyLeader,
      C::AllySpecificCharNormalAtk,
      C::AllySpecificCharSpAtk,
      C::AllySpecificCharNormalSpAtk,
      C::AllyDeathSpecificCharLeader,
      C::EnemyDeathSpecificCharLeader,
      C::SpecificIdPlayerMemberMulti,
      C::SpecificIdEnemyMemberMulti,
      C::TurnPlayerSeries,
      C::TurnEnemySeries,
      C::AllyDeathSpecificId,
      C::EnemyDeathSpecificId,
      C::SpecificRacePowerPlayerMemberMulti,
      C::SpecificRaceTechniquePlayerMemberMulti,
      C::SpecificRaceSpeedPlayerMemberMulti,
      C::SpecificRaceNothingPlayerMemberMulti,
      C::TurnPlayerSpecificChar,
      C::TurnEnemySpecificChar,
      C::AllyGenerationAbsorbNormalAtk,
      C::AllyGenerationAbsorbSpAtk,
      C::AllyGenerationAbsorbNormalSpAtk,
      C::PlayerMemberNumEqual,
      C::EnemyMemberNumEqual,
      C::MostAttackTypePlayer,
      C::MostAttackTypeEnemy,
      C::AttackTypePlayerMemberMulti,
      C::AttackTypeEnemyMemberMulti}},
    {Rule::AtLeast,
     {C::HpRateOver, C::PlayerMemberNumOver, C::EnemyMemberNumOver, C::OnAndAfterTurn, C::MovabilityOver,
      C::OnAndAfterTurnMemberNumEnemyMoreThanPlayer, C::OnAndAfterTurnMemberNumPlayerMoreThanEnemy,
      C::OnAndAfterTurnMemberNumEnemyEqualPlayer, C::AllyDeathCountOver, C::EnemyDeathCountOver, C::HpValueOver, C::SpRateOverNormalAtk,
      C::SpRateOverSpAtk, C::SpRateOverNormalSpAtk, C::AbsorbMovabilityOverNormalAtk, C::AbsorbMovabilityOverSpAtk,
      C::AbsorbMovabilityOverNormalSpAtk}},
    {Rule::AtMost,
     {C::HpRateUnder, C::PlayerMemberNumUnder, C::OnPlayerMemberNumUnder, C::EnemyMemberNumUnder, C::OnEnemyMemberNumUnder,
      C::AdjoinAllyAbsorbNormalAtkN, C::AdjoinAllyAbsorbSpAtkN, C::AdjoinAllyAbsorbNormalSpAtkN, C::MovabilityUnder,
      C::MovabilityUnderNormalAtk, C::MovabilityUnderSpAtk, C::MovabilityUnderNormalSpAtk, C::HpValueUnder}},
    {Rule::HpFallsThrough, {C::OnHpRateUnder}},
    {Rule::Multiple, {C::RepeatTurn}},
    {Rule::RaceIn,
     {C::SpecificRaceAtk, C::AllySpecificRaceAtk, C::AbsorbSpecificRaceAtk, C::AllyAbsorbSpecificRaceAtk, C::SpecificRaceSpAtk,
      C::AbsorbSpecificRaceSpAtk, C::AllyAbsorbSpecificRaceSpAtk, C::SpecificRaceNormalSpAtk, C::AbsorbSpecificRaceNormalSpAtk,
      C::AllyDeathSpecificRace, C::EnemyDeathSpecificRace, C::AbsorbSpecificRaceDirectSpAtk, C::AllyDeathSpecificRaceLeader,
      C::EnemyDeathSpecificRaceLeader}},
    {Rule::AttributeIn,
     {C::EnemyWeakAttribute, C::AbsorbAttributeNormalAtk, C::AbsorbAttributeSpAtk, C::AbsorbAttributeNormalSpAtk, C::WeakAttributeNormalAtk,
      C::WeakAttributeSpAtk, C::WeakAttributeNormalSpAtk, C::AbsorbAttributeDirectSpAtk, C::AllyAttributeNormalAtk, C::AllyAttributeSpAtk,
      C::EnemyAttributeNormalAtk, C::EnemyAttributeSpAtk}},
    {Rule::CompatibilityIn,
     {C::CompatibilityNormalAtk, C::CompatibilitySpAtk, C::CompatibilityNormalSpAtk, C::AbsorbCompatibilityNormalAtk,
      C::AbsorbCompatibilitySpAtk, C::AbsorbCompatibilityNormalSpAtk, C::AbsorbCompatibilityDirectSpAtk, C::EnemyLeaderCompatibility,
      C::AllyLeaderCompatibility, C::CompatibilityPlayerMemberOr, C::CompatibilityEnemyMemberOr, C::SelfSurrogateAllyCompatibility}},
    {Rule::CompatibilityAll,
     {C::CompatibilityPlayerMemberAnd, C::CompatibilityEnemyMemberAnd, C::CompatibilityPlayerMemberAndLeader,
      C::CompatibilityEnemyMemberAndLeader}},
    {Rule::AilmentBit,
     {C::UnderStatusAilment, C::StatusAilmentNormalAtk, C::StatusAilmentSpAtk, C::StatusAilmentNormalSpAtk,
      C::AbsorbStatusAilmentNormalSpAtk, C::AllyAbsorbStatusAilmentNormalSpAtk, C::AbsorbStatusAilmentNormalAtk,
      C::AbsorbStatusAilmentSpAtk}},
    {Rule::TurnAndMembersOver, {C::TurnPlayerMemberNumOver, C::TurnEnemyMemberNumOver}},
    {Rule::TurnAndMembersUnder, {C::TurnPlayerMemberNumUnder, C::TurnEnemyMemberNumUnder}},
    {Rule::CountInRangeOver, {C::AttackRangeEnemyMemberNumOverN}},
    {Rule::CountInRangeUnder, {C::AttackRangeEnemyMemberNumUnderN}},
    {Rule::RateBand, {C::HpRateXXXtoYYY}},
};
// Rows of five conditions that end in 1 to 5.
const std::vector<std::pair<Rule, std::vector<C>>> RowsOfFive = {
    {Rule::AtLeastN, {C::SpecificRaceEnemyMemberNumOver1, C::AttributeEnemyMemberNumOver1, C::SpecificRacePlayerMemberNumOver1}},
    {Rule::ExactlyN, {C::SpecificCharPlayerMemberNumEqual1}},
};

struct ValueRule {
    Rule rule = Rule::None;
    int n = 0;
};
ValueRule RuleOf(Condition condition) {
    static const auto Table = [] {
        std::array<ValueRule, static_cast<size_t>(Condition::Num)> table{};
        for (auto& [rule, conditions] : Rules)
            for (auto c : conditions) table[static_cast<size_t>(c)] = {rule, 0};
        for (auto& [rule, firsts] : RowsOfFive)
            for (auto first : firsts)
                for (int n = 1; n <= 5; ++n) table[static_cast<size_t>(Idx(first) + n - 1)] = {rule, n};
        return table;
    }();
    auto i = static_cast<size_t>(condition);
    return i < Table.size() ? Table[i] : ValueRule();
}

// Whether the last damage has taken the HP from above that share to it or below.
bool HpFallsThrough(const Status& status, int v) {
    if (status.MaxHP < 1) return false;
    s64 before = static_cast<s64>(status.BeforeDamageHP) * 100 / status.MaxHP, now = static_cast<s64>(status.HP) * 100 / status.MaxHP;
    return before > v && now <= v;
}

bool Meets(const Status& status, Condition condition, int c, int v) {
    int count = v >= 100 && v <= 199 ? c % 100 : c / 100;  // in the normal or in the special attack's range
    switch (auto [rule, n] = RuleOf(condition); rule) {
        case Rule::None: return true;
        case Rule::Equal: return c == v;
        case Rule::AtLeast: return c >= v;
        case Rule::AtMost: return c <= v;
        case Rule::HpFallsThrough: return HpFallsThrough(status, v);
        case Rule::Multiple: return v >= 1 && c % v == 0;
        case Rule::RaceIn: return Global::IncludeRaceAinB(static_cast<Race>(c), static_cast<Race>(v));
        case Rule::AttributeIn: return Global::IncludeAttributeAinB(static_cast<AttributeType>(c), static_cast<AttributeType>(v));
        case Rule::CompatibilityIn:
            return Global::IncludeCompatibilityTypeAinB(static_cast<CompatibilityType>(c), static_cast<CompatibilityType>(v));
        case Rule::CompatibilityAll:
            return Global::IncludeCompatibilityTypeAinB_All(static_cast<CompatibilityType>(c), static_cast<CompatibilityType>(v));
        case Rule::AilmentBit: return static_cast<u32>(c) >> (static_cast<u32>(v) % 32) & 1;
        case Rule::AtLeastN: return c >= n;
        case Rule::ExactlyN: return c == n;
        case Rule::TurnAndMembersOver: return c / 100 == v / 100 && c % 100 >= v % 100;
        case Rule::TurnAndMembersUnder: return c / 100 == v / 100 && c % 100 <= v % 100;
        case Rule::CountInRangeOver: return count >= v % 100;
        case Rule::CountInRangeUnder: return count <= v % 100;
        case Rule::RateBand: return v / 1000 <= c && c < v % 1000;
    }
    return false;
}

constexpr std::array OnlyAttackHitEffect = {Effect::StatusAilment, Effect::Knockback, Effect::Capture};

// What an effect that switches common skills off concerns, by Skill::TargetParam.
const std::vector<std::vector<Effect>> InactiveSkillEffectTargets = {
    {Effect::None},
    {Effect::ShortRangeAtk, Effect::LongRangeAtk, Effect::Attack},
    {Effect::SpAtk},
    {Effect::ShortRangeDef, Effect::LongRangeDef, Effect::Defense},
    {Effect::EvasionRate},
    {Effect::HitRate},
    {Effect::Luck},
    {Effect::ShortRangeAtk, Effect::LongRangeAtk, Effect::Attack, Effect::ShortRangeDef, Effect::LongRangeDef, Effect::Defense,
     Effect::EvasionRate, Effect::HitRate, Effect::Luck},
    {Effect::HpMax, Effect::SpAtk, Effect::ShortRangeAtk, Effect::LongRangeAtk, Effect::Attack, Effect::ShortRangeDef, Effect::LongRangeDef,
     Effect::Defense, Effect::EvasionRate, Effect::HitRate, Effect::Luck},
    {Effect::HpMax},
};

template <class L, class T>
bool Contains(const L& list, const T& value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}
bool SwitchesSkillsOff(Effect effect) { return effect == Effect::InactiveCommonSkill || effect == Effect::InactiveLeaderSkill; }

// Skills that are switched off come first, then more HP, then less HP; all others in the order in which they came.
size_t PlaceOf(const DB::DBSkillEffect& data, const std::vector<Shared<ActiveParam>>& list) {
    if (SwitchesSkillsOff(data.m_Effect)) return 0;
    if (data.m_Effect != Effect::HpMax) return list.size();
    size_t i = 0;
    for (; i < list.size(); ++i) {
        auto& other = *list[i]->m_SkillData;
        if (SwitchesSkillsOff(other.m_Effect)) continue;
        if (other.m_Effect != Effect::HpMax || (data.m_EffectValueTypeValue > 0 && other.m_EffectValueTypeValue < 1)) break;
    }
    return i;
}

}  // namespace

// ---- Booting ---------------------------------------------------------------------------------

Status::Effects Status::CheckSkillBoot(Timing timing, Condition cond, int condValue, bool isHit) {
    Effects boots;
    auto isAsked = [&](auto& e) { return e->m_Timing == timing && e->m_Condition == cond; };
    auto& skills = GetAllSkillEffect();  // most moments concern none of them
    if (std::none_of(skills.begin(), skills.end(),
                     [&](auto& skill) { return std::any_of(skill.second.begin(), skill.second.end(), isAsked); }))
        return boots;
    if (IsSkillBootSealedByAilment()) return boots;
    bool isSealed = IsSkillBootSealedBySealSkill(), noLeaderSkill = IsSkillEffectActive(Effect::InactiveLeaderSkill);

    auto skipsSkill = [&](const DB::DBSkillEffect& e) {
        bool needsHit = IsOnlyAttackHitEffect(e) || e.m_Condition == C::HitNormalAtk || e.m_Condition == C::HitSpAtk ||
                        e.m_Condition == C::HitNormalSpAtk;
        if (!isHit && needsHit) return true;
        if (isSealed && e.m_Type != Type::SpAttack && e.m_Type != Type::Field) return true;
        if (noLeaderSkill && e.m_Type == Type::Leader) return true;
        return e.m_Timing == Timing::None && e.m_Condition == C::Always &&
               std::any_of(SkillActiveList.begin(), SkillActiveList.end(), [&](auto& active) {
                   return active->m_SkillData->m_Effect == Effect::InactiveCommonSkill &&
                          IsInactiveCommonSkillEffectParamTarget(e, active->m_SkillData->m_EffectValue);
               });
    };
    auto boot = [&](Row<DB::DBSkillEffect> e) {
        if (e->m_ID == 0) return false;
        if ((e->NeedCheckBootCountA() || e->NeedCheckBootCountB()) && SkillBootCount(e) >= e->m_TriggerNumValue) return false;
        if (Contains(m_Boots->disabled, e.Get())) return false;
        if (e->m_Effect == Effect::HpRecovery && IsRecoverySealed()) return false;
        if (e->m_Effect == Effect::Revival && IsRevivalBootSealed()) return false;
        return isAsked(e) && Meets(*this, cond, condValue, e->m_ConditionValue);
    };
    for (auto& [id, effects] : skills) {
        for (auto& e : effects) {
            if (skipsSkill(*e)) break;
            if (!boot(e)) continue;
            boots.push_back(e);
            if (e->NeedCheckBootCountA()) AddSkillBootCountA(e, 1);
        }
    }
    return boots;
}

void Status::AddSkillBootCountA(Row<DB::DBSkillEffect> effect, int addValue) {
    if (!DisableSkillBootCount) m_Boots->A[effect.Get()] += addValue;
}
void Status::AddSkillBootCountB(Row<DB::DBSkillEffect> effect, int addValue) {
    if (!DisableSkillBootCount) m_Boots->B[effect.Get()] += addValue;
}
int Status::SkillBootCount(Row<DB::DBSkillEffect> effect) const {
    auto& counts = effect->NeedCheckBootCountA() ? m_Boots->A : m_Boots->B;
    auto it = counts.find(effect.Get());
    return it == counts.end() ? 0 : it->second;
}
void Status::AddDisabledSkill(Row<DB::DBSkillEffect> skill) {
    if (!Contains(m_Boots->disabled, skill.Get())) m_Boots->disabled.push_back(skill.Get());
}

void Status::TakeoverSkillStatus(const Status& src) {
    m_Boots = src.m_Boots;
    EnableManualSkillBoot = src.EnableManualSkillBoot;
    ActionEndCount = src.ActionEndCount;
    auto manualSkills = [](const Status& status) {
        Effects manual;
        for (auto& [id, effects] : status.GetAllSkillEffect())
            for (auto& e : effects)
                if (e->m_TriggerNum == TriggerNum::CountManualSelect) manual.push_back(e);
        return manual;
    };
    int used = -1;
    for (auto& e : manualSkills(src)) used = std::max(used, SkillBootCount(e));
    for (auto& e : manualSkills(*this)) AddSkillBootCountB(e, used - SkillBootCount(e));
}

bool Status::IsNonDispSkill(const DB::DBSkillEffect& data) {
    return data.m_Effect == Effect::Guard || data.m_Effect == Effect::Counter || data.m_Timing == Timing::None ||
           data.m_Timing == Timing::BattleStart;
}
bool Status::IsOnlyAttackHitEffect(const DB::DBSkillEffect& data) { return Contains(OnlyAttackHitEffect, data.m_Effect); }
bool Status::IsInactiveCommonSkillEffectParamTarget(const DB::DBSkillEffect& targetEffect, int targetParam) {
    return targetEffect.m_Type == Type::Common && targetParam >= 0 &&
           static_cast<size_t>(targetParam) < InactiveSkillEffectTargets.size() &&
           Contains(InactiveSkillEffectTargets[static_cast<size_t>(targetParam)], targetEffect.m_Effect);
}

// ---- What reaches the unit -------------------------------------------------------------------

namespace {

enum class Accepted { No, Yes, ForRevival };

// What a dead unit still takes.
Accepted AcceptsDead(const Status& status, const DB::DBSkillEffect& data) {
    auto only = [](bool accepts) { return accepts ? Accepted::Yes : Accepted::No; };
    if (data.m_Effect == Effect::Revival) return Accepted::Yes;
    if (data.m_Effect == Effect::Summon && data.m_Target == Skill::Target::Mine)
        return only(data.m_Condition == C::Death && data.m_Timing == Timing::KaijuBreak);
    if (SwitchesSkillsOff(data.m_Effect)) return only(data.m_Condition == C::EnemyBreak && data.m_Timing == Timing::AttackAfter);
    if (data.m_Condition == C::OnRevivalSelf) return Accepted::Yes;
    return status.IsWaitRevival || status.IsSkillEffectActive(Effect::Revival) ? Accepted::ForRevival : Accepted::No;
}

bool AcceptsKind(const Status& status, const DB::DBSkillEffect& data, const engine::Ref<KaijuModel>& bootChr) {
    switch (data.m_Effect) {
        case Effect::Revival: return !status.IsWaitRevival && status.HP < 1 && !status.IsSkillEffectActive(Effect::Revival);
        case Effect::Knockback:
        case Effect::Capture: return status.Param && status.Param->m_MoveValue >= 1;
        case Effect::CureStatusAilment: return status.IsStatusAilment(static_cast<StatusAilment>(data.m_EffectValue));
        case Effect::CureSeal: return status.IsSkillSealed(static_cast<SealCategory>(data.m_EffectValue));
        case Effect::Surrogate:
            return !status.IsSurrogateSealed() && !(bootChr && bootChr->GameMain() && bootChr->GameMain()->GetSurrogateSkillKaiju());
        case Effect::SkillEffectCancel: return status.IsSkillEffectActive(static_cast<Effect>(data.m_EffectValue));
        default: return true;
    }
}

std::string Described(const DB::DBSkillEffect& data) {
    return Str(GameDataMgr::I()->GetDBSkillName(data.m_RefSkillID), "[", data.m_ID, "]");
}

// Percent. None: another ailment of the same group, or another seal, keeps it off.
std::optional<int> TriggerRate(const Status& status, const DB::DBSkillEffect& data) {
    if (data.m_Effect == Effect::StatusAilment) {
        auto ailment = static_cast<StatusAilment>(data.m_EffectValue);
        if (!status.IsStatusAilmentCategory(Global::GetStatusAilmentCategory(ailment)))
            return data.m_TriggerRate - status.GetResistStatusAlimentRate(ailment, true);
        Log::Warning("CANCEL AILMENT SKILL :", ailment, ">", Described(data));
        return {};
    }
    if (data.m_Effect == Effect::Seal) {
        auto category = static_cast<SealCategory>(data.m_EffectValue);
        if (!status.IsSkillSealed(SealCategory::Num)) return data.m_TriggerRate - status.GetResistSkillSealRate(category, true);
        Log::Warning("CANCEL SEAL SKILL :", category, ">", Described(data), " ");
        return {};
    }
    return data.m_TriggerRate;
}

}  // namespace

Shared<ActiveParam> Status::AddSkill(Row<DB::DBSkillEffect> data, const engine::Ref<KaijuModel>& bootChr, bool isOwn, bool forceAdd) {
    if (IsSkillEffectInvalidation(data->m_Effect)) return {};
    if (data->m_Effect == Effect::HpRecovery && IsRecoverySealed()) return {};
    if (data->m_Effect == Effect::Revival && IsRevivalAffectSealed()) return {};
    if (data->m_Effect == Effect::InactiveLeaderSkill && !IsLeader) return {};
    Accepted accepted = HP <= 0 && !IsSkillActiveAlsoDead ? AcceptsDead(*this, *data) : Accepted::Yes;
    if (accepted == Accepted::No || !AcceptsKind(*this, *data, bootChr)) return {};
    auto rate = TriggerRate(*this, *data);
    if (!rate) return {};
    int roll = engine::Random::Range(0, 99);  // a rate of 99 never fails, one of 0 once in a while succeeds
    if (*rate < roll && !forceAdd) {
        Log::Info("Failed to boot skill by Probability :", roll, "/", *rate, Described(*data));
        return {};
    }
    auto effect = Shared<ActiveParam>::Make(data, bootChr, isOwn);
    effect->IsReservedRevival = accepted == Accepted::ForRevival;
    effect->m_RemainTurn = ActiveParam::FirstRemainTurn(*data);
    SkillActiveList.insert(SkillActiveList.begin() + static_cast<std::ptrdiff_t>(PlaceOf(*data, SkillActiveList)), effect);
    return IsNonDispSkill(*data) ? Shared<ActiveParam>() : effect;
}

// ---- Ends ------------------------------------------------------------------------------------

void Status::RemoveSkill(Effect effect) {
    std::erase_if(SkillActiveList, [&](auto& e) { return e->m_SkillData->m_Effect == effect; });
}
void Status::RemoveSkill(Timing timing, Condition cond) {
    std::erase_if(SkillActiveList, [&](auto& e) { return e->m_SkillData->m_Timing == timing && e->m_SkillData->m_Condition == cond; });
}
void Status::RemoveSealSkill(SealCategory sealCategory) {
    std::erase_if(SkillActiveList,
                  [&](auto& e) { return e->m_SkillData->m_Effect == Effect::Seal && e->m_SkillData->m_EffectValue == Idx(sealCategory); });
}
void Status::RemoveStatusAilmentSkill(StatusAilment statusAilment) {
    std::erase_if(SkillActiveList, [&](auto& e) {
        return e->m_SkillData->m_Effect == Effect::StatusAilment && e->m_SkillData->m_EffectValue == Idx(statusAilment);
    });
}
void Status::RemoveSkillByHP() {
    std::erase_if(SkillActiveList, [&](auto& e) {
        auto& data = *e->m_SkillData;
        return (data.m_EffectTime == EffectTime::HpValueOver && HP < data.m_EffectTimeValue) ||
               (data.m_EffectTime == EffectTime::HpValueUnder && HP > data.m_EffectTimeValue);
    });
}
int Status::RemoveCommonSkillBySkill(const engine::Ref<KaijuModel>& bootChr, const DB::DBSkillEffect& remover,
                                     const std::vector<u64>& ignoreList, int& oGoodNum, int& oBadNum) {
    oGoodNum = oBadNum = 0;
    if (!bootChr || !SwitchesSkillsOff(remover.m_Effect)) return 0;
    std::erase_if(SkillActiveList, [&](auto& e) {
        auto& data = *e->m_SkillData;
        bool isTarget = remover.m_Effect == Effect::InactiveLeaderSkill
                            ? data.m_Type == Type::Leader
                            : IsInactiveCommonSkillEffectParamTarget(data, remover.m_EffectValue);
        if (e->m_BootChr != bootChr || Contains(ignoreList, data.m_RefSkillID) || !isTarget) return false;
        ++(data.m_Category == Skill::Category::Good ? oGoodNum : oBadNum);
        return true;
    });
    return oGoodNum + oBadNum;
}
void Status::RemoveSkillAtContinue() {
    constexpr std::array Lasting = {C::Always, C::Leader, C::SpecificCharPlayerMemberMulti, C::SpecificCharEnemyMemberMulti, C::Arena};
    std::erase_if(SkillActiveList, [&](auto& e) {
        auto& data = *e->m_SkillData;
        bool isPassive = data.m_Timing == Timing::None && Contains(Lasting, data.m_Condition);
        return !e->IsReservedRevival && !isPassive && !SwitchesSkillsOff(data.m_Effect) && data.m_Type != Type::Combination;
    });
    for (auto& e : SkillActiveList) e->IsReservedRevival = false;
    OnResetAttackedCount();
}
void Status::RemoveSkillAtBootChrDeath(const engine::Ref<KaijuModel>& bootChr) {
    auto ends = [&](auto& e) { return e->m_BootChr == bootChr && e->m_SkillData->m_EffectTime == EffectTime::AliveBootChar; };
    if (std::erase_if(SkillActiveList, ends) > 0) UpdateSpec();
}

}  // namespace KaijuStatus
