// Texts put together from parts: Str("Lv", level, '/', max). Enums give their member's name.
#pragma once
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/Enum.h"
#include "engine/Values.h"

namespace engine {

std::string FormatFloat(double v);  // shortest general form with 7 significant digits and '.', as in "0.5"

inline void AppendPart(std::string& to, std::string_view v) { to += v; }
inline void AppendPart(std::string& to, const char* v) { to += v; }
inline void AppendPart(std::string& to, char v) { to += v; }
inline void AppendPart(std::string& to, bool v) { to += v ? "True" : "False"; }
template <class T>
    requires(std::is_integral_v<T> && !std::is_same_v<T, bool> && !std::is_same_v<T, char>)
void AppendPart(std::string& to, T v) {
    to += std::to_string(v);
}
template <class T>
    requires std::is_floating_point_v<T>
void AppendPart(std::string& to, T v) {
    to += FormatFloat(v);
}
template <class E>
    requires std::is_enum_v<E>
void AppendPart(std::string& to, E v) {
    if constexpr (NamedEnum<E>) to += NameOf(v);
    else to += std::to_string(static_cast<std::underlying_type_t<E>>(v));
}

}  // namespace engine

template <class... A>
std::string Str(const A&... parts) {
    std::string text;
    (engine::AppendPart(text, parts), ...);
    return text;
}
