#include "player/localsave/TagText.h"

#include "engine/TextUtil.h"

namespace TagText {
namespace {

// The separators, and the sign that begins an escape itself. Commas are the store's own separator, which it escapes.
constexpr std::pair<std::string_view, std::string_view> Escapes[] = {{"<_e", "<_e0]"}, {"&", "<_e2]"}, {"+", "<_e3]"}};

std::string Replace(const std::string& text, bool isEncoding) {
    std::string out;
    for (size_t i = 0; i < text.size();) {
        std::string_view rest = std::string_view(text).substr(i), with = rest.substr(0, 1);
        size_t length = 1;
        for (auto& [plain, escaped] : Escapes)
            if (rest.starts_with(isEncoding ? plain : escaped)) {
                with = isEncoding ? escaped : plain;
                length = (isEncoding ? plain : escaped).size();
                break;
            }
        out += with;
        i += length;
    }
    return out;
}

}  // namespace

std::string Encode(const std::string& text) { return Replace(text, true); }
std::string Decode(const std::string& text) { return Replace(text, false); }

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
