#include "model/user.h"

#include <doctest/doctest.h>

#include "base/json.h"
#include "model/user_items.h"

using namespace game;

TEST_CASE("newer player data leave the stacks in place") {
    auto held = FromJson<ZVUser>(R"({"userId":"u1","userItems":{"a":{"userItemId":"a","count":3}},"trophy":1})");
    auto newer = FromJson<ZVUser>(R"({"userId":"u1","userItems":{"a":{"userItemId":"a","count":9}},"trophy":2})");
    held->CopyFrom(*newer);
    CHECK(held->trophy == 2);
    CHECK(held->userItems.Find("a")->get()->count() == 3);
    CHECK(held->ModelVersion == 1);
    CHECK(*held == *newer);
}
