// Dates and times, counted in ticks of 100 nanoseconds since 0001-01-01 00:00:00. That first moment, the
// default value, stands for "no date".
#pragma once
#include <compare>
#include <ctime>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Values.h"

namespace engine {

// A difference of two dates. The components are whole parts, cut toward zero, and carry its sign:
// minus 90 minutes are -1 hours and -30 minutes.
class TimeSpan {
public:
    static constexpr s64 PerMillisecond = 10'000, PerSecond = 1000 * PerMillisecond, PerMinute = 60 * PerSecond, PerHour = 60 * PerMinute,
                         PerDay = 24 * PerHour;

    constexpr explicit TimeSpan(s64 ticks = 0) : m_Ticks(ticks) {}
    constexpr TimeSpan(int days, int hours, int minutes, int seconds)
        : m_Ticks(days * PerDay + hours * PerHour + minutes * PerMinute + seconds * PerSecond) {}
    static TimeSpan FromDays(double v) { return Of(v, PerDay); }
    static TimeSpan FromHours(double v) { return Of(v, PerHour); }
    static TimeSpan FromMinutes(double v) { return Of(v, PerMinute); }
    static TimeSpan FromSeconds(double v) { return Of(v, PerSecond); }

    constexpr s64 Ticks() const { return m_Ticks; }
    constexpr int Days() const { return static_cast<int>(m_Ticks / PerDay); }
    constexpr int Hours() const { return static_cast<int>(m_Ticks % PerDay / PerHour); }
    constexpr int Minutes() const { return static_cast<int>(m_Ticks % PerHour / PerMinute); }
    constexpr int Seconds() const { return static_cast<int>(m_Ticks % PerMinute / PerSecond); }
    constexpr double TotalHours() const { return Total(PerHour); }
    constexpr double TotalMinutes() const { return Total(PerMinute); }
    constexpr double TotalSeconds() const { return Total(PerSecond); }

    constexpr TimeSpan operator-() const { return TimeSpan(-m_Ticks); }
    constexpr TimeSpan operator+(TimeSpan o) const { return TimeSpan(m_Ticks + o.m_Ticks); }
    constexpr TimeSpan operator-(TimeSpan o) const { return TimeSpan(m_Ticks - o.m_Ticks); }
    constexpr auto operator<=>(const TimeSpan&) const = default;

private:
    static TimeSpan Of(double v, s64 unit);
    constexpr double Total(s64 unit) const { return static_cast<double>(m_Ticks) / static_cast<double>(unit); }
    s64 m_Ticks;
};

class DateTime {
public:
    enum class KIND { Unspecified, Universal, Local };

    constexpr DateTime() = default;
    explicit DateTime(s64 ticks, KIND kind = KIND::Unspecified);  // outside the calendar: its nearest end
    // Throws where the calendar has no such date.
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, KIND kind = KIND::Unspecified);
    static constexpr DateTime MinValue() { return {}; }
    static DateTime MaxValue();
    static DateTime SystemNow();                              // local. The game asks the engine's clock instead, which tests set
    static DateTime FromSystem(const std::timespec& moment);  // local, too

    // Numbers whose decimal digits read yyyyMMddHHmmss, as the server sends them. One that is no date gives
    // MinValue, which no valid number does.
    static DateTime FromNumber(u64 number);
    u64 ToNumber() const;

    // Patterns know yyyy, MM, dd, HH, mm and ss, two or four digits each; all else stands for itself.
    // Parsing wants exactly that form; parts that the pattern lacks are those of 0001-01-01 00:00:00.
    static std::optional<DateTime> Parse(std::string_view text, std::string_view pattern);
    std::string Format(std::string_view pattern) const;

    constexpr s64 Ticks() const { return m_Ticks; }
    constexpr KIND Kind() const { return m_Kind; }
    int Year() const;
    int Month() const;
    int Day() const;
    constexpr int Hour() const { return TimeOfDay().Hours(); }
    constexpr int Minute() const { return TimeOfDay().Minutes(); }
    constexpr int Second() const { return TimeOfDay().Seconds(); }
    constexpr int DayOfWeek() const { return static_cast<int>((m_Ticks / TimeSpan::PerDay + 1) % 7); }  // Sunday is 0
    DateTime Date() const { return *this - TimeOfDay(); }                                               // its midnight
    constexpr TimeSpan TimeOfDay() const { return TimeSpan(m_Ticks % TimeSpan::PerDay); }

    DateTime operator+(TimeSpan span) const;  // stops at the calendar's ends
    DateTime operator-(TimeSpan span) const { return *this + -span; }
    constexpr TimeSpan operator-(const DateTime& o) const { return TimeSpan(m_Ticks - o.m_Ticks); }
    DateTime AddDays(double v) const { return *this + TimeSpan::FromDays(v); }
    DateTime AddHours(double v) const { return *this + TimeSpan::FromHours(v); }
    DateTime AddMinutes(double v) const { return *this + TimeSpan::FromMinutes(v); }
    DateTime AddSeconds(double v) const { return *this + TimeSpan::FromSeconds(v); }

    // The kind does not count.
    constexpr bool operator==(const DateTime& o) const { return m_Ticks == o.m_Ticks; }
    constexpr auto operator<=>(const DateTime& o) const { return m_Ticks <=> o.m_Ticks; }

private:
    s64 m_Ticks = 0;
    KIND m_Kind = KIND::Unspecified;
};

}  // namespace engine

using engine::DateTime;
using engine::TimeSpan;
