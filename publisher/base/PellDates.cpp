/*
 * Converts between milliseconds since 1970 and calendar days or texts. Both parsers read the
 * numbers with sscanf() and leave the check of their ranges to dateOf(). Whole days come from
 * floorDay(), which also holds for dates before 1970.
 */
#include "publisher/base/PellDates.h"

#include "host/Clock.h"

#include <chrono>
#include <cstdio>

namespace PellUtils {
namespace {

constexpr std::int64_t kSecond = 1000, kHour = 3600 * kSecond, kDay = 24 * kHour;

using std::chrono::sys_days;

std::optional<Date> dateOf(int year, int month, int day, int hour, int minute, double second) {
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)),
                                           std::chrono::day(unsigned(day))};
    // ok() rejects days such as February 30. A second of 60 is let through, for leap seconds.
    if (!date.ok() || hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second >= 61)
        return std::nullopt;
    // The 0.5 rounds to the nearest millisecond, because a fraction such as 0.123 has no exact
    // double and could otherwise lose one.
    return sys_days(date).time_since_epoch().count() * kDay + hour * kHour + minute * 60 * kSecond +
           Date(second * kSecond + 0.5);
}

// Division rounds towards 0, so a negative date with a remainder needs one day less: -1 gives 0 -
// 1 = -1, the last day of 1969.
std::int64_t floorDay(Date date) { return date / kDay - (date % kDay < 0); }

// Pacific time has summer time from the second Sunday in March to the first one in November. During summer
// time, a day begins an hour earlier in UTC.
std::int64_t pacificDay(Date date) {
    using namespace std::chrono;
    constexpr Date kWinter = 8 * kHour, kSummer = 7 * kHour;
    const year now = year_month_day(sys_days(days(floorDay(date - kWinter)))).year();
    constexpr Date kChange = 10 * kHour;   // 2 a.m. in winter time
    const Date spring = sys_days(now / March / Sunday[2]).time_since_epoch().count() * kDay + kChange;
    // The clock goes back at 2 a.m. summer time, which is 9:00 UTC, an hour less than in spring.
    // In 2026, summer time lasts from March 8, 10:00 UTC, to November 1, 9:00 UTC.
    const Date autumn =
        sys_days(now / November / Sunday[1]).time_since_epoch().count() * kDay + kChange - kHour;
    return floorDay(date - (date >= spring && date < autumn ? kSummer : kWinter));
}

}

Date now() { return Host::Clock::unixMilliseconds(); }

double utcTimezoneOffset() { return double(Host::Clock::localTime() - Host::Clock::unixTime()) / 3600; }

std::int64_t dayOfEra() {
    constexpr std::int64_t kFirstOf1970 = 719163;
    return kFirstOf1970 + floorDay(Host::Clock::localTime() * kSecond);
}

std::string utcFormattedISODate(Date date) {
    const std::int64_t days = floorDay(date);
    const std::chrono::year_month_day day{sys_days(std::chrono::days(days))};
    // Never negative, thanks to floorDay(). For the date -1 it is 86399999, which prints as
    // 23:59:59.999 on 1969-12-31.
    const int rest = int(date - days * kDay);
    char text[64];
    std::snprintf(text, sizeof text, "%04d-%02u-%02uT%02d:%02d:%02d.%03dZ", int(day.year()),
                  unsigned(day.month()), unsigned(day.day()), rest / int(kHour), rest / 60'000 % 60,
                  rest / 1000 % 60, rest % 1000);
    return text;
}

std::optional<Date> dateFromFormattedISO(const std::string& text) {
    int year, month, day, hour, minute, end = 0;
    double second;
    // sscanf() returns 6 even if the "Z" is missing, but then `end` stays 0. Comparing it with the
    // size also rejects texts with something after the "Z".
    if (std::sscanf(text.c_str(), "%4d-%2d-%2dT%2d:%2d:%6lfZ%n", &year, &month, &day, &hour, &minute, &second,
                    &end) != 6 ||
        end != int(text.size()))
        return std::nullopt;
    return dateOf(year, month, day, hour, minute, second);
}

std::optional<Date> dateFromFormattedServerUTCTime(const std::string& text) {
    int year, month, day, hour, minute, second, zone = 0;
    if (std::sscanf(text.c_str(), "%4d/%2d/%2d %2d:%2d:%2d %5d", &year, &month, &day, &hour, &minute, &second,
                    &zone) != 7)
        return std::nullopt;
    const std::optional<Date> date = dateOf(year, month, day, hour, minute, second);
    if (!date)
        return std::nullopt;
    // Both parts keep the sign of the zone: "-0130" gives -60 - 30 = -90, so ninety minutes are
    // added.
    return *date - (zone / 100 * 60 + zone % 100) * 60 * kSecond;   // "+0130" is ninety minutes
}

bool sameDayPST(Date one, Date other) { return pacificDay(one) == pacificDay(other); }

}
