// The parameter boards of the kaiju: what opens a board, what its elements cost and what they give.
#pragma once
#include "engine/Enum.h"

ENUM(BoardCostType, None = 0, Currency, Item, Chara, Gold, Factor, Dna, Num);
ENUM(BoardOpneCondition, None = 0, RarityAndLevelMax, BeforeBoardElement, Num);

// The elements up to AttackSp raise the parameter of the same number.
ENUM(BoardElementType, None = 0, HP, Movability, AttackRange, Attack, Defense, HitRate, AvoidRate, Luck, AttackSp, Free, NickName,
     CommonSKill_6, NickNameAndSkill_6, Num);
ENUM(BoardParameterType, None = 0, HP, Movability, AttackRange, Attack, Defense, HitRate, AvoidRate, Luck, AttackSp, Num);
