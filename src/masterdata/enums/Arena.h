// What earns points in the arena.
#pragma once
#include "engine/Enum.h"

ENUM(ArenaPointType, None = 0, Win, Lose, ConsecutiveWins, AllSurvive, LegendUnused, SpAttackUse, DefenseWin, Num);
ENUM(ArenaEffectType, None = 0, Character, Series, num);
