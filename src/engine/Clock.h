// The program's one clock. The frame loop moves it; between two frames it stands still, whatever the time
// of day. A test sets it and steps it; played by a person it follows the real clock.
#pragma once
#include "engine/DateTime.h"

namespace engine {

class Time {
public:
    static float DeltaTime();          // of this frame, scaled: 0 while the game is paused
    static float UnscaledDeltaTime();  // of this frame
    static float FixedDeltaTime() { return 0.02f; }
    static double Now();  // scaled seconds since the start
    static double UnscaledNow();
    static double RealtimeSinceStartup();
    static int FrameCount();
    static float TimeScale();
    static void TimeScale(float scale);

    // What the game asks of the display. A rate of -1 is the display's own; the vSync count starts at 1, since a
    // loading screen brings back the rate of before only where the count is not negative.
    static int TargetFrameRate();
    static void TargetFrameRate(int rate);
    static int VSyncCount();
    static void VSyncCount(int count);

    static DateTime DeviceNow();                    // the device's local date and time
    static void SetDeviceNow(const DateTime& now);  // from now on it moves with the frames alone

    // Begins a frame of that length. A long pause counts as a third of a second for the scaled clock.
    static void Advance(float seconds);
    // Off: real time and the device's clock move with the frames alone, as tests want it.
    static void FollowRealTime(bool on);
};

}  // namespace engine
