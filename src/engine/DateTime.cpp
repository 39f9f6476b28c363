/*
 * Keeps a moment as ticks of 100 nanoseconds since the first day of year 1 and works out calendar
 * fields when asked. Parsing and formatting walk the same pattern with the same table of parts,
 * and differ only in what they do at each step. Numbers such as 20240131235959 take the way
 * through text as well. Dates from fields or text pass one check; raw ticks are clamped instead.
 */
#include "engine/DateTime.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <stdexcept>

#include "engine/Convert.h"

namespace engine {
namespace {

using std::chrono::days;
using std::chrono::sys_days;
using std::chrono::year_month_day;

// Accepts impossible dates such as 31 February; TicksOf finds them by asking ok().
constexpr year_month_day Calendar(int year, int month, int day) {
    return {std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)), std::chrono::day(static_cast<unsigned>(day))};
}
constexpr sys_days FirstDay = Calendar(1, 1, 1);
// One tick before the year 10000 begins.
constexpr s64 MaxTicks = (sys_days(Calendar(10000, 1, 1)) - FirstDay).count() * TimeSpan::PerDay - 1;

// Ticks are not negative, so the division simply drops the time of day.
year_month_day CalendarOf(const DateTime& d) { return FirstDay + days(d.Ticks() / TimeSpan::PerDay); }

// The length of the name is also the number of digits. The least value stands in for a part that
// the pattern leaves out; months and days begin at 1.
struct Part {
    std::string_view name;
    int (DateTime::*read)() const;
    int least;
};
// The order matches the arguments of TicksOf, as Parse stores its values by index. Upper and lower
// case tell months from minutes.
constexpr Part Parts[] = {{"yyyy", &DateTime::Year, 1}, {"MM", &DateTime::Month, 1},  {"dd", &DateTime::Day, 1},
                          {"HH", &DateTime::Hour, 0},   {"mm", &DateTime::Minute, 0}, {"ss", &DateTime::Second, 0}};

// Calls literal(char) and part(index) in the order of the pattern, as long as they answer true.
template <class L, class P>
bool WalkPattern(std::string_view pattern, const L& literal, const P& part) {
    while (!pattern.empty()) {
        // "yyyy-MM" gives part 0, the literal "-" and part 1. A single "M" matches no name and is
        // a literal.
        auto* p = std::find_if(std::begin(Parts), std::end(Parts), [&](const Part& x) { return pattern.starts_with(x.name); });
        bool isPart = p != std::end(Parts);
        if (!(isPart ? part(static_cast<size_t>(p - Parts)) : literal(pattern[0]))) return false;
        pattern.remove_prefix(isPart ? p->name.size() : 1);
    }
    return true;
}

std::optional<s64> TicksOf(const int (&v)[6]) {
    auto inside = [](int x, int end) { return x >= 0 && x < end; };
    auto date = Calendar(v[0], v[1], v[2]);
    // ok() knows the length of months and leap years, so 29 February 2023 gives none. The year has
    // its own limits because chrono accepts a wider range.
    if (v[0] < 1 || v[0] > 9999 || !date.ok() || !inside(v[3], 24) || !inside(v[4], 60) || !inside(v[5], 60)) return {};
    return TimeSpan((sys_days(date) - FirstDay).count(), v[3], v[4], v[5]).Ticks();
}

}  // namespace

// Multiplied before it is cut, so fractions of a unit count: 0.25 of a unit of 10 ticks gives 2.
// Results too large stop at the ends of s64.
TimeSpan TimeSpan::Of(double v, s64 unit) { return TimeSpan(ToInt64(v * static_cast<double>(unit))); }

// Ticks out of range move to the first or last moment, while the constructor from calendar fields
// throws.
DateTime::DateTime(s64 ticks, KIND kind) : m_Ticks(std::clamp<s64>(ticks, 0, MaxTicks)), m_Kind(kind) {}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, KIND kind) : m_Kind(kind) {
    auto ticks = TicksOf({year, month, day, hour, minute, second});
    if (!ticks) throw std::out_of_range("no such date");
    m_Ticks = *ticks;
}

DateTime DateTime::MaxValue() { return DateTime(MaxTicks); }

DateTime DateTime::SystemNow() {
    std::timespec now{};
    std::timespec_get(&now, TIME_UTC);
    return FromSystem(now);
}
DateTime DateTime::FromSystem(const std::timespec& moment) {
    std::tm local{};
    localtime_r(&moment.tv_sec, &local);
    // The offset is the one valid at that moment, summer time included. FirstDay lies 719162 days
    // before 1970, so subtracting its negative count moves the origin to year 1.
    s64 seconds = moment.tv_sec + local.tm_gmtoff - std::chrono::seconds(FirstDay.time_since_epoch()).count();
    return DateTime(seconds * TimeSpan::PerSecond + moment.tv_nsec / 100, KIND::Local);
}

// The pattern needs 14 digits. A shorter number such as 20240131 does not match and gives the
// least date.
DateTime DateTime::FromNumber(u64 number) { return Parse(std::to_string(number), "yyyyMMddHHmmss").value_or(MinValue()); }

// Formatting gives 14 digits and nothing else, which fit a u64, so the result is there to be read.
u64 DateTime::ToNumber() const { return *ParseNumber<u64>(Format("yyyyMMddHHmmss")); }

std::optional<DateTime> DateTime::Parse(std::string_view text, std::string_view pattern) {
    int values[6];
    // Preset for parts the pattern lacks: "2024-05" read with "yyyy-MM" is the first of May at
    // midnight.
    std::transform(std::begin(Parts), std::end(Parts), values, [](const Part& p) { return p.least; });
    auto literal = [&](char c) {
        if (!text.starts_with(c)) return false;
        text.remove_prefix(1);
        return true;
    };
    auto part = [&](size_t i) {
        auto digits = text.substr(0, Parts[i].name.size());
        // Exactly as many digits as letters are needed, so "5" does not fit "MM". ParseNumber
        // alone would also accept blanks or a sign, as in "+5".
        if (digits.size() < Parts[i].name.size() || digits.find_first_not_of("0123456789") != digits.npos) return false;
        values[i] = *ParseNumber<int>(digits);
        text.remove_prefix(digits.size());
        return true;
    };
    // Text left over after the pattern is refused too.
    if (!WalkPattern(pattern, literal, part) || !text.empty()) return {};
    auto ticks = TicksOf(values);
    return ticks ? std::optional(DateTime(*ticks)) : std::nullopt;
}

std::string DateTime::Format(std::string_view pattern) const {
    std::string text;
    // The comma makes both lambdas answer true, so the walk reaches the end of the pattern.
    auto literal = [&](char c) { return text += c, true; };
    auto part = [&](size_t i) { return text += PadLeft((this->*Parts[i].read)(), static_cast<int>(Parts[i].name.size())), true; };
    WalkPattern(pattern, literal, part);
    return text;
}

int DateTime::Year() const { return static_cast<int>(CalendarOf(*this).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(CalendarOf(*this).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(CalendarOf(*this).day())); }

// The span is limited before the addition, because the sum of two values up to MaxTicks still fits
// an s64. The constructor then clamps the sum, so a huge span ends at the first or last moment.
DateTime DateTime::operator+(TimeSpan span) const { return DateTime(m_Ticks + std::clamp(span.Ticks(), -MaxTicks, MaxTicks), m_Kind); }

}  // namespace engine
