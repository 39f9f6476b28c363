/*
 * Checks the global clock, which tests drive by hand: Advance adds a frame's seconds to the
 * unscaled time and a scaled share of them to the game's time. The device's date and the real time
 * move with the frames too, until FollowRealTime hands them over to the system. The checks on
 * totals need the clock to stand at zero when a test begins.
 */
#include "TestWorld.h"

using engine::Time;

namespace {

TEST(Clock, TheScaleActsOnTheScaledClockAlone) {
    const struct {
        // A negative scale counts as 0, and the scaled step is capped at a third of a second,
        // while the unscaled one keeps its full 2 seconds.
        float seconds, scale, scaled;
    } frames[] = {{0.25f, 1, 0.25f}, {0.25f, 2, 0.5f}, {0.25f, 0, 0}, {0.25f, -1, 0}, {2, 1, 1 / 3.0f}};  // the last one: the device slept
    double now = 0, unscaledNow = 0;
    for (auto& f : frames) {
        Time::TimeScale(f.scale);
        Time::Advance(f.seconds);
        EXPECT_EQ(Time::DeltaTime(), f.scaled);
        EXPECT_EQ(Time::UnscaledDeltaTime(), f.seconds);
        // The macro evaluates its argument once, so each frame is added once to the expected
        // total.
        EXPECT_DOUBLE_EQ(Time::Now(), now += static_cast<double>(f.scaled));
        EXPECT_DOUBLE_EQ(Time::UnscaledNow(), unscaledNow += static_cast<double>(f.seconds));
    }
    EXPECT_EQ(Time::FrameCount(), 5);
}

TEST(Clock, ATestMovesTheDeviceAndRealTimeWithTheFrames) {
    Time::SetDeviceNow(DateTime(2021, 2, 28, 23, 59, 59));
    Time::TimeScale(0);
    Time::Advance(1.5f);
    // One second reaches midnight of 1 March, as 2021 has no 29 February, and half a second is
    // left over. The scale of 0 has no say in it.
    EXPECT_EQ(Time::DeviceNow(), DateTime(2021, 3, 1) + TimeSpan::FromSeconds(0.5));
    EXPECT_EQ(Time::RealtimeSinceStartup(), 1.5);

    engine::ResetAll();  // the clock still waits for the frames
    DateTime before = Time::DeviceNow();
    // Unlike the scaled step, the device's date takes a long frame in full.
    Time::Advance(3600);
    EXPECT_EQ(Time::DeviceNow() - before, TimeSpan(0, 1, 0, 0));
}

TEST(Clock, StartsWithACountThatALoadingScreenBringsBack) {
    EXPECT_EQ(Time::TargetFrameRate(), -1);
    EXPECT_GE(Time::VSyncCount(), 0);
}

TEST(Clock, FollowsRealTimeForAPlayer) {
    Time::FollowRealTime(true);
    double start = Time::RealtimeSinceStartup();
    DateTime system = DateTime::SystemNow();
    // Real time passes by itself now, so this hour must not show; the bounds leave a minute for a
    // slow run.
    Time::Advance(3600);
    EXPECT_LT(Time::RealtimeSinceStartup() - start, 60);
    EXPECT_GE(Time::DeviceNow(), system);
    EXPECT_LT(Time::DeviceNow() - system, TimeSpan(0, 0, 1, 0));
}

}  // namespace
