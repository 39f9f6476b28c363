#include "TestWorld.h"
#include "engine/Device.h"
#include "engine/File.h"
#include "engine/Resources.h"
#include "masterdata/DBArena.h"
#include "masterdata/GameDataMgr.h"

using namespace DB;

namespace {

// The arena's two tables, in a content folder of their own.
struct MasterDataLoading : testing::Test {
    MasterDataLoading() { engine::MakeFolders(folder + "/masterdata"); }
    ~MasterDataLoading() override {
        engine::DeleteFolder(folder);
        engine::Resources::Open(folder);
    }
    void Write(const std::string& file, const std::string& text) { ASSERT_TRUE(engine::WriteFile(folder + "/masterdata/" + file, text)); }
    void Load(engine::Routine (GameDataMgr::*load)() = &GameDataMgr::InitAsync_Arena) {
        g_Lines.clear();
        engine::Resources::Open(folder);
        auto loading = (data.*load)();
        while (loading.Step()) Frames(1);
    }
    std::string folder = engine::Device::DataFolder() + "/masterdata_loading";
    GameDataMgr& data = *GameDataMgr::I();
};

}  // namespace

TEST_F(MasterDataLoading, JoinsTheFilesOfATableAndLeavesOutBadRows) {
    Write("DBArenaPointPatternList.tsv", "m_Id\tm_Name\tm_PointType\n7\t勝利\tWin\n8\t敗北\tNothing\n");
    Write("DBArenaPointPatternList_2.tsv", "m_Point\tm_Id\n30\t9\n40\t7\n");
    Write("DBArenaSpCharaList.tsv", "m_Id\n");
    Load();
    EXPECT_TRUE(data.IsInitialized_Arena());
    EXPECT_TRUE(Logged("masterdata/DBArenaPointPatternList.tsv:3: m_PointType: not understood: Nothing"));
    ASSERT_EQ(data.GetDBArenaPointPatternList().size(), 3u);
    EXPECT_EQ(data.GetDBArenaPointPattern(7)->m_Name, "勝利");  // the earlier file comes first
    EXPECT_EQ(data.GetDBArenaPointPattern(9)->m_Point, 30u);
    EXPECT_FALSE(data.GetDBArenaSpCharaList().IsNone());
}

TEST_F(MasterDataLoading, FailsWithoutATableAndTriesAgain) {
    Write("DBArenaPointPatternList.tsv", "m_Id\n7\n");
    Load();
    EXPECT_FALSE(data.IsInitialized_Arena());
    EXPECT_TRUE(Logged("Failed to load DBPack:masterdata/DBArenaSpCharaList"));

    Write("DBArenaSpCharaList.tsv", "\x01\x02 no table\n7\n");
    Load();
    EXPECT_FALSE(data.IsInitialized_Arena());
    EXPECT_TRUE(Logged("Invalid DBPack:masterdata/DBArenaSpCharaList"));

    Write("DBArenaSpCharaList.tsv", "m_Id\n5\n");
    Load();
    EXPECT_TRUE(data.IsInitialized_Arena());
    EXPECT_TRUE(data.GetDBArenaSpChara(5));
}

TEST_F(MasterDataLoading, EachBootLetsTheOtherGroupsLoadAnew) {
    Write("DBArenaPointPatternList.tsv", "m_Id\n7\n");
    Write("DBArenaSpCharaList.tsv", "m_Id\n5\n");
    Load();
    auto held = data.GetDBArenaSpChara(5);

    Write("DBArenaSpCharaList.tsv", "m_Id\n6\n");  // a resource update
    Load();
    EXPECT_TRUE(data.GetDBArenaSpChara(5));  // a loaded group is not loaded again

    Load(&GameDataMgr::InitAsync);
    EXPECT_FALSE(data.IsInitialized());  // none of its tables is there
    EXPECT_FALSE(data.IsInitialized_Arena());
    Load();
    EXPECT_FALSE(data.GetDBArenaSpChara(5));
    EXPECT_TRUE(data.GetDBArenaSpChara(6));
    EXPECT_EQ(held->m_Id, 5u);  // still readable
}
