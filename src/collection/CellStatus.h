// How a list shows an entry that can be chosen.
#pragma once
#include "engine/Enum.h"

namespace OutGame {

// Of items, DNA and eggs.
ENUM(CellStatus, NONE = -1, NORMAL, DISABLE, USE, TARGET, SELECT, SELECT_BADGE, REMOVE, NUM)
// Whether a count is what the player owns or what is received.
ENUM(CellCountType, POSSESSION = 0, ACQUISITION, NUM)

}  // namespace OutGame
