// What the battle result of a subdue event counts.
#pragma once
#include "engine/Enum.h"

ENUM(EventResultType, None = 0, Damage, BreakCount, MaxDamage, Point, Num);
