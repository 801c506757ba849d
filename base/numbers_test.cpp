#include "base/numbers.h"

#include <doctest/doctest.h>

#include "base/texts.h"

using namespace base;

constexpr double infinity = std::numeric_limits<double>::infinity();
constexpr int32_t least = std::numeric_limits<int32_t>::min(), most = std::numeric_limits<int32_t>::max();

TEST_CASE("doubles become the nearest number that fits") {
    CHECK(Truncate<int32_t>(-2.9) == -2);
    CHECK(RoundDown<int32_t>(-2.1) == -3);
    CHECK(RoundUp<int32_t>(2.1) == 3);
    CHECK(Truncate<int32_t>(2147483647.5) == most);
    CHECK(Truncate<int32_t>(-infinity) == least);
    CHECK(Truncate<int64_t>(9.3e18) == std::numeric_limits<int64_t>::max());
    CHECK(Truncate<int64_t>(std::nan("")) == 0);
    CHECK(Truncate<uint64_t>(1.8e19) == 18000000000000000000u);
    CHECK(Saturate<int32_t>(int64_t(1) << 40) == most);
}

TEST_CASE("sums and quotients beyond the type") {
    CHECK(WrapAdd(most, 1) == least);
    CHECK(WrapMultiply(most, 2) == -2);
    CHECK_THROWS_AS(CheckedAdd(most, 1), std::overflow_error);
    CHECK(DivideOrZero(7, 0) == 0);
    CHECK(DivideOrZero(least, -1) == least);
    CHECK(DivideOrZero(-7, 2) == -3);
}

TEST_CASE("decimals from texts") {
    const struct {
        const char* text;
        double value;
    } good[] = {
        {"2", 2},
        {" -.5 ", -0.5},
        {"+1.", 1},
        {"1e5", 100000},
        {"1E-5", 0.00001},
        {"007", 7},
        {"1e999999999999", infinity},
        {"-1e400", -infinity},
        {"1e-400", 0},
        {"0.0000001e-999", 0},
        {"0e999", 0},
    };
    for (const auto& [text, value] : good) {
        CAPTURE(text);
        CHECK(ParseDecimal(text) == value);
    }
    for (const char* text : {"", "-", ".", "e5", "1e", "1e+", "1,5", "0x10", "inf", "nan", "1 2", "--1", "1.2.3"}) {
        CAPTURE(text);
        CHECK_FALSE(ParseDecimal(text));
    }
}

TEST_CASE("whole numbers from texts") {
    CHECK(ParseWhole<int32_t>(" +12 ") == 12);
    CHECK(ParseWhole<int32_t>("-2147483648") == least);
    for (const char* text : {"", "+", "+-1", "1.0", "2147483648", "99999999999999999999", "a"}) {
        CAPTURE(text);
        CHECK_FALSE(ParseWhole<int32_t>(text));
    }
}

TEST_CASE("numbers in texts never have an exponent") {
    CHECK(PlainDecimal(0.00001) == "0.00001");
    CHECK(PlainDecimal(1e21) == "1000000000000000000000");
    CHECK(PlainDecimal(0.1) == "0.1");
    CHECK(PlainDecimal(-3) == "-3");
    CHECK(ParseDecimal(PlainDecimal(5e-324)) == 5e-324);
}

TEST_CASE("texts are split, replaced and counted") {
    CHECK(Split("a&&b&&", "&&") == std::vector<std::string_view>{"a", "b", ""});
    CHECK(Replaced("aaabaa", "aa", "aaa") == "aaaabaaa");
    CHECK(Replaced("a", "", "x") == "a");
    CHECK(Trimmed(" \t a b \n") == "a b");
    CHECK(Trimmed("  ").empty());
    CHECK(Lowered("Étagère, ДИВАН 7 Ｘ𐐀 \xFF") == "étagère, диван 7 ｘ𐐨 \xFF");
    CHECK(ToUtf16("a€😀") == u"a€😀");
    CHECK(ToUtf16("\xC3") == u"\uFFFD");
}
