#include "core/TimeText.h"

#include <algorithm>

#include "engine/Str.h"

namespace {
std::string TwoDigits(int number) { return Str(number < 10 ? "0" : "", number); }
}  // namespace

std::string PeriodText(const DateTime& from, const DateTime& to, std::string_view between) {
    return Str(from.Format("yyyy/MM/dd"), between, to.Format("yyyy/MM/dd HH:mm"));
}
bool IsHiddenPeriod(const DateTime& from, const DateTime& to) { return from.Second() == 1 && to.Second() == 1; }

std::string LargestUnit(TimeSpan left) {
    if (left.Days() >= 1) return Str(left.Days(), "日");
    if (left.Hours() >= 1) return Str(left.Hours(), "時間");
    return Str(std::max(left.Minutes(), 0), "分");
}

std::string ClockText(TimeSpan left, int daySize, bool withSeconds) {
    left = std::max(left, TimeSpan());
    bool hasDays = daySize > 0 && left.Days() >= 1;
    std::string text = hasDays ? Str(left.Days(), "<size=", daySize, ">d</size> ") : "";
    int hours = daySize > 0 ? left.Hours() : 24 * left.Days() + left.Hours();
    text += TwoDigits(hours) + ":" + TwoDigits(left.Minutes());
    return withSeconds && !hasDays ? text + ":" + TwoDigits(left.Seconds()) : text;
}

std::string MinuteText(TimeSpan left) {
    left = std::max(left, TimeSpan());
    return TwoDigits(static_cast<int>(left.TotalMinutes())) + ":" + TwoDigits(left.Seconds());
}

EndText EndOf(const DateTime& end, const DateTime& now, bool isLeftTime) {
    if (isLeftTime) return {"のこり時間", ClockText(end - now, 20, true)};
    return {"終了日時", end.Format("yyyy/MM/dd HH:mm")};
}
