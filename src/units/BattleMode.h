// What kind of battle is fought.
#pragma once
#include "engine/Enum.h"

ENUM(eBattleMode, Normal = 0, Arena, Tower, Num)
