// The tabs of the help menu.
#pragma once
#include "engine/Enum.h"

ENUM(HelpBigCategory, None = 0, BasicRule, Character, Market, Labo, Battle, Quest, Other, Arena, Market_QA, Diorama, Tower, Num);
