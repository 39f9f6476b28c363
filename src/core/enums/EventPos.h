// The screen on which an event applies.
#pragma once
#include "engine/Enum.h"

ENUM(EventPos, None = 0, MainQuest, MaterialQuest, DnaQuest, LimitedTimeQuest, LaboStrengthen, Num);
