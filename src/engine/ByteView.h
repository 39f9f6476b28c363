// Bytes that somebody else holds: a text, a string used as a buffer, a vector or span of u8.
#pragma once
#include <span>
#include <string_view>
#include <type_traits>

#include "engine/Values.h"

namespace engine {

class ByteView : public std::span<const u8> {
public:
    ByteView() = default;
    template <class T>
        requires std::is_convertible_v<const T&, std::string_view>
    ByteView(const T& text) : ByteView(std::string_view(text).data(), std::string_view(text).size()) {}
    template <class T>
        requires std::is_convertible_v<const T&, std::span<const u8>>
    ByteView(const T& bytes) : std::span<const u8>(bytes) {}
    ByteView(const void* p, size_t n) : std::span<const u8>(static_cast<const u8*>(p), n) {}

    std::string_view Chars() const { return {reinterpret_cast<const char*>(data()), size()}; }
};

}  // namespace engine
