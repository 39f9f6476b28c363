#include "TestWorld.h"
#include "assets/AssetBundleManifest.h"
#include "assets/CRCList.h"
#include "assets/Quorx.h"

using namespace AssetBundles::Manager;

TEST(CRCList, IsReadWholeOrReportedDamaged) {
    struct Case {
        std::string text;
        bool isRead;
        size_t entries;
    };
    for (auto& c : std::vector<Case>{
             {"a,10,1\nb,20,4294967295\nsum,30\n", true, 2},
             {"a,10,1\nb,20,2\nsum,30", true, 2},
             {"a, 10 ,1\r\nb,20,2\r\nsum,30\r\n", true, 2},
             {"sum,0\n", true, 0},
             {"a,2147483647,1\nb,1,2\nsum,-2147483648\n", true, 2},
             {"a,10,1\nb,20,2\nsum,31\n", false, 2},
             {"a,10,1\nb,20\nsum,10\n", false, 1},
             {"a,10,1\na,10,1\nsum,20\n", false, 1},
             {"a,ten,1\nsum,0\n", false, 0},
             {"a,10,4294967296\nsum,10\n", false, 0},
             {"a,10,1\nsum\n", false, 1},
             {"a,10,1\n", false, 0},
             {"sum,0", false, 0},
             {"", false, 0},
         }) {
        CRCList list;
        EXPECT_EQ(list.Read(c.text), c.isRead) << c.text;
        EXPECT_EQ(size_t(list.Find("a") != nullptr) + (list.Find("b") != nullptr), c.entries) << c.text;
    }
}

TEST(AssetBundleManifest, FindsVersionsWhateverTheLetterCase) {
    auto manifest = AssetBundleManifest::Read("ui/a.bytes\t12\nui/b.bytes\t34\n");
    ASSERT_TRUE(manifest);
    EXPECT_EQ(manifest->GetAssetBundleHash("UI/B.bytes"), "34");
    EXPECT_EQ(manifest->GetAssetBundleHash("ui/c.bytes"), "");
    for (const char* damaged : {"ui/a.bytes\t12", "ui/a.bytes\n", "a\t1\nA\t2\n", "a\t1\t2\n"})
        EXPECT_FALSE(AssetBundleManifest::Read(damaged)) << damaged;
    EXPECT_TRUE(AssetBundleManifest::Read(""));
}

TEST(Quorx, ScramblesNames) {
    EXPECT_EQ(Quorx::EncryptAsciiString("abc"), "616365");
    EXPECT_EQ(Quorx::EncryptAsciiString(std::string(3, '\xfe')), "feff100");
    struct Case {
        const char *scrambled, *plain;
    };
    for (auto& c : std::vector<Case>{{"", ""}, {"616365", "abc"}, {"6F6f", "on"}, {"616", "616"}, {"zz", "zz"}})
        EXPECT_EQ(Quorx::DecryptAsciiString(c.scrambled), c.plain);
    EXPECT_TRUE(Logged(">616"));
}
