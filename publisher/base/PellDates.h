#pragma once

#include <cstdint>
#include <optional>
#include <string>

// Dates are milliseconds since 1970, as the device's clock has them.
namespace PellUtils {

using Date = std::int64_t;

Date now();
double utcTimezoneOffset();   // hours
std::int64_t dayOfEra();      // in the player's time zone; 1 is January 1 of the year 1
std::string utcFormattedISODate(Date date = now());   // "2026-01-31T18:05:00.123Z"
std::optional<Date> dateFromFormattedISO(const std::string& text);
std::optional<Date> dateFromFormattedServerUTCTime(const std::string& text);   // "2026/01/31 18:05:00 +0000"
bool sameDayPST(Date one, Date other);                                         // in the publisher's time zone

}
