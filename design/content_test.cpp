#include <doctest/doctest.h>

#include "design/testing/design_checker.h"
#include "model/rule_context.h"

using namespace game;

TEST_CASE("the game's own designs are sound") {
    const auto designs = ReadDesigns(ReadDesignFolder("content/design", UtcTime()), [](const RuleError& error) { FAIL_CHECK(error.message); });
    for (const std::string& complaint : CheckDesigns(*designs)) FAIL_CHECK(complaint);
}
