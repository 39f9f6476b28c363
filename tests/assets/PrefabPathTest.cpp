#include <gtest/gtest.h>
#include "assets/PrefabPath.h"

using PrefabPath::Index;

TEST(PrefabPath, FindsRowsBothWays) {
    EXPECT_EQ(PrefabPath::GetPath(Index::UI_KaijuMarket_Bid_pfb_ui_KaijuMarket_BidRankTag_Others1),
              "UI/KaijuMarket/Bid/pfb_ui_KaijuMarket_BidRankTag_Others 1");
    EXPECT_EQ(PrefabPath::GetIndex("ui/common/LOAD/PFB_ui_load_BG"), Index::UI_Common_Load_pfb_ui_Load_bg);
    for (auto path : {"", "UI/Common/Load/pfb_ui_Load_bg.prefab", "UI/Common/Load/pfb_ui_Load_b"})
        EXPECT_EQ(PrefabPath::GetIndex(path), Index::Num) << path;
    EXPECT_EQ(PrefabPath::GetPath(Index::Num), "");
    EXPECT_EQ(PrefabPath::GetPath(static_cast<Index>(-1)), "");
}

// A row whose name and path have drifted apart would load another resource than the code says.
TEST(PrefabPath, NamesFollowPaths) {
    struct {
        std::string name, path;
    } rows[] = {
#define ROW(name, path) {#name, path},
#include "assets/PrefabPath.inc"
#undef ROW
    };
    for (auto& [name, path] : rows) {
        std::string expected;
        for (char c : path)
            if (c != ' ') expected += c == '/' ? '_' : c;
        EXPECT_EQ(name, expected);
    }
}
