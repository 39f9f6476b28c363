#include "team/arena/UIArenaRankingScrollListView.h"

#include "team/arena/UIArenaPlayerTeam.h"

namespace OutGame {

DESCRIBE(UIArenaRankingScrollListView) { FIELD(temp_CellPrefabList).Each<UIArenaPlayerTeam>(); }

}  // namespace OutGame
