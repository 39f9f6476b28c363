// With what the player pays for opening a parameter board.
#pragma once
#include "engine/Enum.h"

ENUM(LaboBoardCostType, None = -1, Cost, SubstituteCost)
