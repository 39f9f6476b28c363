// Constants that come in series: one for each star, or for each step of something else.
#pragma once
#include <algorithm>

#include "masterdata/GameDataMgr.h"
#include "masterdata/enums/ConstCategory.h"
#include "masterdata/enums/Rarity.h"

inline u64 ConstAt(ConstCategory first, int step) { return GameDataMgr::I()->GetDBConstVlaue(static_cast<u64>(Idx(first) + step)); }

// The first one is for one star, and for none.
inline u64 ByStar(ConstCategory first, int star) { return ConstAt(first, std::max(0, star - 1)); }
inline u64 ByStar(ConstCategory first, Rarity rarity) { return ByStar(first, Idx(rarity)); }
