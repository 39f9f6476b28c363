// The kinds of things that the player can be given, and how often a reward is.
#pragma once
#include "engine/Enum.h"

ENUM(RewardType, None = 0, Currency, Gold, Pass, Item, Character, Dna, DioramaItem, DioramaProduct, SkillSeed, BlankEgg, Num);
ENUM(RewardLoopType, None = 0, Once, Loop, EndLoop, Num);
