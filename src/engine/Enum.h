// Enumerations of 32 bits whose member names can be read as text.
//
//     ENUM(Rarity, None = 0, Star_1, Star_2);                          // in a namespace
//     class Window { MEMBER_ENUM(STATE, NONE = -1, IN, LOOP, OUT); };  // in a class
//
// A value is a number, an earlier member's name, or a sum, difference, union (|) or shift of such.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

struct EnumInfo {
    struct Member {
        std::string_view name;
        int value;
    };
    std::vector<Member> members;
    explicit EnumInfo(std::string_view declaration);
    std::string NameOf(int value) const;                    // the first member's name, or the number when none has the value
    std::optional<int> Parse(std::string_view text) const;  // a member's name, or a number
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) { EnumText(e); };

template <NamedEnum E>
const EnumInfo& InfoOf() {
    static const EnumInfo info(EnumText(E{}));
    return info;
}

}  // namespace engine

#define ENUM(Name, ...)                    \
    enum class Name : int { __VA_ARGS__ }; \
    constexpr std::string_view EnumText(Name) { return #__VA_ARGS__; }

#define MEMBER_ENUM(Name, ...)             \
    enum class Name : int { __VA_ARGS__ }; \
    friend constexpr std::string_view EnumText(Name) { return #__VA_ARGS__; }

template <engine::NamedEnum E>
std::string NameOf(E e) {
    return engine::InfoOf<E>().NameOf(static_cast<int>(e));
}
template <engine::NamedEnum E>
std::optional<E> ParseEnum(std::string_view text) {
    auto v = engine::InfoOf<E>().Parse(text);
    return v ? std::optional<E>(static_cast<E>(*v)) : std::nullopt;
}
// A member used as a position in a list, or as its number.
template <class E>
    requires std::is_enum_v<E>
constexpr int Idx(E e) {
    return static_cast<int>(e);
}
