#include "client/frame/text/formatting.h"

#include <charconv>
#include <cmath>
#include <limits>

#include "base/game_time.h"
#include "base/numbers.h"
#include "engine/device/locale.h"

namespace client {

namespace {

struct Unit {
    int64_t size;
    const char* suffix;
};

Unit UnitOf(double value) {
    if (value >= 1e9) return {1'000'000'000, "b"};
    if (value >= 1e6) return {1'000'000, "m"};
    return {1'000, "k"};
}

std::string Shorten(int64_t whole, int64_t digit, const char* suffix) {
    const std::string decimal = whole < 100 && digit != 0 ? "." + std::to_string(digit) : "";
    return std::to_string(whole).append(decimal).append(suffix);
}

// With two decimals at most.
std::string Decimals(double value) {
    char text[400];
    std::string result(text, std::to_chars(text, std::end(text), value, std::chars_format::fixed, 2).ptr);
    result.erase(result.find_last_not_of('0') + 1);
    if (result.ends_with('.')) result.pop_back();
    return result;
}

}  // namespace

std::string ToFormattedString(int64_t value) {
    if (value <= -1000) return '-' + ToFormattedString(-std::max(value, -std::numeric_limits<int64_t>::max()));
    if (value < 1000) return std::to_string(value);
    const Unit unit = UnitOf(static_cast<double>(value));
    return Shorten(value / unit.size, value % unit.size / (unit.size / 10), unit.suffix);
}

std::string ToFormattedString(double value) {
    if (value <= -1000) return '-' + ToFormattedString(-value);
    if (!(value >= 1000)) return base::FillValue(value).Plain();
    if (value >= 9e18) return base::FillValue(std::floor(value / 1e9)).Plain() + "b";
    return ToFormattedString(static_cast<int64_t>(value));
}

std::string ToGroupedString(int64_t value) { return base::FillValue(value).Grouped(); }

std::string ToDistanceString(double kilometres) {
    constexpr double kMilesPerKilometre = 0.62137;
    if (!engine::UsesMetricSystem()) return Decimals(kilometres * kMilesPerKilometre) + "mi";
    if (kilometres >= 1) return Decimals(kilometres) + "km";
    return Decimals(std::ceil(kilometres * 1000)) + "m";
}

std::string MinutesToShortDateTimeString(int32_t minutes, bool twoWeekCap) {
    constexpr int32_t kHour = 60, kDay = 24 * kHour, kWeek = 7 * kDay, kYear = 365 * kDay;
    const auto count = [&](int32_t unit, const char* name) { return std::to_string(minutes / unit) + Translate(name); };
    if (minutes <= 0) return "<1" + Translate("m");
    if (minutes < kHour) return count(1, "m");
    if (minutes <= kDay) return count(kHour, "h");
    if (minutes <= kWeek) return count(kDay, "d");
    if (minutes <= 2 * kWeek) return count(kWeek, "w");
    if (twoWeekCap) return ">2" + Translate("w");
    return minutes <= kYear ? count(kWeek, "w") : count(kYear, "y");
}

std::string HoursToShortDateTimeString(int32_t hours, bool twoWeekCap) {
    constexpr int32_t kMost = std::numeric_limits<int32_t>::max() / 60;
    return MinutesToShortDateTimeString(std::clamp(hours, -1, kMost) * 60, twoWeekCap);
}

std::string SecondsToShortDateTimeString(int32_t seconds, bool twoWeekCap) {
    return MinutesToShortDateTimeString(seconds / 60, twoWeekCap);
}

std::string ToDaysAndHoursString(std::chrono::seconds time, bool twoWeekCap) {
    const auto shortly = [twoWeekCap](std::chrono::seconds part) {
        return SecondsToShortDateTimeString(base::Saturate<int32_t>(part.count()), twoWeekCap);
    };
    const std::chrono::hours rest = base::DateTimeHelper::HoursBeyondDays(time);
    return shortly(time) + (rest.count() > 0 ? ' ' + shortly(rest) : "");
}

std::string ToAlphabetString(int32_t number, bool isCaps) {
    return std::string(1, static_cast<char>((isCaps ? 'A' : 'a') + number - 1));
}

std::string Truncate(std::string_view value, int32_t maxLength, std::string_view appended) {
    // Lengths count 16-bit units, of which characters beyond the 65,536th take two.
    int32_t length = 0;
    size_t end = value.size();
    for (size_t at = 0; at < value.size(); ++at) {
        const auto byte = static_cast<unsigned char>(value[at]);
        if ((byte & 0xc0) == 0x80) continue;  // inside a character
        length += byte >= 0xf0 ? 2 : 1;
        if (length > maxLength && end == value.size()) end = at;
    }
    if (length <= maxLength) return std::string(value);
    return std::string(value.substr(0, end)).append(appended);
}

}  // namespace client
