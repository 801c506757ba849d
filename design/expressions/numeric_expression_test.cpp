/*
 * Pins down what formula texts are worth, oddities included, and which exception ends the others.
 * Most checks go through the static Eval, which builds a fresh parser. The later cases keep an
 * Expression or a parser, to test setting parameters, adding and removing names, and turning a
 * formula into a function.
 */
#include "design/expressions/numeric_expression.h"

#include <doctest/doctest.h>

#include <limits>

using namespace game;

TEST_CASE("formulas give the server's values") {
    const struct {
        std::string text;
        double value;
    } cases[] = {
        {"max(1,2)*3", 6},
        {"min(5)", 0},
        {"floor(2.7)+ceiling(2.1)", 5},
        {"round(2.5)", 2},
        {"round(3.5)", 4},
        {"1,000", 1},
        {"10/4/5", 0.5},
        {"2^3^2", 512},
        {"-2^2", -4},
        {"1e5", 100000},
        {"abc+1", 1},
        {"max (1,2)", 1},
        {"2(3)", 3},
        {"lerp(10,20,0.5)", 15},
        {"inverselerp(10,20,15)", 0.5},
        {"inverselerp(10,20,25)", 1},
        {"inverselerp(20,10,15)", 0},
        {"1/0", std::numeric_limits<double>::infinity()},
        {"10-2-3", 5},
        {"2*(0-3)", -6},
        {" ( 1 + 2 ) * 3 ", 9},
        {"8 - -3", 5},
        {"+", 0},
        {",", 0},
        {"Max(1,2)", 1},
        {"sqrt(16) + pow(2, 3) + ln(exp(1)) + log10(1000)", 16},
        {"(1,2)+(3,4)", 4},
        {"$x*2+5", 5},
    };
    for (const auto& [text, value] : cases) {
        CAPTURE(text);
        // Compares exactly, without a tolerance, so even a change in the order of operations can
        // show up here.
        CHECK(ExpressionParser::Eval(text) == value);
    }
    const double r = ExpressionParser::Eval("random(5, 6)");
    CHECK((r >= 5 && r < 6));
}

// The minus is split off first, which explains the first three rows: "1e-5" falls into "1e" and
// "5", and "1e" is neither a number nor a name.
TEST_CASE("texts that are no formulas") {
    const struct {
        std::string text;
        const char* message;
    } cases[] = {
        {"2^-1", "Reached unexpected end within the parsing tree"},
        {"1e-5", "Reached unexpected end within the parsing tree"},
        {"2*-3", "Reached unexpected end within the parsing tree"},
        {"9abc", "Reached unexpected end within the parsing tree"},
        {"", "Reached unexpected end within the parsing tree"},
        {"two words", "Reached unexpected end within the parsing tree"},
        {"(1+2", "Bracket not closed!"},
        {"()", "Bracket not closed!"},
        {"ab&7;", "Can't parse substitude token"},
        {"(&0;)", "Expression too large"},  // a bracket that contains itself
    };
    for (const auto& [text, message] : cases) {
        CAPTURE(text);
        CHECK_THROWS_WITH_AS(ExpressionParser::Eval(text), message, ParseException);
    }
    // These can be read and fail only when evaluated, hence the other exception: "sqrt(,)" calls
    // sqrt with no argument, and "/" is a product without factors.
    for (const char* text : {"sqrt(,)", "pow(2)", "inverselerp(1,2)", "/"}) {
        CAPTURE(text);
        CHECK_THROWS_AS(ExpressionParser::Eval(text), ParameterException);
    }
}

TEST_CASE("huge texts end soon") {
    const std::string open(100000, '('), close(100000, ')');
    CHECK_THROWS_AS(ExpressionParser::Eval(open + "1" + close), ParseException);
    std::string doubling = "(1)";
    // Bracket i + 1 names bracket i twice, so a short text asks for about 2^60 readings. The limit
    // must count work and not just depth or length.
    for (int i = 0; i < 60; ++i) doubling += "*(&" + std::to_string(i) + ";+&" + std::to_string(i) + ";)";
    CHECK_THROWS_AS(ExpressionParser::Eval(doubling), ParseException);
    // The opposite case: 49999 brackets side by side are long but flat, and must still be
    // accepted.
    std::string sum = "1";
    for (int i = 1; i < 50000; ++i) sum += "+(1)";
    CHECK(ExpressionParser::Eval(sum) == 50000);
}

TEST_CASE("names stay parameters that can be set") {
    Expression rent = ExpressionParser().EvaluateExpression("sqm * (rate + sqm) / 2");
    // sqm occurs twice but is one parameter; the order is that of first appearance.
    REQUIRE(rent.Parameters.size() == 2);
    CHECK(rent.Parameters[0].Name == "sqm");
    rent.SetVariable("sqm", 4);
    rent.SetVariable("rate", 1.5);
    rent.SetVariable("other", 9);
    // 4 * (1.5 + 4) / 2 = 11. Setting the unknown name "other" changed nothing.
    CHECK(rent.Value() == 11);
    // "*" splits before "/", so the division by 2 sits inside the second factor.
    CHECK(rent.ToString() == "( sqm[4] * ( ( rate[1.5] + sqm[4] ) * ( 1/2 ) ) )");
    CHECK_FALSE(rent.MultiValue());
    CHECK(ExpressionParser().EvaluateExpression("1, 2+3").MultiValue() == std::vector<double>{1, 5});
}

TEST_CASE("functions and constants of one's own") {
    ExpressionParser parser;
    parser.AddFunc("twice", [](std::span<const double> p) { return 2 * p[0]; });
    parser.AddConst("dozen", [] { return 12; });
    parser.RemoveFunc("max");
    CHECK(parser.Evaluate("twice(dozen)") == 24);
    // With max gone its name is ignored, and the bracket is a list worth its first item.
    CHECK(parser.Evaluate("max(1,2)") == 1);
    CHECK_FALSE(parser.ValidIdentifier("dozen"));
    parser.RemoveConst("dozen");
    CHECK(parser.ValidIdentifier("dozen"));
    // Eval uses a parser of its own, which the removal above didn't touch.
    CHECK(ExpressionParser::Eval("max(1,2)") == 2);
}

TEST_CASE("a formula becomes a function of its names") {
    const auto difference = ExpressionParser().EvaluateExpression("max(a, 0) - b").ToDelegate({"b", "a"});
    // Values follow the given names and not the formula: b = 1 and a = 10, so 10 - 1 = 9. The 99
    // has no name and is dropped.
    CHECK(difference({1, 10, 99}) == 9);
    // Sets b alone; a is still 10 from the call before, so 10 - 4 = 6.
    CHECK(difference({4}) == 6);
    const auto both = ExpressionParser().EvaluateExpression("x + 1, x * 2").ToMultiResultDelegate({"x"});
    CHECK(both({3}) == std::vector{4.0, 6.0});
}
