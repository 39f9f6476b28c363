#include "quest/QuestRecords.h"

#include <algorithm>

#include "engine/TextUtil.h"
#include "outgame/OutGameTexts.h"

namespace OutGame {

void QuestCellData::SetTitleAddColorTag(const Text& title) {
    if (title.IsNone()) return;
    m_Title = title;
    for (const char* key : OutGameDef::S_COLOR_CHANGE_KEYS) m_Title = engine::ReplaceAll(m_Title, key, Str("<color=red>", key, "</color>"));
}

Text QuestCellData::GetTitleRemoveColorTag() const {
    auto title = engine::ReplaceAll(m_Title, "</color>", "");
    for (size_t at; (at = title.find("<color=")) != title.npos;) {
        auto end = title.find('>', at);
        if (end == title.npos) break;
        title.erase(at, end - at + 1);
    }
    return title;
}

bool QuestDifficultyCellData::IsAllCleared() const {
    return std::ranges::all_of(m_ChallengeData, [](auto& c) { return c.m_IsAchieve || c.m_ConditionalKind == WinConditionKind::None; });
}

}  // namespace OutGame
