// The kind of a quest: the leading digits of its id.
#pragma once
#include "engine/Enum.h"

ENUM(QuestKind, None = 0, Main, Material, Dna, Advent, NewCharacter, GrowthSupport, Tower, Factor, Num);
