#include "collection/rules/RangeGrid.h"

#include <algorithm>
#include <cstdlib>

#include "battle/rules/Cells.h"

RangeGrid MakeRange(const std::vector<GridMap::Point2>& cells) {
    constexpr int ReachMin = 2, ReachMax = 50;  // whoever reaches further hits all there is
    RangeGrid range;
    int reach = ReachMin, divideNum = 1;
    for (auto& cell : cells) {
        auto offset = GetAttackRangeOffset(cell, divideNum);
        reach = std::max({reach, std::abs(offset.x), std::abs(offset.y)});
        range.m_Cells.push_back(offset);
    }
    if (cells.empty()) return range;
    if (reach > ReachMax) return {.m_IsPlaceholder = true};
    for (auto& cell : range.m_Cells) cell = {cell.x + reach, cell.y + reach};
    range.m_Size = 2 * reach + 1;
    range.m_IsFourWay = divideNum == 4 && cells.size() >= 4;
    return range;
}
