// What kaiju are worth when they are given away, and how much DNA brings one back.
#pragma once
#include "labo/Plan.h"

namespace Labo {

u64 GetDnaNum(Rarity stars);
u64 GetCharaMoney(Rarity stars, int level);
u64 GetShellNum(const CharaData& kaiju);  // egg shells, for those that only hand on skills
u64 RestoreNeed(const CharaData& kaiju);  // DNA, or a hero's pieces; 0: it can't be generated

}  // namespace Labo
