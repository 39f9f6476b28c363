#include "units/rules/SkillConditions.h"

#include <array>

#include "core/Global.h"

namespace Skill {
namespace {

using C = Condition;

enum class Rule : u8 {
    None,  // the moment is enough
    Equal,
    AtLeast,
    AtMost,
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

}  // namespace

bool Meets(Condition condition, int brought, int own) {
    const int c = brought, v = own;
    int count = v >= 100 && v <= 199 ? c % 100 : c / 100;  // in the normal or in the special attack's range
    switch (auto [rule, n] = RuleOf(condition); rule) {
        case Rule::None: return true;
        case Rule::Equal: return c == v;
        case Rule::AtLeast: return c >= v;
        case Rule::AtMost: return c <= v;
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

bool FallsThrough(const HpChange& hp, int rate) {
    if (hp.max < 1) return false;
    auto share = [&](int value) { return s64{value} * 100 / hp.max; };
    return share(hp.before) > rate && share(hp.now) <= rate;
}

}  // namespace Skill
