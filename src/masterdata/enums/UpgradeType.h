// What an upgrade pattern raises.
#pragma once
#include "engine/Enum.h"

ENUM(UpgradeType, None = 0, UniqueSkill, SpAttack, Num);
