// Every test begins with an empty world, a clock that moves with the frames alone and the same chance. A hook,
// handler or routine that ends with an exception fails the test, unless that is what it expects.
#pragma once
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "core/Singleton.h"
#include "engine/Clock.h"
#include "engine/DateTime.h"
#include "engine/Driver.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/World.h"

inline std::vector<std::string> g_Lines;     // what was logged in this test
inline std::vector<std::string> g_Failures;  // of hooks, handlers and routines
inline bool g_ExpectFailures = false;        // set by a test that provokes them

inline void Frames(int n, float seconds = 1 / 60.0f) {
    for (int i = 0; i < n; ++i) engine::World::I().Frame(seconds);
}
inline bool Logged(const std::string& part) {
    for (auto& line : g_Lines)
        if (line.find(part) != line.npos) return true;
    return false;
}

class FreshWorld : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        engine::ResetAll();
        engine::ResetSingletons();
        engine::Time::FollowRealTime(false);
        engine::Time::SetDeviceNow(DateTime(2021, 1, 15, 12, 0, 0));
        engine::Random::Seed(1);
        g_Lines.clear();
        g_Failures.clear();
        g_ExpectFailures = false;
        Log::SetEnabled(false);
        Log::SetSink([](Log::Level, std::string_view text, bool isFailure) {
            g_Lines.emplace_back(text);
            if (isFailure) g_Failures.emplace_back(text);
        });
    }
    // What a player would have seen then: a tap that reached nothing explains itself.
    void OnTestPartResult(const testing::TestPartResult& result) override {
        if (!result.failed()) return;
        std::string screen;
        for (auto& item : engine::Driver::Look())
            screen += Str("  screen: ", item.text, item.state.empty() ? "" : " (" + item.state + ")",
                          item.IsWidget() ? "  <- " + item.kind : "", '\n');
        if (screen != m_Shown) std::printf("%s", screen.c_str());
        m_Shown = screen;
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        if (!g_ExpectFailures)
            for (auto& f : g_Failures) ADD_FAILURE() << f;
        if (!test.result()->Failed()) return;
        constexpr size_t Shown = 40;  // lines that led to the failure
        for (size_t i = g_Lines.size() > Shown ? g_Lines.size() - Shown : 0; i < g_Lines.size(); ++i)
            std::printf("  log: %s\n", g_Lines[i].c_str());
    }
    std::string m_Shown;
};
