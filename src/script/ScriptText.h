// Scripts as they are written by hand, turned into the stored form:
//
//     # Shows where quests begin.
//     object screen: SYSTEM
//     object icon: SPRITE UI/Icon/navi
//     page 1: 港に、大きな足跡が残っていた。 | vo_navi_01      the rows of a page stand below each other
//     end 90                                                  or "end never"; else it ends with its functions
//
//     function Step01
//         0 screen WaitSecond 0.5                             frame, resource, command, its fields
//         30 icon MovePos 0 1 0 IN 15
//
// "none" is no text and no resource; a text with blanks stands in quotes; fields of no use are left out.
#pragma once
#include <optional>

#include "masterdata/DBTextList.h"

namespace CommandScript {

struct WrittenScript {
    std::string bytes;  // in the stored form
    std::vector<DB::DBText> pages;
    std::optional<int> endFrame;  // negative: never; none: with its functions
};
bool IsScriptText(std::string_view bytes);
// What is wrong is reported as "file:line: what", and its line left out.
WrittenScript ReadScriptText(std::string_view text, const std::string& file, std::vector<std::string>& errors);

}  // namespace CommandScript
