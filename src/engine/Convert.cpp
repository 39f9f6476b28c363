/*
 * Narrows floating-point values to whole numbers, reads numbers from text and writes them padded
 * or signed. The functions share no state. A value outside the target type is moved to the nearest
 * end when narrowing, but refused when parsing.
 */
#include "engine/Convert.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

namespace engine {

// Casting a double that does not fit is undefined, so the ends are handled first. The largest s64
// has no exact double, hence the comparison with 2^63 itself; -2^63 is exact and fits, so only
// smaller values are caught.
s64 ToInt64(double v) {
    constexpr double End = 9223372036854775808.0;  // the first value above the type
    if (std::isnan(v)) return 0;
    if (v >= End) return std::numeric_limits<s64>::max();
    return v < -End ? std::numeric_limits<s64>::min() : static_cast<s64>(v);
}

int ToInt(double v) {
    if (std::isnan(v)) return 0;
    return static_cast<int>(std::clamp<double>(v, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    constexpr std::string_view Blanks = " \t\r\n\v\f";
    size_t first = text.find_first_not_of(Blanks);
    if (first == text.npos) return {};
    text = text.substr(first, text.find_last_not_of(Blanks) + 1 - first);
    // from_chars knows no plus sign. "+5" is read as 5, while "+-5" keeps its plus and fails.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T value{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // from_chars stops quietly at the first foreign character, so "12px" is refused only by
    // comparing the end.
    if (error != std::errc() || end != text.data() + text.size()) return {};
    if constexpr (std::is_floating_point_v<T>)
        if (!std::isfinite(value)) return {};  // "inf" and "nan" are words, not numbers
    return value;
}
// The template's body is visible only in this file, so a further type needs a line here to link.
template std::optional<signed char> ParseNumber(std::string_view);
template std::optional<unsigned char> ParseNumber(std::string_view);
template std::optional<short> ParseNumber(std::string_view);
template std::optional<unsigned short> ParseNumber(std::string_view);
template std::optional<int> ParseNumber(std::string_view);
template std::optional<unsigned> ParseNumber(std::string_view);
template std::optional<long> ParseNumber(std::string_view);
template std::optional<unsigned long> ParseNumber(std::string_view);
template std::optional<long long> ParseNumber(std::string_view);
template std::optional<unsigned long long> ParseNumber(std::string_view);
template std::optional<float> ParseNumber(std::string_view);
template std::optional<double> ParseNumber(std::string_view);

// The width counts digits without the sign: 5, negative, with width 3 gives "-005".
std::string PadDigits(u64 magnitude, bool isNegative, int width) {
    std::string digits = std::to_string(magnitude);
    size_t missing = width > static_cast<int>(digits.size()) ? width - digits.size() : 0;
    return (isNegative ? "-" : "") + std::string(missing, '0') + digits;
}

std::string SignedFormat(s64 v) { return v == 0 ? "" : (v > 0 ? "+" : "") + std::to_string(v); }

}  // namespace engine
