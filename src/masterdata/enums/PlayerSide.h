// The side of a unit or a stage object in battle.
#pragma once
#include "engine/Enum.h"

ENUM(PlayerSide, None = -1, Player, Enemy, NPC_3rdNeutral, NPC_3rdFriend, NPC_3rdEnemy, NPC_NonresistanceNeutral, NPC_NonresistanceFriend,
     NPC_NonresistanceEnemy, NPC_NormalFriend, NPC_NormalEnemy, NPC_SlaveFriend, NPC_SlaveEnemy, NPC_ImmortalFriend, NPC_ImmortalEnemy,
     NPC_ImmortalNeutral, NPC_PlayerTarget, NPC_EnemyTarget, NPC_Object, Num);
