// How a kaiju is classified.
//
// Skills also name sets of some of these: a value from MultiOffset on is a set, in which bit n stands for
// member n (Global::Include... tests them).
#pragma once
#include "engine/Enum.h"
#include "masterdata/enums/Rarity.h"

ENUM(CompatibilityType, None = 0, Power, Technique, Speed, Nothing, Num, MultiOffset = 0x40000000);
ENUM(AttributeType, None = 0, Fire, Water, Wind, Earth, Light, Dark, Poison, Electric, Ice, Num, MultiOffset = 0x40000000);
ENUM(Race, None = 0, Monster, SuperBeast, Alien, Gelda, SkillInherit, Mecha, DarknessGiant, Num, MultiOffset = 0x40000000);

ENUM(AttackType, None = 0, Short, Long, Num);
ENUM(BehaviorPattern, None = 0, Default, Immovable, MoveStartOnDestroyFriend, PreferStageObject, NoAttack, Num);
ENUM(CharacterRank, None = 0, Untouchable, Collector, Mania, Fan, Beginner, Num);
ENUM(GrowType, None = 0, Balance, Early, Late, Num);
ENUM(Job, None = 0, Attacker, SpAttacker, Tank, Avoid, Buffer, Debuffer, Healer, Num);

// GeldaSp: the heroes with a special attack, who have pieces in place of DNA.
ENUM(SpAttackKind, None = 0, Default, GeldaSp, Num);

ENUM(SpecialType, None = 0, Legend, Tower, Arena, Num);

// The series and the generation of the work that a kaiju comes from.
ENUM(SeriesKind, None = 0, Series_01, Series_02, Series_03, Series_04, Series_05, Series_06, Series_07, Series_08, Series_09, Series_10,
     Series_11, Series_12, Series_13, Series_14, Series_15, Series_16, Series_17, Series_18, Series_19, Series_20, Series_21, Series_22,
     Series_23, Series_24, Series_25, Series_26, Series_27, Series_28, Series_29, Series_30, Series_31, Series_32, Num);
ENUM(GenerationKind, None = 0, Generation_1, Generation_2, Generation_3, Num);
