#include "player/localsave/TagText.h"

#include "engine/TextUtil.h"

namespace TagText {
namespace {

constexpr std::string_view Sign = "<_e", Escaped = "<,&+";  // by the digit of their escape; the first is the sign's

// What the escape at the start of the text stands for, or -1.
int CodeAt(std::string_view text, std::string_view separators) {
    if (text.size() < 5 || !text.starts_with(Sign) || text[4] != ']' || text[3] < '0' || text[3] > '3') return -1;
    int code = text[3] - '0';
    return code == 0 || separators.find(Escaped[static_cast<size_t>(code)]) != separators.npos ? code : -1;
}

}  // namespace

std::string Encode(std::string_view text, std::string_view separators) {
    std::string out;
    for (size_t i = 0; i < text.size(); ++i) {
        bool isSign = CodeAt(text.substr(i), separators) >= 0;
        if (isSign || separators.find(text[i]) != separators.npos) {
            out += Str(Sign, isSign ? 0 : Escaped.find(text[i]), ']');
            if (isSign) i += Sign.size() - 1;
        } else out += text[i];
    }
    return out;
}
std::string Decode(std::string_view text, std::string_view separators) {
    std::string out;
    for (size_t i = 0; i < text.size(); ++i) {
        int code = CodeAt(text.substr(i), separators);
        if (code < 0) {
            out += text[i];
            continue;
        }
        if (code == 0) out += Sign;
        else out += Escaped[static_cast<size_t>(code)];
        i += 4;
    }
    return out;
}

void AddText(std::string& text, std::string_view tag, const std::string& value) {
    if (!value.empty()) Add(text, tag, Encode(value));
}

std::optional<Pairs> Read(const std::string& text, char separator) {
    auto fields = engine::Split(text, separator);
    if (fields.size() % 2 != 0) return std::nullopt;
    Pairs pairs;
    for (size_t i = 0; i < fields.size(); i += 2) pairs.emplace_back(fields[i], fields[i + 1]);
    return pairs;
}

template <class T>
std::vector<T> Numbers(const std::string& text) {
    std::vector<T> numbers;
    for (auto& item : engine::Split(text, '+'))
        if (!item.empty()) numbers.push_back(Number<T>(item));
    return numbers;
}
template std::vector<s32> Numbers(const std::string&);
template std::vector<u64> Numbers(const std::string&);

}  // namespace TagText
