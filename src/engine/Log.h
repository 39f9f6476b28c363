// The log: three levels, a switch, and a sink in front of the switch that tests and the terminal read.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/Str.h"

namespace engine::log {

enum class Level { Info, Warning, Error };

void Write(Level level, std::string_view text);
template <class... A>
void Info(const A&... parts) {
    Write(Level::Info, Str(parts...));
}
template <class... A>
void Warning(const A&... parts) {
    Write(Level::Warning, Str(parts...));
}
template <class... A>
void Error(const A&... parts) {
    Write(Level::Error, Str(parts...));
}

// A hook, handler or routine that ended with an exception. Logged as an error with its place, and
// kept apart from the game's own errors: tests fail on one, and the program's exit status tells of it.
void Failure(std::string_view place, std::string_view what);

void SetEnabled(bool on);  // what the log prints; the sink hears everything
bool IsEnabled();
// Called with every line, whether the log prints or not. Returns the one before.
using Sink = std::function<void(Level, std::string_view text, bool isFailure)>;
Sink SetSink(Sink sink);
int FailureCount();  // since the start of the process

}  // namespace engine::log

namespace Log = engine::log;
