#include "StartedClient.h"
#include "engine/Device.h"
#include "masterdata/DBItem.h"
#include "masterdata/GameDataMgr.h"

using engine::Driver;

namespace {

struct BootTest : StartedClient {
    BootTest() { engine::Resources::Open(ShippedFolder("content")); }
    GameDataMgr& data = *GameDataMgr::I();
};

TEST_F(BootTest, AsksAgainWithoutTablesAndTakesNewOnesFromTheServer) {
    AnswerResourceUrl(20210101000000);
    Scenes::Load("BootSequence");
    Answer("データのダウンロードができません。", "はい");  // the server has archives, but no table among them
    Driver::Wait(1);
    EXPECT_TRUE(Driver::Sees("データのダウンロードができません。"));
    EXPECT_FALSE(Driver::Sees("再起動してください"));
    archives.PutFolder(ShippedFolder("archives"));
    archives.Pack();
    Answer("リトライしますか？", "はい");
    ASSERT_TRUE(Driver::WaitUntil(&IsTitleReady));
    size_t count = data.GetDBItemList().size();
    EXPECT_GT(count, 0u);

    archives.Put("masterdata/DBItemList_2.tsv", "m_Id\tm_Name\n987654\t新しい石\n");
    archives.Pack();
    AnswerResourceUrl(20210116000000);
    Scenes::Load("BootSequence");
    Frames(2);
    ASSERT_TRUE(Driver::WaitUntil(&IsTitleReady));
    EXPECT_EQ(data.GetDBItemList().size(), count + 1);
    EXPECT_EQ(data.GetDBItem(987654)->m_Name, "新しい石");
}

TEST_F(BootTest, BeginsWithTheDevelopersToolsWhereASettingAsksForThem) {
    keys.Set("TEST_TOOLS", "true");
    AnswerResourceUrl(20210101000000);
    archives.PutFolder(ShippedFolder("archives"));
    archives.Pack();
    Scenes::Load("BootSequence");
    EXPECT_TRUE(Driver::WaitFor("開発ツール"));
}

}  // namespace
