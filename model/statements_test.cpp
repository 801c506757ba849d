/*
 * Pins down the exact strings that the statement functions return, malformed input included, since
 * client and server have to agree on them.
 */
#include "model/statements.h"

#include <doctest/doctest.h>

using namespace game;
using Found = std::vector<std::string>;

TEST_CASE("statements are found as the server finds them") {
    CHECK(FindStatements("count(tag:chair)>=1 && count(useritem:a b)<2", "count") ==
          Found{"count(tag:chair)", "count(useritem:a b)"});
    CHECK(FindStatements("count(divisionitem)>=1", "count").empty());
    // The id takes at least one character, so the bracket right after "a:" belongs to it and the
    // statement runs on to the last one.
    CHECK(FindStatements("count(a:)>1 && count(b:c)", "count") == Found{"count(a:)>1 && count(b:c)"});
    // In turn: no kind before the colon, a line break before the closing bracket, no closing
    // bracket.
    CHECK(FindStatements("count(:x) count(a:b\n) count(a:b", "count").empty());
    CHECK(FindStatements("discount(a:b)", "count") == Found{"count(a:b)"});
    CHECK(FindStatements("count(count(a:b)", "count") == Found{"count(a:b)"});

    CHECK(FindBuildingDesignStatements("buildingdesign(shop1) || buildingdesign(shop2)") ==
          Found{"buildingdesign(shop1)", "buildingdesign(shop2)"});
    // The id needs two characters: "a" and the bracket after it.
    CHECK(FindBuildingDesignStatements("buildingdesign(a) || (b)") == Found{"buildingdesign(a) || (b)"});
    CHECK(FindBuildingDesignStatements("buildingdesign(a)").empty());
}

TEST_CASE("an endless row of statements is an error") {
    std::string text;
    // At 14 characters or more each, these make over 700,000, far beyond the limit of 20,000.
    for (int i = 0; i < 50000; ++i) text += "count(tag:a" + std::to_string(i) + ")+";
    CHECK_THROWS_WITH(FindStatements(text, "count"), "Expression too large");
}

TEST_CASE("a statement's body loses the keyword wherever it stands") {
    CHECK(StatementBody("count(divisionitem:discountsofa)", "count") == "divisionitem:dissofa");
    CHECK(StatementBody("count(a:b(c)", "count") == "a:bc");
    // Removing the inner "count" joins "co" and "unt" to a new one, which a single pass leaves
    // alone.
    CHECK(StatementBody("count(a:cocountunt)", "count") == "a:count");
}
