#include "core/SkillText.h"

SkillText SplitSkillText(std::string_view text) {
    constexpr std::string_view Open = "<more=", Close = "</more>";
    SkillText parts;
    for (size_t open; (open = text.find(Open)) != text.npos;) {
        size_t title = open + Open.size(), titleEnd = text.find('>', title);
        if (titleEnd == text.npos) break;
        if (parts.title.empty()) parts.title = text.substr(title, titleEnd - title);
        size_t passage = titleEnd + 1, close = text.find(Close, passage);
        if (close == text.npos) break;
        parts.plain += text.substr(0, open);
        parts.more += text.substr(passage, close - passage);
        text.remove_prefix(close + Close.size());
    }
    parts.plain += text;
    return parts;
}
