// Who appears during a battle, when, and where.
#pragma once
#include "battle/BattleField.h"

// Those that are due now, with their cells. removePopList: they will not come again.
std::vector<NPCPopInfo> GetPopNPCList(BattleField& f, PopConditionKind kind, bool removePopList);
std::vector<NPCPopInfo> GetPopNPCListByStatus(BattleField& f, bool removePopList);  // because somebody is weak or few are left
std::optional<NPCPopInfo> GetMetamorphosisNPC(const BattleField& f, int index);
