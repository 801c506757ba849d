/*
 * Checks the logic parser from the outside: a text goes in, and a verdict, a number or an
 * exception comes out. Tables of texts on fresh parsers cover conditions, errors and plain
 * numbers. The later cases keep a parser or an expression, give values to names and evaluate
 * again, to see that the changes arrive.
 */
#include "design/expressions/logic_expression.h"

#include <doctest/doctest.h>

using namespace game;
using LogicExpressionParser::Parser;

// Uses a new parser per call, so that a variable met in one text can't reach the next. The parser
// is a temporary, but it lives until GetResult has returned.
static bool Holds(std::string_view text) { return Parser().Parse(text).GetResult(); }

TEST_CASE("conditions give the server's verdict") {
    const struct {
        std::string text;
        bool holds;
    } cases[] = {
        {"5 >= 3 and 2 < 1", false},
        {"5 >= 3 or 2 < 1", true},
        {"!(1 == 1)", false},
        {"not (2 > 3)", true},
        {"not 2 > 3", false},
        {"1 > 0 xor 2 > 0", false},
        {"level >= 1", false},
        {"isdebug or 1 == 1", false},
        {"2^3 > 5", true},
        {"(2^3) > 9", false},
        {"max (1, 7) >= 7", true},
        {"clamp(15, 0, 10) == 10", true},
        {"clamp01(-3) == 0", true},
        {"pi > 3.14 and pi < 3.15", true},
        {"true", true},
        {"TRUE", false},
        {"1>0&&2>1||0>1", true},
        {"0 > 1 && (1 > 0 || 1 > 0)", false},
        {" 0 > 1", false},
        {"3", true},
        {"0", false},
        {"&&", true},
        {"||", false},
        {"max(1,7)", true},
        {"1 != 2", true},
        {"3 <= 3", true},
        {"{drone} == 0", true},
        {"{drone}", false},
        {"(1 > 0) + (2 > 1) == 2", true},
        {"inverselerp(10, 20, 25) == 1", true},
    };
    for (const auto& [text, holds] : cases) {
        // One CHECK serves the whole table, so a failure report needs the text to tell which row
        // broke.
        CAPTURE(text);
        CHECK(Holds(text) == holds);
    }
}

TEST_CASE("texts that are no conditions") {
    const struct {
        std::string text;
        const char* message;
    } cases[] = {
        {"3 >", "> operator needs an expression on either side"},
        {"1 >= 2 >= 3", ">= operator needs an expression on either side"},
        {"(1 > 0", "Bracket not closed!"},
        {"{}", "Bracket not closed!"},
        {"{a", "Bracket not closed!"},
        {"a $Bx; b", "Can't parse bracket substitution token"},
        {"inverselerp(1) > 0", "InverseLerp need 3 parameters."},
        {"($B0;)", "Expression too large"},  // a bracket that contains itself
    };
    for (const auto& [text, message] : cases) {
        CAPTURE(text);
        // Compares the message as well as the type, so rewording an error breaks this table.
        CHECK_THROWS_WITH_AS(Holds(text), message, ExpressionError);
    }
    CHECK_THROWS_AS(Holds(""), ParseException);
    CHECK_THROWS_AS(Holds("9 lives"), ParseException);
    // Brackets nested 100000 deep must end in an exception instead of using up the stack.
    CHECK_THROWS_AS(Holds(std::string(100000, '(') + "1" + std::string(100000, ')')), ParseException);
}

// Approx absorbs rounding in the table. The last check uses == on purpose: from left to right the
// sum is 0.6000000000000001, while adding the bracket first would give 0.6.
TEST_CASE("numbers") {
    const struct {
        std::string text;
        double value;
    } cases[] = {
        {"1 + 2 * 3", 7}, {"10 / 4 / 5", 0.5}, {"-2 ^ 2", -4}, {"1, 2", 1},
        {"min(3)", 0},    {"2 > 1", 1},        {"/4/2", 2},    {"0.3 - (0.2 + 0.1)", 0},
    };
    for (const auto& [text, value] : cases) {
        CAPTURE(text);
        CHECK(Parser().ParseNumber(text).GetNumber() == doctest::Approx(value));
    }
    // Added from left to right, whatever the brackets.
    CHECK(Parser().ParseNumber("0.1 + (0.2 + 0.3)").GetNumber() == 0.1 + 0.2 + 0.3);
}

TEST_CASE("names can be given values") {
    const Parser parser;
    auto expression = parser.Parse("level >= 5 && member");
    CHECK_FALSE(expression.GetResult());
    expression["level"].Set(7.0);
    // Set after parsing and through the parser, yet the expression sees it, so both must look at
    // the same variables.
    parser.context->GetVariable("member").Set(true);
    CHECK(expression.GetResult());

    // What is known without being told, and what is not.
    using namespace LogicExpressionParser;
    CHECK(parser.context->FindVariable("pi")->GetNumber() == doctest::Approx(3.14159));
    CHECK_FALSE(parser.context->FindVariable("rent"));
    // Without the built-in names pi counts as 0 and max(1, 2) as 1, so the sum is 1 and not 2 +
    // 3.14.
    const Parser plain(ParsingContext(false));
    CHECK(plain.ParseNumber("max(1, 2) + pi", std::make_shared<ExpressionContext>(false)).GetNumber() == 1);
}

TEST_CASE("variables and commands may be functions, which are asked at each evaluation") {
    using namespace LogicExpressionParser;
    struct Doubling : ICommandParser {
        bool Parse(const Parser& parser, std::string_view command, ValueProvider& result) override {
            if (!command.starts_with("twice ")) return false;
            // The inner text is read once, here; the function keeps the result and evaluates it
            // anew, so later values of level count.
            result.Set([number = parser.ParseNumber(command.substr(6))] { return 2 * number.GetNumber(); });
            return true;
        }
    };
    ParsingContext parsing;
    parsing.AddCommandParser(std::make_shared<Doubling>());
    LogicExpression condition = Parser(parsing).Parse("isopen and { twice (level + 1) } + {unknown} == 8");
    double level = 2;
    // Captured by reference, so changing the local is enough: level 2 gives 2 * 3 + 0 = 6, level 3
    // gives 8. The unclaimed {unknown} adds 0.
    condition["level"].Set([&] { return level; });
    condition["isopen"].Set([] { return true; });
    CHECK_FALSE(condition.GetResult());
    level = 3;
    CHECK(condition.GetResult());
    condition["isopen"].Set(false);
    CHECK_FALSE(condition.GetResult());
}
