// Periods and remaining times, as all screens write them.
#pragma once
#include <string>
#include <string_view>

#include "engine/DateTime.h"

std::string PeriodText(const DateTime& from, const DateTime& to, std::string_view between = "～");  // "2021/01/05～2021/01/31 12:00"
bool IsHiddenPeriod(const DateTime& from, const DateTime& to);  // the server marks those that nobody should read

// What is over reads as 0.
std::string LargestUnit(TimeSpan left);  // "3日", "5時間" or "59分"
// "2d 05:07", the d in the given size, or "05:07:09" on the last day. Without a size the hours go on: "53:07:09".
std::string ClockText(TimeSpan left, int daySize, bool withSeconds);
std::string MinuteText(TimeSpan left);  // "04:59", beyond an hour "75:00"

// When an auction ends: the time left, or the date, as the player likes it.
struct EndText {
    const char* title;
    std::string text;
};
EndText EndOf(const DateTime& end, const DateTime& now, bool isLeftTime);
