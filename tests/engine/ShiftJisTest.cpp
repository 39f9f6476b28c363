#include "engine/ShiftJis.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(ShiftJis, ConvertsBothWays) {
    struct {
        const char *bytes, *text;
    } const cases[] = {
        {"\x89\xF6\x8F\x62 A\\", "怪獣 A\\"},
        {"\xB6\xDE", "ｶﾞ"},
        {"\x81\x60\x81\x7C", "～－"},  // where the plain standard and the code page differ
        {"\x87\x40", "①"},             // only the code page has it
    };
    for (auto& c : cases) {
        EXPECT_EQ(FromShiftJis(c.bytes), c.text);
        EXPECT_EQ(ToShiftJis(c.text), c.bytes);
    }
}

TEST(ShiftJis, GoesOnBehindWhatItCannotConvert) {
    EXPECT_EQ(FromShiftJis("a\xFF\x89\xF6"), "a\uFFFD怪");
    EXPECT_EQ(FromShiftJis("a\x89"), "a\uFFFD");
    EXPECT_EQ(ToShiftJis("a\U0001F600\xFF怪"), "a??\x89\xF6");
}
