#include "base/url_parameters.h"

#include <doctest/doctest.h>

#include "api/property/division_service.h"
#include "base/json.h"
#include "model/user/impacted_user_data.h"
#include "model/user/user_items.h"

TEST_CASE("URL parameters are read back as they were written") {
    auto item = std::make_shared<game::ZVUserItem>();
    item->userItemId = "a&b=c d+e%/\u00fc[0].x";
    item->storedCount = -9'000'000'000;
    game::ImpactedUserData changes, read;
    changes.impactedUserItems = {item, std::make_shared<game::ZVUserItem>(), item};
    changes.updatedOwnedDivisionCount = 3;
    game::ReadUrlParameters(read, game::ToUrlParameters(changes));
    CHECK(read == changes);
    CHECK(read.impactedUserItems.Get()[0]->userItemId == item->userItemId);
}

TEST_CASE("Wrong URL parameters are refused or ignored") {
    game::BuyPlaceRequest room;
    game::ReadUrlParameters(room, "&&=&x&unknown=1&floor=2&useGemConvert=True&googlePlaceId=%4");
    CHECK(room.floor == 2);
    CHECK(room.useGemConvert);
    CHECK(room.googlePlaceId == "%4");
    for (const auto* wrong :
         {"floor=", "floor=x", "floor=5000000000", "floor=1.5", "googlePlaceId=%FF", "googlePlaceId=%ED%A0%80"}) {
        CHECK_THROWS_AS(game::ReadUrlParameters(room, wrong), game::JsonError);
    }
    game::ImpactedUserData changes;
    for (const auto* wrong : {"impactedUserItems=1", "impactedUserItems[99999999].count=1", "impactedUserItems[x]=1"}) {
        CHECK_THROWS_AS(game::ReadUrlParameters(changes, wrong), game::JsonError);
    }
}
