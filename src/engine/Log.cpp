#include "engine/Log.h"

#include <atomic>
#include <cstdio>
#include <mutex>

#include "engine/TextUtil.h"

namespace engine::log {
namespace {

std::recursive_mutex s_Mutex;  // a sink may log
Sink s_Sink;
std::atomic<bool> s_IsEnabled = true;
std::atomic<int> s_Failures = 0;

void Put(Level level, std::string_view text, bool isFailure) {
    static constexpr const char* Prefix[] = {"", "warning: ", "error: "};
    std::string shown = ReplaceAll(StripControl(text), "\n", "\n    ");  // so that no text passes for a line of its own
    std::lock_guard lock(s_Mutex);
    if (auto sink = s_Sink) sink(level, shown, isFailure);
    if (!s_IsEnabled) return;
    std::string line = Prefix[static_cast<int>(level)] + StripMarkup(shown) + "\n";
    std::fwrite(line.data(), 1, line.size(), stderr);
}

}  // namespace

void Write(Level level, std::string_view text) { Put(level, text, false); }

void Failure(std::string_view place, std::string_view what) {
    ++s_Failures;
    Put(Level::Error, Str(place, ": ", what), true);
}

void SetEnabled(bool on) { s_IsEnabled = on; }
bool IsEnabled() { return s_IsEnabled; }
int FailureCount() { return s_Failures; }

Sink SetSink(Sink sink) {
    std::lock_guard lock(s_Mutex);
    return std::exchange(s_Sink, std::move(sink));
}

}  // namespace engine::log
