#include "masterdata/DBQuestHeadline.h"

#include <gtest/gtest.h>

#include "masterdata/Table.h"

using namespace DB;

namespace {

// "chapter key=title(episode key=title(battle key:titles of its difficulties))", in the order of the tree.
std::string Outline(const DBQuestHeadlineList::Chapters& chapters) {
    std::string text;
    for (auto& [chapterNo, chapter] : chapters) {
        text += Str(chapterNo, '=', chapter.Title(), '(');
        for (auto& [episodeNo, episode] : chapter.m_EpisodeList) {
            text += Str(episodeNo, '=', episode.Title(), '(');
            for (auto& [battleNo, battle] : episode.m_BattleList) {
                text += Str(battleNo, ':');
                for (auto quest : battle.m_DifficultyList) text += quest->m_Title;
            }
            text += ')';
        }
        text += ')';
    }
    return text;
}

std::string Titles(const List<Row<DBQuestHeadline>>& quests) {
    std::string text;
    for (auto quest : quests) text += quest->m_Title;
    return text;
}

}  // namespace

TEST(DBQuestHeadlineList, TreesKeepTheOrderOfTheTable) {
    Table<DBQuestHeadline> quests{{.m_QuestID = 1002001011, .m_Title = "a"},   {.m_QuestID = 1001002012, .m_Title = "b"},
                                  {.m_QuestID = 7002003011, .m_Title = "c"},   {.m_QuestID = 1001002011, .m_Title = "d"},
                                  {.m_QuestID = 1000001011, .m_Title = "e"},   {.m_QuestID = 1001001021, .m_Title = "f"},
                                  {.m_QuestID = 1001002011, .m_Title = "g"},   {.m_QuestID = 1001002021, .m_Title = "h"},
                                  {.m_QuestID = 101001002013, .m_Title = "i"}, {.m_QuestID = 11001002013, .m_Title = "no"}};
    DBQuestHeadlineList list(quests);
    EXPECT_EQ(Outline(list.GetMainQuestList()), "2=ACT 2(1=a(1:a))1=ACT 1(2=b(1:bdgi2:h)1=f(2:f))0=ACT 0(1=e(1:e))");
    EXPECT_EQ(Outline(list.GetTowerQuestList()), "2=2(3=c(1:c))");
    EXPECT_TRUE(list.GetFactorQuestList().IsEmpty());
    EXPECT_EQ(list.GetHeadlineByQuestID(1001002011)->m_Title, "d");
    EXPECT_FALSE(list.GetHeadlineByQuestID(1));
}

TEST(DBQuestHeadlineList, AnEventListsItsQuestsOrOneForEachBattle) {
    Table<DBQuestHeadline> quests{{.m_QuestID = 4001001012, .m_EventID = 7, .m_Title = "a"},
                                  {.m_QuestID = 4001001011, .m_EventID = 7, .m_Title = "b"},
                                  {.m_QuestID = 4001001021, .m_EventID = 7, .m_Title = "c"},
                                  {.m_QuestID = 1001001011, .m_Title = "d"}};
    DBQuestHeadlineList list(quests);
    EXPECT_EQ(Titles(list.GetHeadlinesByEventID(7, false)), "abc");
    EXPECT_EQ(Titles(list.GetHeadlinesByEventID(7, true)), "ac");
    EXPECT_EQ(Titles(list.GetHeadlinesByEventID(0, false)), "d");
    EXPECT_TRUE(list.GetHeadlinesByEventID(8, true).empty());
}
