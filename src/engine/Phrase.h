// What the terminal itself says, beside the game's own texts: in Japanese or in English, as the player's locale asks for.
//
//     constexpr Phrase Fits{"{} fits {} things here", "「{}」はここに{}つあります"};
//     Fits("START", 2)
#pragma once
#include <string>
#include <vector>

#include "engine/Str.h"

namespace engine {

class Phrase {
public:
    constexpr Phrase(const char* english, const char* japanese) : m_English(english), m_Japanese(japanese) {}
    template <class... A>
    std::string operator()(const A&... parts) const {  // in the place of each {}
        return Fill({Str(parts)...});
    }

private:
    std::string Fill(const std::vector<std::string>& parts) const;
    const char *m_English, *m_Japanese;
};

}  // namespace engine
