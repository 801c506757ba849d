#include "model/user/user.h"

#include <doctest/doctest.h>

#include "base/json.h"
#include "model/user/user_items.h"
#include "model/user/user_look.h"

using namespace game;

TEST_CASE("newer player data leave stacks and the look in use in place") {
    auto held = FromJson<ZVUser>(R"({"userId":"u1","trophy":1,"userLookString":"{\"hatDesignId\":\"old\"}",
                                     "userItems":{"a":{"userItemId":"a","count":3}}})");
    const auto newer = FromJson<ZVUser>(R"({"userId":"u1","trophy":2,"userLookString":"{\"hatDesignId\":\"new\"}",
                                            "userItems":{"a":{"userItemId":"a","count":9}}})");
    held->GetUserLookConfig();
    held->CopyFrom(*newer);
    CHECK(held->trophy == 2);
    CHECK(held->GetUserItemByIUserItemId("a")->count() == 3);
    CHECK(held->ModelVersion == 1);
    CHECK(*held == *newer);
    CHECK(held->GetUserLookConfig()->hatDesignId == "old");
    CHECK(Clone(*held)->GetUserLookConfig()->hatDesignId == "new");
}

TEST_CASE("the keys of the name search stay at home, but are copied and compared") {
    ZVUser user;
    user.nameSearchSortKey = "ann";
    CHECK(ToJson(user) == ToJson(ZVUser()));
    CHECK_FALSE(user == ZVUser());
    CHECK(Clone(user)->nameSearchSortKey == "ann");
}

TEST_CASE("the look") {
    ZVUser user;
    CHECK(user.GetUserLookConfig()->eyelidValue == 0.5f);
    CHECK(user.userLookString.str() == ToJson(UserLookConfig()));
    CHECK_FALSE(FromJson<ZVUser>(R"({"userLookString":""})")->GetUserLookConfig());
    const auto spoilt = FromJson<ZVUser>(R"({"userLookString":"[broken"})");
    CHECK(spoilt->GetUserLookConfig()->eyelidValue == 0.5f);
    CHECK(spoilt->userLookString == "[broken");

    auto look = std::make_shared<UserLookConfig>();
    look->lipColor = "red";
    user.SetUserLookConfig(look);
    CHECK(FromJson<UserLookConfig>(user.userLookString)->lipColor == "red");
    user.SetUserLookConfig(nullptr);  // read again from the text
    CHECK(user.GetUserLookConfig()->lipColor == "red");
}

TEST_CASE("only face, skin and make-up change the face") {
    const UserLookConfig original;
    const auto changes = [&](auto change) {
        auto look = Clone(original);
        change(*look);
        return look->IsChangingFace(original);
    };
    CHECK_FALSE(changes([](UserLookConfig& look) { look.hairDesignId = "bob"; }));
    CHECK_FALSE(changes([](UserLookConfig& look) { look.eyesColorRGBString = "1,0,0"; }));
    CHECK(changes([](UserLookConfig& look) { look.eyelidValue += 0.01f; }));
    CHECK(changes([](UserLookConfig& look) { look.blusherColor = "rose"; }));
    CHECK(changes([](UserLookConfig& look) { look.lipColor = ""; }));  // empty is not absent
}

TEST_CASE("an edited look takes over the face but no empty parts") {
    auto look = FromJson<UserLookConfig>(R"({"clothesDesignId":"coat","hatDesignId":"cap","jawValue":1})");
    look->SetFromUpdated(*FromJson<UserLookConfig>(
        R"({"clothesDesignId":"","hatDesignId":"crown","shoesDesignId":"boots","jawValue":0})"));
    CHECK(ToJson(*look) ==
          ToJson(*FromJson<UserLookConfig>(
              R"({"clothesDesignId":"coat","hatDesignId":"cap","shoesDesignId":"boots","jawValue":0})")));
}

TEST_CASE("hints, roles and new players") {
    ZVUser user;
    user.MarkHintAsFinished(UserHintType::TenantEvent);
    CHECK_FALSE(user.IsHintFinished(UserHintType::Drone));
    user.MarkHintAsFinished(UserHintType::Drone);
    CHECK(user.IsHintFinished(UserHintType::Drone));
    CHECK(user.hintFlag == 6);

    user.userType = UserType::Normal;
    CHECK_FALSE(user.IsAllowAdminPageLogin());
    user.userType = UserType::CommunityManager;
    CHECK(user.IsAllowAdminPageLogin());

    user.genderType = GenderType::Male;
    CHECK(user.IsNewUser());
    user.userName = "Ann";
    CHECK_FALSE(user.IsNewUser());
}
