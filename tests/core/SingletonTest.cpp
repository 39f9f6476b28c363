#include "core/Singleton.h"

#include <gtest/gtest.h>

namespace {

int s_Made = 0;
struct Counter : Singleton<Counter> {
    Counter() { ++s_Made; }
};
struct Leaver : Singleton<Leaver> {
    ~Leaver() { Counter::I(); }  // asks for another manager while all are dropped
};

}  // namespace

TEST(Singleton, IsMadeOnceUntilAllAreReset) {
    EXPECT_EQ(Counter::I(), Counter::I());
    EXPECT_EQ(s_Made, 1);
    Leaver::I();
    engine::ResetSingletons();
    s_Made = 0;
    Counter::I();
    EXPECT_EQ(s_Made, 1);
    engine::ResetSingletons();
}
