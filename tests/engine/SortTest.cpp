/*
 * Checks that StableSort keeps equal entries in their old order, takes a less-than as well as a
 * three-way comparer, and loses no entry when the comparer is inconsistent or throws.
 */
#include "engine/Sort.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <memory>
#include <numeric>
#include <random>
#include <stdexcept>

using engine::StableSort;

TEST(Sort, KeepsTheOrderOfEqualEntries) {
    std::mt19937 random(1);
    for (size_t count : {0, 1, 2, 3, 7, 64, 1000}) {
        List<std::pair<int, size_t>> byLess = List<std::pair<int, size_t>>::Empty();
        // The second value is the place of insertion, so a plain std::sort of whole pairs gives
        // just the order that a stable sort by the first value must give.
        for (size_t i = 0; i < count; ++i) byLess.push_back({int(random() % 10), i});
        auto byCompare = byLess, expected = byLess;
        std::sort(expected.begin(), expected.end());
        StableSort(byLess, [](auto& a, auto& b) { return a.first < b.first; });
        StableSort(byCompare, [](auto& a, auto& b) { return a.first - b.first; });
        EXPECT_EQ(byLess, expected);
        EXPECT_EQ(byCompare, expected);
    }
}

TEST(Sort, SurvivesComparersWithoutAnOrder) {
    std::mt19937 random(1);
    std::vector<int> list(500);
    std::iota(list.begin(), list.end(), 0);
    auto sorted = [&] {
        auto copy = list;
        std::sort(copy.begin(), copy.end());
        return copy;
    };
    auto all = list;
    StableSort(list, [](int, int) { return true; });
    EXPECT_EQ(sorted(), all);
    StableSort(list, [&](int, int) { return int(random() % 3) - 1; });
    EXPECT_EQ(sorted(), all);
}

TEST(Sort, AComparerThatThrowsLosesNothing) {
    std::vector<std::unique_ptr<int>> list;
    for (int i : {3, 1, 2, 0}) list.push_back(std::make_unique<int>(i));
    // Throws when 1 meets 0, which a sort by comparison cannot avoid, as they are neighbours in
    // the result. The checks below would find a null pointer if an entry were lost on the way.
    auto fails = [](auto& a, auto& b) { return *a + *b == 1 ? throw std::runtime_error("") : *a < *b; };
    EXPECT_THROW(StableSort(list, fails), std::runtime_error);
    EXPECT_EQ(*list[0], 3);
    EXPECT_EQ(*list[3], 0);
}
