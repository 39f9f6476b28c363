#include "core/TimeText.h"

#include <gtest/gtest.h>

namespace {

TEST(TimeText, RemainingTimes) {
    struct {
        TimeSpan left;
        const char *unit, *bid, *goods, *payment, *minutes;
    } cases[] = {
        {{2, 5, 7, 9}, "2日", "2<size=20>d</size> 05:07", "2<size=18>d</size> 05:07", "53:07:09", "3187:09"},
        {{1, 0, 0, 0}, "1日", "1<size=20>d</size> 00:00", "1<size=18>d</size> 00:00", "24:00:00", "1440:00"},
        {{0, 23, 59, 59}, "23時間", "23:59:59", "23:59", "23:59:59", "1439:59"},
        {{0, 0, 59, 0}, "59分", "00:59:00", "00:59", "00:59:00", "59:00"},
        {{0, 0, 0, 30}, "0分", "00:00:30", "00:00", "00:00:30", "00:30"},
        {{0, 0, -5, -30}, "0分", "00:00:00", "00:00", "00:00:00", "00:00"},
        {{-2, -3, 0, 0}, "0分", "00:00:00", "00:00", "00:00:00", "00:00"},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.payment);
        EXPECT_EQ(LargestUnit(c.left), c.unit);
        EXPECT_EQ(ClockText(c.left, 20, true), c.bid);
        EXPECT_EQ(ClockText(c.left, 18, false), c.goods);
        EXPECT_EQ(ClockText(c.left, 0, true), c.payment);
        EXPECT_EQ(MinuteText(c.left), c.minutes);
    }
}

TEST(TimeText, Periods) {
    DateTime from(2021, 1, 5, 4), to(2021, 1, 31, 9, 5);
    EXPECT_EQ(PeriodText(from, to), "2021/01/05～2021/01/31 09:05");
    EXPECT_EQ(PeriodText(from, to, " ～ "), "2021/01/05 ～ 2021/01/31 09:05");
    EXPECT_FALSE(IsHiddenPeriod(from.AddSeconds(1), to));
    EXPECT_TRUE(IsHiddenPeriod(from.AddSeconds(1), to.AddSeconds(1)));
}

}  // namespace
