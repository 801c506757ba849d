// Numbers, distances and times in the short forms that the screens use.
#pragma once

#include <chrono>
#include <cstdint>
#include <string>
#include <string_view>

#include "client/frame/text/translate.h"

namespace client {

// 950, 12.4k, 999k, -3.1m, 5.5b: cut, never rounded up.
std::string ToFormattedString(int64_t value);
std::string ToFormattedString(double value);
inline std::string ToFormattedString(int32_t value) { return ToFormattedString(int64_t{value}); }
inline std::string ToFormattedPriceString(int64_t value) { return ToFormattedString(value); }

// 12,450
std::string ToGroupedString(int64_t value);

// 351m, 2.4km, or 1.5mi where people measure in miles.
std::string ToDistanceString(double kilometres);

// <1m, 59m, 24h, 7d, 2w, 1y; with the cap nothing is longer than >2w.
std::string MinutesToShortDateTimeString(int32_t minutes, bool twoWeekCap = false);
std::string HoursToShortDateTimeString(int32_t hours, bool twoWeekCap = false);
std::string SecondsToShortDateTimeString(int32_t seconds, bool twoWeekCap = false);

// 18h, 1d 6h, 2w: for leases and research, where the hours beyond whole days matter.
std::string ToDaysAndHoursString(std::chrono::seconds time, bool twoWeekCap = false);

// The letter of a room: 1 is A.
std::string ToAlphabetString(int32_t number, bool isCaps = true);

// At most `maxLength` characters, then `appended` if some were cut off.
std::string Truncate(std::string_view value, int32_t maxLength, std::string_view appended = "...");

}  // namespace client
