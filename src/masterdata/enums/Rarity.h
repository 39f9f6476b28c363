// How many stars a kaiju has.
#pragma once
#include "engine/Enum.h"

ENUM(Rarity, None = 0, Star_1, Star_2, Star_3, Star_4, Star_5, Star_6, Num);
