// What an arena rank is worth and how far it is away, told like a mission.
#pragma once
#include "shop/receipt/UIMissionList.h"

namespace OutGame {

class UIArenaRankingCell : public UIMissionCell {
    COMPONENT(UIArenaRankingCell, UIMissionCell)
};

}  // namespace OutGame
