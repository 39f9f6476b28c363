#include "engine/Phrase.h"

#include <cstdlib>

namespace engine {

// Of several settings the first that is there counts, as in other programs.
static bool IsPlayerJapanese() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* locale = std::getenv(name); locale && *locale) return std::string_view(locale).starts_with("ja");
    return false;
}

std::string Phrase::Fill(const std::vector<std::string>& parts) const {
    std::string text = IsPlayerJapanese() ? m_Japanese : m_English;
    size_t at = 0;
    for (auto& part : parts) {
        at = text.find("{}", at);
        if (at == text.npos) break;
        text.replace(at, 2, part);
        at += part.size();
    }
    return text;
}

}  // namespace engine
