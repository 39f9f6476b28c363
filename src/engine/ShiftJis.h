// Texts of scripts and message files are stored in Shift_JIS (code page 932).
#pragma once
#include <string>
#include <string_view>

namespace engine {

std::string FromShiftJis(std::string_view bytes);  // to UTF-8; a malformed byte becomes U+FFFD
std::string ToShiftJis(std::string_view text);     // a character that it lacks becomes "?"

}  // namespace engine
