#include <gtest/gtest.h>

#include "engine/Log.h"
#include "masterdata/DBMarketWords.h"
#include "masterdata/DBSubdueEvent.h"
#include "masterdata/DBTower.h"
#include "masterdata/DBTutorial.h"
#include "masterdata/GameDataMgr.h"
#include "masterdata/HelpData.h"
#include "masterdata/HelpDataList.h"
#include "masterdata/Ids.h"
#include "masterdata/ToneData.h"

namespace {

struct GameDataMgrTest : testing::Test {
    ~GameDataMgrTest() override { engine::ResetSingletons(); }
    GameDataMgr& m_Data = *GameDataMgr::I();
};

}  // namespace

TEST_F(GameDataMgrTest, EnemiesAreFoundThroughTheRecordOfTheirEvent) {
    EXPECT_TRUE(m_Data.GetDBSubdueEventEnemyList(7).empty());
    m_Data.SetTable<DB::DBSubdueEvent>({{.m_Id = 1, .m_EventId = 7}, {.m_Id = 2, .m_EventId = 7}});
    m_Data.SetTable<DB::DBSubdueEventEnemy>({{.m_Id = 10, .m_SubdueEventId = 1, .m_EnemyId = 30},
                                             {.m_Id = 11, .m_SubdueEventId = 7, .m_EnemyId = 31},
                                             {.m_Id = 12, .m_SubdueEventId = 2, .m_EnemyId = 32},
                                             {.m_Id = 13, .m_SubdueEventId = 1, .m_EnemyId = 30}});
    EXPECT_EQ(Ids(m_Data.GetDBSubdueEventEnemyList(7)), (U64s{10, 13}));
    EXPECT_EQ(m_Data.GetDBSubdueEventEnemyIdList(7), (U64s{30, 30}));
    EXPECT_TRUE(m_Data.GetDBSubdueEventEnemyIdList(1).empty());
}

TEST_F(GameDataMgrTest, TheAreasOfATowerComeLayerByLayer) {
    EXPECT_FALSE(m_Data.GetDBTower(1));
    EXPECT_TRUE(m_Data.GetDBTowerAreaList_TowerId(1).empty());
    m_Data.SetTable<DB::DBTowerLayer>({{.m_Id = 100, .m_TowerId = 1}, {.m_Id = 150, .m_TowerId = 2}, {.m_Id = 200, .m_TowerId = 1}});
    m_Data.SetTable<DB::DBTowerArea>({{.m_Id = 3, .m_TowerId = 1, .m_TowerLayerId = 200, .m_QuestId = 5},
                                      {.m_Id = 1, .m_TowerId = 1, .m_TowerLayerId = 100, .m_QuestId = 4},
                                      {.m_Id = 9, .m_TowerId = 1, .m_TowerLayerId = 150, .m_QuestId = 5},
                                      {.m_Id = 2, .m_TowerId = 1, .m_TowerLayerId = 100}});
    EXPECT_EQ(Ids(m_Data.GetDBTowerAreaList_TowerId(1)), (U64s{1, 2, 3}));
    EXPECT_EQ(Ids(m_Data.GetDBTowerAreaList_Questid(5)), (U64s{3, 9}));
}

TEST_F(GameDataMgrTest, HelpPagesKeepTheirOrderBelowEachCategory) {
    EXPECT_TRUE(m_Data.GetHelpDictionary().IsEmpty());
    m_Data.SetTable<HelpData>({{HelpBigCategory::Quest, "b", "1", "one", "key"},
                               {HelpBigCategory::Arena, "b", "2", "two"},
                               {HelpBigCategory::Quest, "a", "3", "three"},
                               {HelpBigCategory::Quest, "b", "4", "four", "key"}});
    std::string order;
    for (auto& [tab, big] : m_Data.GetHelpDictionary())
        for (auto& [name, middle] : big.m_MiddleCategoryList)
            for (auto& page : middle.m_SmallCategoryList) order += Str(tab, '/', name, '/', page.m_Title, '=', page.m_MainText, ' ');
    EXPECT_EQ(order, "Quest/b/1=one Quest/b/4=four Quest/a/3=three Arena/b/2=two ");
    EXPECT_EQ(m_Data.GetHelpData("key")->m_MainText, "one");
    EXPECT_FALSE(m_Data.GetHelpData("Key"));
}

TEST_F(GameDataMgrTest, AnUnknownToneIsLoggedOnceTonesAreLoaded) {
    std::string log;
    auto old = engine::log::SetSink([&](auto, std::string_view text, bool) { log += text; });
    EXPECT_FALSE(m_Data.GetSoundToneData("Decide"));
    EXPECT_EQ(log, "");
    m_Data.SetTable<Sound::ToneData>({{.m_ToneName = "Decide", .m_Volume = 0.5f}});
    EXPECT_EQ(m_Data.GetSoundToneData("Decide")->m_Volume, 0.5f);
    EXPECT_FALSE(m_Data.GetSoundToneData("decide"));
    EXPECT_EQ(log, "invalid sound tone name :decide");
    engine::log::SetSink(old);
}

TEST(ToneData, OfTwoWithOneNameTheFirstStays) {
    std::vector<Sound::ToneData> tones{{"a", "1"}, {"b", "2"}, {"a", "3"}};
    Sound::RemoveDuplicates(tones);
    ASSERT_EQ(tones.size(), 2u);
    EXPECT_EQ(tones[0].m_FilePath, "1");
    EXPECT_EQ(tones[1].m_FilePath, "2");
}

TEST_F(GameDataMgrTest, TutorialStepsAndIds) {
    m_Data.SetTable<DB::DBTutorial>({{11, TutorialStep::Market, 5}, {12, TutorialStep::Market, 6}});
    EXPECT_EQ(m_Data.GetDBTutorialId(TutorialStep::Market), 11u);
    EXPECT_EQ(m_Data.GetDBTutorialRewardId(TutorialStep::Market), 5u);
    EXPECT_EQ(m_Data.GetDBTutorialStep(12), TutorialStep::Market);
    EXPECT_EQ(m_Data.GetDBTutorialStep(13), TutorialStep::None);
    EXPECT_EQ(m_Data.GetDBTutorialRewardId(TutorialStep::Labo), 0u);
}

TEST(DBMarketWordsComparer, TheSmallestPriorityComesFirstAndNoneBeforeAll) {
    DB::DBMarketWords two{.m_Prio = 2}, five{.m_Prio = 5};
    Row<DB::DBMarketWords> none;
    auto compare = DB::DBMarketWordsComparer::Compare;
    EXPECT_EQ(compare(&five, &two), 1);
    EXPECT_EQ(compare(&two, &five), -1);
    EXPECT_EQ(compare(&two, &two), 0);
    EXPECT_EQ(compare(none, &two), -1);
    EXPECT_EQ(compare(&two, none), 1);
    EXPECT_EQ(compare(none, none), 0);
}
