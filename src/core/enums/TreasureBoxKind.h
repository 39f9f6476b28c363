// The box in which a battle drop lies.
#pragma once
#include "engine/Enum.h"

ENUM(TreasureBoxKind, None = 0, Silver, Gold, Num);
