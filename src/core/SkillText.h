// The markup of skill texts. Passages "<more=TITLE>...</more>" are not shown with the text but in a window of their own.
#pragma once
#include <string>
#include <string_view>

struct SkillText {
    std::string plain;  // without the passages
    std::string title;  // of the first passage
    std::string more;   // what the passages say
};
SkillText SplitSkillText(std::string_view text);
