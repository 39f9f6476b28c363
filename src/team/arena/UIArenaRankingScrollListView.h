// The arena's list of players: opponents, and the ranking.
#pragma once
#include "team/TeamTypes.h"
#include "ui/lists/UIScrollListView.h"

namespace OutGame {

class UIArenaRankingScrollListView : public UICommon::UIScrollListView<TeamCellData> {
    COMPONENT(UIArenaRankingScrollListView, UICommon::UIScrollListView<TeamCellData>)
};

}  // namespace OutGame
