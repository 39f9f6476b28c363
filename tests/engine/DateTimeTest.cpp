/*
 * Checks dates and spans: reading them from numbers and patterns, calendar arithmetic and the
 * system clock. Callers must tell three answers to bad input apart: FromNumber gives MinValue,
 * Parse gives no value and the constructor throws. Sums that leave the calendar stop at its
 * limits.
 */
#include "engine/DateTime.h"

#include <gtest/gtest.h>

TEST(DateTime, ReadsServerNumbers) {
    // The digits are year, month, day, hour, minute and second in turn: 2024 02 29 23 59 58.
    DateTime d = DateTime::FromNumber(20240229235958);
    EXPECT_EQ(d, DateTime(2024, 2, 29, 23, 59, 58));
    EXPECT_EQ(d.ToNumber(), 20240229235958u);
    EXPECT_EQ(d.DayOfWeek(), 4);  // a Thursday
    EXPECT_EQ(d.Date().ToNumber(), 20240229000000u);
    // Zero, 29 February of a common year, hour 24, month 13, a number that is one digit short and
    // one far too long.
    for (u64 bad : {u64(0), u64(20230229000000), u64(20240101240000), u64(20241301000000), u64(2024010100000), ~u64(0)})
        EXPECT_EQ(DateTime::FromNumber(bad), DateTime::MinValue()) << bad;
}

TEST(DateTime, FormatsAndParsesByPattern) {
    DateTime d(2024, 3, 5, 7, 8, 9);
    struct {
        const char *pattern, *text;
        // True when the pattern holds all fields down to the second. Otherwise the parsed date
        // differs from d, though it still formats to the same text.
        bool isWhole;
    } const cases[] = {
        {"yyyy/MM/dd HH:mm:ss", "2024/03/05 07:08:09", true},
        {"yyyyMMddHHmmss", "20240305070809", true},
        {"HH:mm", "07:08", false},
        {"MM/dd", "03/05", false},
        {"\n報酬受け取り期限:yyyy/MM/ddまで", "\n報酬受け取り期限:2024/03/05まで", false},
    };
    for (auto& c : cases) {
        EXPECT_EQ(d.Format(c.pattern), c.text);
        auto parsed = DateTime::Parse(c.text, c.pattern);
        ASSERT_TRUE(parsed) << c.text;
        EXPECT_EQ(parsed->Format(c.pattern), c.text);
        EXPECT_EQ(*parsed == d, c.isWhole) << c.text;
    }
    // The text must fit the pattern exactly: the full number of digits, no blanks around it, no
    // sign, and a date that exists.
    for (const char* bad : {"", "2024/3/05", "2024/03/05 ", " 2024/03/05", "2024-03-05", "2024/02/30", "0000/01/01", "2024/03/+5"})
        EXPECT_FALSE(DateTime::Parse(bad, "yyyy/MM/dd")) << bad;
}

TEST(DateTime, SpansAreCutTowardZero) {
    // The span is -25.5 hours, which splits into -1 day, -1 hour and -30 minutes. Rounding down
    // would give -2 days instead.
    TimeSpan late = DateTime(2024, 3, 1) - DateTime(2024, 3, 2, 1, 30, 0);
    EXPECT_EQ(late.Days(), -1);
    EXPECT_EQ(late.Hours(), -1);
    EXPECT_EQ(late.Minutes(), -30);
    EXPECT_EQ(late.TotalHours(), -25.5);
    EXPECT_LT(late, TimeSpan());
}

TEST(DateTime, AddsWithinTheCalendar) {
    // 2024 has a 29 February, so two days after the 28th is 1 March.
    EXPECT_EQ(DateTime(2024, 2, 28).AddDays(2), DateTime(2024, 3, 1));
    EXPECT_EQ(DateTime(2024, 1, 1).AddMinutes(-0.5), DateTime(2023, 12, 31, 23, 59, 30));
    EXPECT_EQ(DateTime::MinValue().AddDays(-1), DateTime::MinValue());
    EXPECT_EQ(DateTime(2024, 1, 1).AddDays(1e300), DateTime::MaxValue());
    EXPECT_EQ(DateTime::MaxValue().Format("yyyy/MM/dd HH:mm:ss"), "9999/12/31 23:59:59");
    EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
}

TEST(DateTime, SystemClockIsLocal) {
    auto zone = getenv("TZ");
    // This is a copy, since setenv may change the text that getenv points to.
    std::string before = zone ? zone : "";
    // The sign in TZ counts the other way round: JST-9 is nine hours ahead of UTC. The tzset call
    // makes the C library take up the new value.
    setenv("TZ", "JST-9", 1), tzset();
    DateTime japan = DateTime::SystemNow();
    setenv("TZ", "UTC", 1), tzset();
    DateTime utc = DateTime::SystemNow();
    // A variable that was not set is removed again and not left empty, so later tests find the
    // zone as it was.
    zone ? setenv("TZ", before.c_str(), 1) : unsetenv("TZ");
    tzset();
    EXPECT_EQ(japan.Kind(), DateTime::KIND::Local);
    // The two readings are taken one after the other, so a tenth of an hour is allowed between
    // them.
    EXPECT_NEAR((japan - utc).TotalHours(), 9, 0.1);
    EXPECT_GE(utc.Year(), 2024);
}
