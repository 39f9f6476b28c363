#include "engine/Str.h"

#include <charconv>
#include <cmath>

namespace engine {

std::string FormatFloat(double v) {
    if (v == 0) return "0";  // minus zero too
    if (std::isnan(v)) return "NaN";
    if (std::isinf(v)) return v > 0 ? "Infinity" : "-Infinity";
    char digits[32];
    auto end = std::to_chars(digits, digits + sizeof digits, v, std::chars_format::general, 7).ptr;
    return {digits, end};
}

}  // namespace engine
