/*
 * Checks the conversions between numbers and text: which values are cut or clamped, which texts
 * are refused and how numbers are written.
 */
#include "engine/Convert.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "engine/Str.h"

// Fractions are cut toward zero, values out of range go to the nearest limit and NaN gives 0. 3e9
// is too large for an int and becomes its maximum, but fits into 64 bits unchanged.
TEST(Convert, TruncatesAndClamps) {
    struct {
        double from;
        int to;
        s64 to64;
    } const cases[] = {
        {2.9, 2, 2},
        {-2.9, -2, -2},
        {3e9, std::numeric_limits<int>::max(), 3'000'000'000},
        {-1e30, std::numeric_limits<int>::min(), std::numeric_limits<s64>::min()},
        {INFINITY, std::numeric_limits<int>::max(), std::numeric_limits<s64>::max()},
        {std::nan(""), 0, 0},
    };
    for (auto& c : cases) {
        EXPECT_EQ(ToInt(c.from), c.to) << c.from;
        EXPECT_EQ(ToInt(static_cast<float>(c.from)), c.to) << c.from;
        EXPECT_EQ(ToInt64(c.from), c.to64) << c.from;
    }
    // Keeps the low 32 bits, FFFFFFFE, instead of clamping; read as a signed number they are -2.
    EXPECT_EQ(LowInt(0x1'FFFF'FFFEu), -2);
}

TEST(Convert, ParsesWholeTexts) {
    EXPECT_EQ(ParseNumber<int>(" -12\r\n"), -12);
    EXPECT_EQ(ParseNumber<int>("+7"), 7);
    EXPECT_EQ(ParseNumber<u64>("18446744073709551615"), ~u64(0));
    EXPECT_EQ(ParseNumber<float>("0.5"), 0.5f);
    EXPECT_EQ(ParseNumber<double>("-1e3"), -1000);
    // Blanks around a number are fine, but the rest must be one decimal number with at most one
    // sign. 2147483648 is one above the largest int.
    for (const char* bad : {"", " ", "12a", "1 2", "+-1", "++1", "2147483648", "0x10"}) EXPECT_FALSE(ParseNumber<int>(bad)) << bad;
    for (const char* bad : {"", "nan", "inf", "1e999", "1,5"}) EXPECT_FALSE(ParseNumber<double>(bad)) << bad;
    EXPECT_FALSE(ParseNumber<u32>("-1"));
    EXPECT_FALSE(ParseNumber<u8>("256"));
}

TEST(Convert, WritesNumbers) {
    EXPECT_EQ(PadLeft(7, 3), "007");
    // The width counts the digits and leaves out the sign.
    EXPECT_EQ(PadLeft(-7, 3), "-007");
    EXPECT_EQ(PadLeft(u64(12345), 3), "12345");
    // The smallest s64 has no positive counterpart in its own type, so plain negation cannot give
    // its digits.
    EXPECT_EQ(PadLeft(std::numeric_limits<s64>::min(), 1), "-9223372036854775808");
    // Zero gives an empty text, so only +5 and -5 remain.
    EXPECT_EQ(SignedFormat(5) + SignedFormat(0) + SignedFormat(-5), "+5-5");
}

TEST(Convert, WritesFloatsInShortForm) {
    struct {
        double value;
        // At most seven significant digits are kept, so 1234567.8 becomes 1234568. Minus zero
        // loses its sign.
        const char* text;
    } const cases[] = {{1, "1"}, {0.5, "0.5"}, {-0.0, "0"}, {0.1f, "0.1"}, {1234567.8, "1234568"}, {1.0 / 3, "0.3333333"}, {1e10, "1e+10"}};
    for (auto& c : cases) EXPECT_EQ(Str(c.value), c.text);
}
