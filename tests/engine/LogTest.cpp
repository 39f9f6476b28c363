/*
 * Writes to the log while a sink and captured stderr listen together, to show that line breaks,
 * markup and escape codes in a text cannot pass for another entry.
 */
#include "engine/Log.h"

#include <gtest/gtest.h>

TEST(Log, NoTextSteersATerminalOrPassesForAnotherEntry) {
    std::vector<std::string> heard;
    auto before = Log::SetSink(
        [&](Log::Level level, std::string_view text, bool isFailure) { heard.push_back(Str(static_cast<int>(level), isFailure, text)); });
    bool wasEnabled = Log::IsEnabled();
    int failures = Log::FailureCount();
    testing::internal::CaptureStderr();
    // Disabling the log silences stderr but not the sink: "quiet 1" is heard at level 0 yet not
    // printed.
    Log::SetEnabled(false);
    Log::Info("quiet ", 1);
    Log::SetEnabled(true);
    Log::Warning("<color=yellow>name\x1B[2J</color>\nerror: forged");
    Log::Failure("Hook", "broke");
    std::string printed = testing::internal::GetCapturedStderr();
    Log::SetEnabled(wasEnabled);
    Log::SetSink(before);

    EXPECT_EQ(heard,
              (std::vector<std::string>{"0Falsequiet 1", "1False<color=yellow>name</color>\n    error: forged", "2TrueHook: broke"}));
    EXPECT_EQ(printed, "warning: name\n    error: forged\nerror: Hook: broke\n");
    EXPECT_EQ(Log::FailureCount(), failures + 1);
}
