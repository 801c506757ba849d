// Game time is the device's clock corrected by what the server says it is off by. Rules get "now" from their context.
#pragma once

#include "base/values.h"

namespace base::DateTimeHelper {

// The device's clock and the server's correction.
UtcTime UtcNow(int64_t timeDiffInSeconds);

// "2020-01-02T03:04:05.000Z"
Text ToUtcString(UtcTime time);
// "2020-01-02"
std::string ToUtcDayId(UtcTime time);
// Reads the form of ToUtcString, else other usual forms; one without a zone is in local time. Throws
// std::invalid_argument when the text is no date.
UtcTime ToUtcDateTime(std::string_view text);
UtcTime ToUtcDateTime(int32_t epochSeconds);
UtcTime MillisecondsEpochToUtcDate(int64_t milliseconds);

int64_t ToEpoch(UtcTime time);  // seconds since 1970
int64_t ToEpochMilliseconds(UtcTime time);
int64_t EpochHourIndex(int64_t epochSeconds);
int64_t Epoch20MinutesIndex(int64_t epochSeconds);  // steps come a minute before the full 20 minutes
int32_t ToRandomKey(UtcTime time);                  // milliseconds of the minute

// Whole seconds until the date; negative when it is past.
int64_t ToSeconds(UtcTime date, UtcTime now);

// "1 Hour 1 Minute", or "1h 1m" as an acronym. One larger unit alone from days on. Seconds beside hours only when
// prioritised; a part of zero seconds only when asked for.
std::string ToReadableDateString(double seconds, bool prioritiseSeconds, bool showAsAcronym, bool showZeroSecondsValue);

// The whole hours beyond whole days, where they matter: of more than a day, and less than a week.
std::chrono::hours HoursBeyondDays(std::chrono::seconds time);

// "Jan" to "Dec", otherwise "Unknown".
std::string_view ConvertMonthToShortString(int32_t month);

}  // namespace base::DateTimeHelper
