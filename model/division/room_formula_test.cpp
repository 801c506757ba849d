/*
 * Checks that RoomFormula gives what putting the room's numbers into the text would give, whether
 * or not the text could be parsed beforehand. One room and context serve the whole table; IsParsed
 * tells which way a text went, ValueFor what came out, and the last three texts must throw.
 */
#include "model/division/room_formula.h"

#include <doctest/doctest.h>

#include "design/config/default_config.h"
#include "model/testing/test_context.h"

using namespace game;

TEST_CASE("a formula that is read once gives what blind replacing gives") {
    TestContext context;
    context.designs.config = FromJson<ZVDefaultConfig>(R"({"sqrPerSpace":10})");
    // Sqm is 120 and availablespace 120 / 10 - 1 = 11, so the first case is 120 * (1 + 2 / 4) + 11
    // = 191.
    const auto room = FromJson<ZVDivision>(R"({"divisionSize":{"length":10,"width":12},"placeTotalFloorCount":9,
        "roomCard":{"floor":2},"divisionSubLevel":-3,"spaceOfItemOnTheWay":1})");
    room->CalculateAttributes(context);
    const struct {
        std::string text;
        bool isParsed;
        double value;
    } cases[] = {
        {"SQM * (1 + min(floor, topfloor) / 4) + availablespace", true, 191},
        {"totalfloor - floor", true, 7},
        {"divisionsublevel^2", true, -9},  // the sign binds looser than the power
        {"floor(2.5)", false, 2.5},        // the room's floor takes the function's name
        {"1floor", false, 12},
        {"sqm + userlevel", false, 120},
        {"count(divisionitem:sofa) + floor", false, 2},
        {"divisionsublevel (5)", false, -5},
    };
    for (const auto& [text, isParsed, value] : cases) {
        CAPTURE(text);
        const RoomFormula formula(text);
        CHECK(formula.IsParsed() == isParsed);
        CHECK(formula.ValueFor(context, *room) == value);
    }
    // Putting in the number makes 2*-3 of the first text, which is refused.
    for (const char* text : {"2*divisionsublevel", "(sqm", ""})
        CHECK_THROWS_AS(RoomFormula(text).ValueFor(context, *room), ParseException);
}
