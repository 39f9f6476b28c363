#include "masterdata/DBQuestHeadline.h"

#include <unordered_set>

#include "masterdata/TableSource.h"

static const LoadedTable<DB::DBQuestHeadline> s_Quests("DBQuestHeadlineList");

namespace DB {

Row<DBQuestHeadline> DBQuestHeadlineList::GetHeadlineByQuestID(u64 questID) const {
    return DataList().First<&DBQuestHeadline::m_QuestID>(questID);
}

List<Row<DBQuestHeadline>> DBQuestHeadlineList::GetHeadlinesByEventID(u64 eventID, bool ignoreDifficulty) const {
    auto quests = DataList().All<&DBQuestHeadline::m_EventID>(eventID);
    std::unordered_set<u64> battles;
    if (ignoreDifficulty)
        std::erase_if(quests, [&](auto quest) { return !battles.insert(QuestNumbers(quest->m_QuestID).battleId).second; });
    return quests;
}

DBQuestHeadlineList::Chapters DBQuestHeadlineList::CreateQuestList(QuestKind targetKind, const std::string& attachTitle) const {
    Chapters chapters;
    for (Row<DBQuestHeadline> quest : DataList()) {
        QuestNumbers number(quest->m_QuestID);
        if (number.kind != targetKind) continue;
        auto& chapter = chapters[number.chapter];
        if (chapter.m_EpisodeList.IsEmpty()) chapter.Title(Str(attachTitle, number.chapter));
        auto& episode = chapter.m_EpisodeList[number.episode];
        if (episode.m_BattleList.IsEmpty()) episode.Title(quest->m_Title);
        episode.m_BattleList[number.battle].m_DifficultyList.push_back(quest);
    }
    return chapters;
}

}  // namespace DB

DB::DBQuestHeadlineList GameDataMgr::GetDBQuestHeadlineList() const { return DB::DBQuestHeadlineList(GetTable<DB::DBQuestHeadline>()); }
