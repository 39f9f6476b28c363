// A cell of the battle grid, or the way from one cell to another.
#pragma once
#include <functional>
#include <stdexcept>

#include "engine/Fields.h"

namespace GridMap {

struct Point2 {
    int x = 0, y = 0;  // column and row
    FIELDS(x, y)

    static const Point2 Invalid, Zero;
    bool IsValid() const { return *this != Invalid; }
    bool operator==(const Point2&) const = default;
    int& operator[](int i) {
        if (i != 0 && i != 1) throw std::out_of_range("Invalid GridMap.Point2 index!");
        return i ? y : x;
    }
    int operator[](int i) const { return const_cast<Point2&>(*this)[i]; }
};
inline constexpr Point2 Point2::Invalid{-1, -1}, Point2::Zero{0, 0};

}  // namespace GridMap

template <>
struct std::hash<GridMap::Point2> {
    size_t operator()(const GridMap::Point2& p) const { return static_cast<size_t>(p.x ^ p.y); }
};
