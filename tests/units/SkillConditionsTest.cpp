#include "units/rules/SkillConditions.h"

#include "TestWorld.h"
#include "masterdata/enums/Chara.h"

using C = Skill::Condition;

// One condition for each way to compare, with what just meets it and what just doesn't.
TEST(SkillConditionsTest, WhatAMomentBringsMeetsTheEffectsValue) {
    constexpr int Flag = 1 << 30;  // a set of races or types: a bit for each
    auto all = [](auto... types) { return Flag | ((1 << Idx(types)) | ...); };
    using enum CompatibilityType;
    struct {
        C condition;
        int own, meets, misses;
    } cases[] = {
        {C::Turn, 3, 3, 4},
        {C::HpRateOver, 50, 50, 49},
        {C::HpRateUnder, 50, 50, 51},
        {C::RepeatTurn, 3, 6, 7},
        {C::SpecificRaceAtk, all(Race::Monster, Race::Mecha), Idx(Race::Mecha), Idx(Race::Alien)},
        {C::CompatibilityPlayerMemberOr, Idx(Power), all(Power, Speed), all(Speed)},
        {C::CompatibilityPlayerMemberAnd, all(Power, Speed), all(Power, Speed, Technique), all(Power)},
        {C::UnderStatusAilment, 2, 1 << 2 | 1, 2},
        {C::SpecificRacePlayerMemberNumOver3, 0, 3, 2},
        {C::SpecificCharPlayerMemberNumEqual2, 0, 2, 3},
        {C::TurnPlayerMemberNumOver, 304, 305, 405},
        {C::TurnPlayerMemberNumUnder, 304, 303, 305},
        {C::AttackRangeEnemyMemberNumOverN, 102, 302, 301},   // 100: who attacks near
        {C::AttackRangeEnemyMemberNumUnderN, 201, 105, 201},  // 200: from afar
        {C::HpRateXXXtoYYY, 30050, 30, 50},
    };
    for (auto& c : cases) {
        EXPECT_TRUE(Skill::Meets(c.condition, c.meets, c.own)) << NameOf(c.condition);
        EXPECT_FALSE(Skill::Meets(c.condition, c.misses, c.own)) << NameOf(c.condition);
    }
    EXPECT_TRUE(Skill::Meets(C::NormalAtk, 7, 3));  // the moment is enough
    EXPECT_FALSE(Skill::Meets(C::RepeatTurn, 3, 0));
}
