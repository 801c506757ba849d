#include "client/frame/text/formatting.h"

#include <doctest/doctest.h>

#include <limits>

using namespace client;
using namespace std::chrono_literals;

TEST_CASE("amounts are cut to a short form") {
    struct Case {
        int64_t value;
        const char* text;
    };
    for (const auto& [value, text] : std::initializer_list<Case>{{0, "0"},
                                                                 {999, "999"},
                                                                 {-999, "-999"},
                                                                 {-106'936, "-106k"},
                                                                 {1000, "1k"},
                                                                 {1099, "1k"},
                                                                 {1100, "1.1k"},
                                                                 {99'999, "99.9k"},
                                                                 {100'000, "100k"},
                                                                 {999'999, "999k"},
                                                                 {1'250'000, "1.2m"},
                                                                 {999'999'999, "999m"},
                                                                 {2'999'999'999, "2.9b"},
                                                                 {5'500'000'000, "5.5b"},
                                                                 {123'400'000'000, "123b"}}) {
        CHECK(ToFormattedString(value) == text);
        CHECK(ToFormattedString(static_cast<double>(value)) == text);
    }
    CHECK(ToFormattedString(12.5) == "12.5");
    CHECK(ToFormattedString(std::numeric_limits<int64_t>::max()) == "9223372036b");
    CHECK(ToFormattedString(std::numeric_limits<int64_t>::min()) == "-9223372036b");
    CHECK(ToFormattedString(1e30).ends_with("b"));
}

TEST_CASE("durations name their largest unit") {
    struct Case {
        int32_t minutes;
        bool twoWeekCap;
        const char* text;
    };
    for (const auto& [minutes, cap, text] : std::initializer_list<Case>{{0, false, "<1m"},
                                                                        {59, false, "59m"},
                                                                        {60, false, "1h"},
                                                                        {1440, false, "24h"},
                                                                        {1441, false, "1d"},
                                                                        {10'080, false, "7d"},
                                                                        {20'160, true, "2w"},
                                                                        {20'161, true, ">2w"},
                                                                        {20'161, false, "2w"},
                                                                        {600'000, false, "1y"}})
        CHECK(MinutesToShortDateTimeString(minutes, cap) == text);
    CHECK(SecondsToShortDateTimeString(59, false) == "<1m");
    for (const auto& [time, text] : {std::pair{18h, "18h"}, {24h, "24h"}, {30h, "1d 6h"}, {48h, "2d"}, {200h, "1w"}})
        CHECK(ToDaysAndHoursString(time) == text);
    CHECK(HoursToShortDateTimeString(std::numeric_limits<int32_t>::max(), false) == "4085y");
}

TEST_CASE("texts are cut between characters") {
    CHECK(Truncate("Hello", 3, "...") == "Hel...");
    CHECK(Truncate("Hi", 3, "...") == "Hi");
    CHECK(Truncate("Әсем", 2, "…") == "Әс…");
    CHECK(Truncate("a😀b", 2, "") == "a");
    CHECK(Truncate("a😀", 3, "") == "a😀");
    CHECK(ToAlphabetString(3) == "C");
    CHECK(ToDistanceString(0.3504) == "351m");
    CHECK(ToDistanceString(2.5) == "2.5km");
}
