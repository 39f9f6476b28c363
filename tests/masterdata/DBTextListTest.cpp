#include "masterdata/DBTextList.h"

#include <gtest/gtest.h>

#include "engine/Log.h"

namespace {
const DB::DBTextList s_List({{1, "a", "", "", ""},
                             {1, "b[LF]b", "", "", "0"},
                             {2, "c", "", "", "voice_c"},
                             {1, "d", "", "", "voice_d"},
                             {3, "e"},
                             {3, "f"},
                             {3, "g"},
                             {3, "h"}});
}

TEST(DBTextList, APageIsTheFirstRunOfItsRows) {
    EXPECT_EQ(s_List.GetCurrentLanguagePageText(1, 3), "a\nb\nb");
    EXPECT_EQ(s_List.GetPageVoiceToneName(1), "voice_d");  // the voice may come from further down
    EXPECT_TRUE(s_List.GetPageVoiceToneName(3).IsNone());
    EXPECT_TRUE(s_List.GetCurrentLanguagePageText(9, 3).IsNone());
    for (int outside : {-1, 8}) EXPECT_TRUE(s_List.GetCurrentLanguageText(outside).IsNone());
}

TEST(DBTextList, APageThatIsTooLongIsCutAndLogged) {
    int errors = 0;
    auto old = engine::log::SetSink([&](engine::log::Level level, auto, bool) { errors += level == engine::log::Level::Error; });
    EXPECT_EQ(s_List.GetCurrentLanguagePageText(3, 4), "e\nf\ng\nh");
    EXPECT_EQ(errors, 0);
    EXPECT_EQ(s_List.GetCurrentLanguagePageText(3, 3), "e\nf\ng");
    EXPECT_EQ(errors, 1);
    engine::log::SetSink(old);
}
