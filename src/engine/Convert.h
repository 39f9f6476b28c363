// Numbers to numbers and numbers to text, as the game's rules expect them.
#pragma once
#include <concepts>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Values.h"

namespace engine {

// Cut toward zero. What the type cannot hold becomes its nearest end; not-a-number becomes 0.
s64 ToInt64(double v);
int ToInt(double v);
inline int ToInt(float v) { return ToInt(static_cast<double>(v)); }

// The lower half of an id, read with its sign.
constexpr int LowInt(u64 v) { return static_cast<int>(static_cast<u32>(v)); }

// The whole text as a number. Blanks and line ends around it are accepted; letters, an empty text or
// a value that the type cannot hold give none.
template <class T>
std::optional<T> ParseNumber(std::string_view text);

std::string PadDigits(u64 magnitude, bool isNegative, int width);
// At least `width` digits, filled up with zeros on the left; a minus sign stands before them.
template <std::integral T>
std::string PadLeft(T v, int width) {
    return v < T(0) ? PadDigits(0 - static_cast<u64>(v), true, width) : PadDigits(static_cast<u64>(v), false, width);
}

std::string SignedFormat(s64 v);  // "+5", "-5", and nothing for 0

}  // namespace engine

using engine::LowInt;
using engine::PadLeft;
using engine::ParseNumber;
using engine::SignedFormat;
using engine::ToInt;
using engine::ToInt64;
