// Every quest that can be listed, one row for each difficulty, and the trees in which the quest screens show them.
#pragma once
#include "engine/Fields.h"
#include "engine/OrderedMap.h"
#include "engine/Values.h"
#include "masterdata/enums/QuestKind.h"

template <class T>
class Table;

namespace DB {

struct DBQuestHeadline {
    u64 m_QuestID = 0;
    u64 m_EventID = 0;        // 0: none
    u64 m_LeaderCharaID = 0;  // the kaiju shown as its opponent
    std::string m_Title;      // the first one of an episode titles that too
    std::string m_OpenDay;    // seven binary digits, from Sunday to Saturday; "0": every day
    std::string m_BannerImagePath;
    bool m_IsDebug = false;  // listed in debug mode only
    bool m_IsBoost = false;  // can be played boosted
    FIELDS(m_QuestID, m_EventID, m_LeaderCharaID, m_Title, m_OpenDay, m_BannerImagePath, m_IsDebug, m_IsBoost)
};

// What the digits of a quest id tell: KK CCC EEE BB D. Global::GetQuestKindFromQuestId answers the kind alone, of longer ids too.
struct QuestNumbers {
    QuestKind kind;
    int chapter, episode, battle, difficulty;
    u64 episodeId, battleId;  // what all quests of the episode and all difficulties of the battle have in common
    u64 kaijuId;              // whose DNA is searched for there
    constexpr explicit QuestNumbers(u64 questID)
        : kind(static_cast<QuestKind>(questID / 1'000'000'000 % 100)),
          chapter(static_cast<int>(questID / 1'000'000 % 1000)),
          episode(static_cast<int>(questID / 1000 % 1000)),
          battle(static_cast<int>(questID / 10 % 100)),
          difficulty(static_cast<int>(questID % 10)),
          episodeId(questID / 1000),
          battleId(questID / 10),
          kaijuId(episodeId % 1'000'000) {}
};

struct DBQuestBattle {
    List<Row<DBQuestHeadline>> m_DifficultyList;
};
struct DBQuestEpisode {
    Prop<std::string> Title;
    OrderedMap<int, DBQuestBattle> m_BattleList;  // by battle number
};
struct DBQuestChapter {
    Prop<std::string> Title;
    OrderedMap<int, DBQuestEpisode> m_EpisodeList;  // by episode number
};

// A view of the table, which must outlive it. Everything comes in table order.
struct DBQuestHeadlineList {
    using Chapters = OrderedMap<int, DBQuestChapter>;  // by chapter number

    explicit DBQuestHeadlineList(const Table<DBQuestHeadline>& rows) : m_Rows(&rows) {}
    const Table<DBQuestHeadline>& DataList() const { return *m_Rows; }
    Row<DBQuestHeadline> GetHeadlineByQuestID(u64 questID) const;
    // With ignoreDifficulty only the first row of each battle.
    List<Row<DBQuestHeadline>> GetHeadlinesByEventID(u64 eventID, bool ignoreDifficulty) const;

    Chapters GetMainQuestList() const { return CreateQuestList(QuestKind::Main, "ACT "); }
    Chapters GetTowerQuestList() const { return CreateQuestList(QuestKind::Tower, ""); }
    Chapters GetFactorQuestList() const { return CreateQuestList(QuestKind::Factor, ""); }
    Chapters CreateQuestList(QuestKind targetKind, const std::string& attachTitle) const;  // which stands before the chapter's number

private:
    const Table<DBQuestHeadline>* m_Rows;
};

}  // namespace DB
