// The kind of a running game event. The suffix of a name states the bonus: _x2, _x3 and _x4 multiply,
// _1l2 halves the stamina cost. Rules read the names (Global::IsEventTypeDropRate), so a name is data.
#pragma once
#include "engine/Enum.h"

ENUM(EventType, None = 0, Advent, Trial, RareCharaPickup, StrengthenSuccessRate_x2, MainQuestDropRate_x2, MaterialQuestDropRate_x2,
     DnaQuestDropRate_x2, LimitedTimeQuestDropRate_x2, MainQuestCharaExp_x2, MaterialQuestExp_x2, DnaQuestCharaExp_x2,
     LimitedTimeQuestExp_x2, MainQuestStamina_1l2, MaterialQuestStamina_1l2, DnaQuestStamina_1l2, LimitedTimeQuestStamina_1l2,
     MainQuestGold_x2, MaterialQuestGold_x2, DnaQuestGold_x2, LimitedTimeQuestGold_x2, MainQuestDropValue_x2, MainQuestDropValue_x3,
     MaterialQuestDropValue_x2, MaterialQuestDropValue_x3, DnaQuestDropValue_x2, DnaQuestDropValue_x3, LimitedTimeQuestDropValue_x2,
     LimitedTimeQuestDropValue_x3, CampaignMission, StrengthenSuccessRate_x4, GrowthSupport, MainQuestDropValue_x4,
     MaterialQuestDropValue_x4, DnaQuestDropValue_x4, LimitedTimeQuestDropValue_x4, StrengthenSuperSuccessRate_100, Num);
