// The voices that a model has of its own.
#pragma once
#include "engine/Enum.h"

ENUM(UniqueSE, Walk = 0, Roar, DamageA, AttackA, Num)
