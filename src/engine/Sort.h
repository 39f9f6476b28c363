// The one sort for lists with a comparer. Equal entries keep their order. Some of the game's comparers are
// no strict order, and then std::sort breaks memory: this one ends all the same, in some order.
#pragma once
#include <functional>
#include <iterator>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/Values.h"

namespace engine {

// The positions 0 to count - 1 in sorted order; `isBefore(a, b)` tells whether position a must come before b.
std::vector<u32> SortedOrder(size_t count, const std::function<bool(u32, u32)>& isBefore);

// `comparer(a, b)` is a less-than, or answers below, at or above 0. When it throws, the list is unchanged.
template <class L, class C>
void StableSort(L& list, C&& comparer) {
    auto first = std::begin(list);
    using T = typename std::iterator_traits<decltype(first)>::value_type;
    auto order = SortedOrder(std::size(list), [&](u32 a, u32 b) -> bool {
        if constexpr (std::is_same_v<decltype(comparer(first[a], first[b])), bool>) return comparer(first[a], first[b]);
        else return comparer(first[a], first[b]) < 0;
    });
    std::vector<T> sorted;
    sorted.reserve(order.size());
    for (u32 i : order) sorted.push_back(std::move(first[i]));
    std::move(sorted.begin(), sorted.end(), first);
}

}  // namespace engine
