// What a hit or a skill can inflict on a kaiju, and how the battle panels group it.
#pragma once
#include "engine/Enum.h"

ENUM(StatusAilment, None = 0, Poison, Burn, Frozen, Drakness, SlowDown, Faint, Confusion, Stone, Obeying, Paralysis, Num);
ENUM(StatusAilmentCategory, Damage = 0, Param, Support, Limit, Num);
