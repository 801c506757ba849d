#include "base/game_time.h"

#include <array>
#include <stdexcept>

#include "base/numbers.h"
#include "base/repeatable_run.h"

namespace base {
namespace {

using namespace std::chrono;

constexpr int64_t aMinute = 60, anHour = 60 * aMinute, aDay = 24 * anHour, aWeek = 7 * aDay, aYear = 365 * aDay;

struct Unit {
    const char *one, *many, *acronym;
};
constexpr Unit yearUnit{" Year", " Years", "y"}, weekUnit{" Week", " Weeks", "w"}, dayUnit{" Day", " Days", "d"},
    hourUnit{" Hour", " Hours", "h"}, minuteUnit{" Minute", " Minutes", "m"}, secondUnit{" Second", " Seconds", "s"};

std::string Counted(int64_t count, const Unit& unit, bool asAcronym, bool plural) {
    return std::to_string(count) + (asAcronym ? unit.acronym : plural ? unit.many : unit.one);
}

std::string SecondsPart(int64_t seconds, bool asAcronym, bool showZero) {
    const int64_t rest = seconds % aMinute;
    return rest != 0 || showZero ? ' ' + Counted(rest, secondUnit, asAcronym, rest > 1) : "";
}

}  // namespace

UtcTime DateTimeHelper::UtcNow(int64_t timeDiffInSeconds) {
    const RepeatableRun* run = RepeatableRun::Current();
    return (run ? run->Now() : floor<milliseconds>(system_clock::now())) + seconds(timeDiffInSeconds);
}

Text DateTimeHelper::ToUtcString(UtcTime time) { return Date(time); }

std::string DateTimeHelper::ToUtcDayId(UtcTime time) { return Date(time).str().substr(0, 10); }

UtcTime DateTimeHelper::ToUtcDateTime(std::string_view text) {
    if (text.empty()) throw std::invalid_argument("no date");
    return Date(text).Time();
}

UtcTime DateTimeHelper::ToUtcDateTime(int32_t epochSeconds) { return UtcTime(seconds(epochSeconds)); }
UtcTime DateTimeHelper::MillisecondsEpochToUtcDate(int64_t count) { return UtcTime(milliseconds(count)); }
int64_t DateTimeHelper::ToEpoch(UtcTime time) { return time.time_since_epoch() / 1s; }
int64_t DateTimeHelper::ToEpochMilliseconds(UtcTime time) { return time.time_since_epoch().count(); }
int64_t DateTimeHelper::EpochHourIndex(int64_t epochSeconds) { return epochSeconds / anHour; }
int64_t DateTimeHelper::Epoch20MinutesIndex(int64_t epochSeconds) { return (epochSeconds + aMinute) / (20 * aMinute); }
int32_t DateTimeHelper::ToRandomKey(UtcTime time) { return int32_t((time - floor<minutes>(time)).count()); }
int64_t DateTimeHelper::ToSeconds(UtcTime date, UtcTime now) { return (date - now) / 1s; }

std::string DateTimeHelper::ToReadableDateString(double duration, bool prioritiseSeconds, bool showAsAcronym,
                                                 bool showZeroSecondsValue) {
    const auto s = Truncate<int64_t>(duration);
    const auto counted = [&](int64_t count, const Unit& unit, bool plural) {
        return Counted(count, unit, showAsAcronym, plural);
    };
    // The larger units begin a minute late, so that a full one is still counted down in the smaller unit.
    if (s >= aYear + aMinute) return counted(s / aYear, yearUnit, s >= 2 * aYear);
    if (s >= aWeek + aMinute) return counted(s / aWeek, weekUnit, s >= 2 * aWeek);
    if (s >= aDay + aMinute) return counted(s / aDay, dayUnit, s >= 2 * aDay);
    if (s >= anHour) {
        const int64_t m = s / aMinute % 60;
        return counted(s / anHour, hourUnit, s >= 2 * anHour) + (m >= 1 ? ' ' + counted(m, minuteUnit, m > 1) : "") +
               (prioritiseSeconds ? SecondsPart(s, showAsAcronym, showZeroSecondsValue) : "");
    }
    if (s >= aMinute)
        return counted(s / aMinute, minuteUnit, s >= 2 * aMinute) + SecondsPart(s, showAsAcronym, showZeroSecondsValue);
    return counted(std::max<int64_t>(s, 0), secondUnit, s != 1);
}

hours DateTimeHelper::HoursBeyondDays(seconds time) {
    return time > days(1) && time < weeks(1) ? floor<hours>(time % days(1)) : hours(0);
}

std::string_view DateTimeHelper::ConvertMonthToShortString(int32_t month) {
    constexpr std::array<std::string_view, 12> names{"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                                     "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    return month >= 1 && month <= 12 ? names[size_t(month - 1)] : "Unknown";
}

}  // namespace base
