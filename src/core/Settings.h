// What an installation may change: addresses, keys, dates. The environment variable KAIJU_<KEY> decides,
// then the setting file, then the default that the reader states.
#pragma once
#include <string>
#include <string_view>

namespace Settings {

// Reads a file of "key = value" lines; '#' starts a comment line. False when there is no such file.
bool Load(const std::string& path);

// Get("refund_date", ...) asks KAIJU_REFUND_DATE first.
std::string Get(std::string_view key, std::string_view otherwise = {});

}  // namespace Settings
