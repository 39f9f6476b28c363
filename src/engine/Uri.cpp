#include "engine/Uri.h"

#include <algorithm>

#include "engine/TextUtil.h"

namespace engine {
namespace {

bool IsPlain(char c) { return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || Contains("-_.~", {&c, 1}); }

int HexValue(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    c |= 0x20;
    return c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
}

}  // namespace

std::string EscapeUri(std::string_view text) {
    constexpr std::string_view Digits = "0123456789ABCDEF";
    std::string escaped;
    escaped.reserve(text.size() + text.size() / 8);
    for (char c : text) {
        if (IsPlain(c)) escaped += c;
        else escaped += {'%', Digits[static_cast<unsigned char>(c) >> 4], Digits[c & 15]};
    }
    return escaped;
}

std::string UnescapeUri(std::string_view text) {
    std::string plain;
    plain.reserve(text.size());
    for (size_t i = 0; i < text.size(); ++i) {
        int high = text[i] == '%' && i + 2 < text.size() ? HexValue(text[i + 1]) : -1;
        int low = high < 0 ? -1 : HexValue(text[i + 2]);
        if (low >= 0) i += 2;
        plain += low < 0 ? text[i] : static_cast<char>(high * 16 + low);
    }
    return plain;
}

bool IsWebAddress(std::string_view address) {
    auto isBad = [](unsigned char c) { return c <= ' ' || c == 0x7F || c == '"' || c == '<' || c == '>' || c == '\\'; };
    std::string scheme = ToLower(address.substr(0, address.find("://")));
    if ((scheme != "http" && scheme != "https") || std::any_of(address.begin(), address.end(), isBad)) return false;
    auto host = address.substr(std::min(address.size(), scheme.size() + 3));
    return !host.empty() && !Contains("/?#:@", host.substr(0, 1));
}

}  // namespace engine
