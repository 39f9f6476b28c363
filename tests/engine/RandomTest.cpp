/*
 * Checks seeded draws against fixed values, the ends of whole and fractional ranges, and draws
 * scripted in advance.
 */
#include "engine/Random.h"

#include <gtest/gtest.h>

#include <climits>
#include <vector>

using engine::Random;

namespace {

TEST(Random, ASeedGivesTheSameDrawsOnEveryMachine) {
    Random::Seed(2021);
    std::vector<int> draws;
    for (int i = 0; i < 6; ++i) draws.push_back(Random::Range(0, 1000));
    EXPECT_EQ(draws, std::vector<int>({260, 990, 517, 406, 93, 489}));
}

TEST(Random, WholeNumbersLeaveOutTheUpperEnd) {
    int seen[3] = {};
    // Draws of -1, 0 and 1 are shifted to index 0, 1 and 2.
    for (int i = 0; i < 3000; ++i) ++seen[Random::Range(-1, 2) + 1];
    for (int count : seen) EXPECT_NEAR(count, 1000, 150);
    EXPECT_EQ(Random::Range(5, 5), 5);
    for (int i = 0; i < 100; ++i) EXPECT_LT(Random::Range(INT_MIN, INT_MAX), INT_MAX);
}

TEST(Random, ATestSetsTheNextDraws) {
    Random::Script({0, 1, 1, 0.25});
    EXPECT_EQ(Random::Range(2.0f, 4.0f), 2);
    EXPECT_EQ(Random::Range(2.0f, 4.0f), 4);
    EXPECT_EQ(Random::Range(2, 4), 3);
    EXPECT_EQ(Random::Value(), 0.25f);
    // A scripted value is a share of the range: 0.29 * 100 falls just below 29 in doubles, yet
    // must draw 29.
    for (int i = 0; i < 100; ++i) {
        Random::Script({i / 100.0});
        EXPECT_EQ(Random::Range(0, 100), i);
    }
}

}  // namespace
