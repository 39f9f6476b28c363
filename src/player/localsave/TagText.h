// Whole records as one text, as the store keeps them: "[no]&3&[name]&Plains&[pos]&1+2+3". Numbers stand as they are, free
// text is escaped. The commas in it are left to the store, which separates its own fields by them.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Convert.h"
#include "engine/Str.h"

namespace TagText {

// Free text without the given separators, of ",&+". "<_e1]" stands for the first of them, and so on; a text that holds
// such a sign itself comes back as it was.
std::string Encode(std::string_view text, std::string_view separators = "&+");
std::string Decode(std::string_view text, std::string_view separators = "&+");

inline void Append(std::string& text, char separator, std::string_view part) {
    if (!text.empty()) text += separator;
    text += part;
}
template <class V>
void Add(std::string& text, std::string_view tag, const V& value) {
    Append(text, '&', tag);
    text += Str('&', value);
}
// Left out when there is nothing to say.
void AddText(std::string& text, std::string_view tag, const std::string& value);

// The parts of a list value: "1+2+3".
template <class... V>
std::string Joined(const V&... values) {
    std::string list;
    (Append(list, '+', Str(values)), ...);
    return list;
}

// A text's fields by twos. None when one is left over, as in an empty text.
using Pairs = std::vector<std::pair<std::string, std::string>>;
std::optional<Pairs> Read(const std::string& text, char separator = '&');

// 0 for what is no number of this type.
template <class T>
T Number(std::string_view text) {
    return ParseNumber<T>(text).value_or(T{});
}
// All numbers of a list value. Empty when the text is.
template <class T>
std::vector<T> Numbers(const std::string& text);

}  // namespace TagText
