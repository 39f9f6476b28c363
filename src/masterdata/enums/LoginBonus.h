// The kinds of login bonuses, and the looks of their window.
#pragma once
#include "engine/Enum.h"

ENUM(LoginBonusType, None = 0, Daily, Continuous, Total, StartDash, CampaingnContinuous, CampaingnTotal, Comeback, RankUnder, Num);
ENUM(LoginBonusWindowType, None = 0, Campaign, Anniversary, Anniversary_Start, Anniversary_Comeback, Num);
