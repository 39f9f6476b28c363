#include "team/arena/UIArenaRankingCell.h"

namespace OutGame {

DESCRIBE(UIArenaRankingCell) {}

}  // namespace OutGame
