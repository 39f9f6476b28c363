// The cells that an attack reaches, on a small square grid around whoever stands in its middle.
#pragma once
#include <vector>

#include "units/Point2.h"

struct RangeGrid {
    int m_Size = 0;                        // cells of a side; 0: the range can't be drawn
    std::vector<GridMap::Point2> m_Cells;  // from the upper left
    bool m_IsFourWay = false;              // a quarter of the cells for each direction, one after another
    bool m_IsPlaceholder = false;          // a code stands for a range that covers the whole field

    int Middle() const { return m_Size / 2; }
    bool IsInShownDirection(size_t index) const { return !m_IsFourWay || index / (m_Cells.size() / 4) == 1; }
};

RangeGrid MakeRange(const std::vector<GridMap::Point2>& cells);
