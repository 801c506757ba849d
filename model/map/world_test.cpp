// The small records of the map and the market.
#include <doctest/doctest.h>

#include <cmath>

#include "design/costs/cost_reward.h"
#include "design/tables/item_design.h"
#include "model/map/delivery_truck.h"
#include "model/map/droppings.h"
#include "model/map/playable_location.h"
#include "model/others/market.h"
#include "model/others/shared_user.h"
#include "model/testing/test_context.h"
#include "model/user/user_look.h"
#include "model/user/user_side_tables.h"

using namespace game;
using namespace std::chrono_literals;

namespace {

// The member is neither copied nor compared.
template <class T, class Value> void CheckOwn(Value T::* member, Value value) {
    // The value must differ from Value(), or the checks could not tell a copied member from an
    // ignored one.
    T held;
    held.*member = value;
    CHECK(held == T());
    CHECK(Clone(held).get()->*member == Value());
    // Taking over a record in which the member is unset must leave the local value standing.
    held.CopyFrom(T());
    CHECK(held.*member == value);
}

}  // namespace

// Records carry enums as numbers in their JSON, so a shifted value would change the meaning of
// data already written. These samples from along each enum stop the build if that happens.
static_assert(int(PlaceType::ATM) == 11 && int(PlaceType::LODGING) == 70 && int(PlaceType::ZOO) == 130);
static_assert(int(PlayableType::GROCERY_STORE) == 23 && int(PlayableType::SHOPPING) == 55 &&
              int(PlayableType::ZOO) == 64);

TEST_CASE("distances along the earth are cut to whole metres") {
    // Half the way round, from pole to pole, is 20,032,365 m, so one degree is 111,290.9 m and is
    // cut to 111,290. At latitude 51.5 a hundredth of a degree of longitude shrinks by the cosine
    // to 692.8 m, cut to 692. Longitudes -180 and 180 are the same meridian, hence 0.
    const struct {
        double lat, lng, otherLat, otherLng;
        int32_t metres;
    } cases[] = {
        {51.5, -0.12, 51.5, -0.12, 0}, {10, 5, 11, 5, 111'290},     {51.5, -0.12, 51.5, -0.11, 692},
        {0, -180, 0, 180, 0},          {90, 0, -90, 0, 20'032'365},
    };
    for (const auto& [lat, lng, otherLat, otherLng, metres] : cases)
        CHECK(ZVLocation(lat, lng).DistanceInMeterTo({otherLat, otherLng}) == metres);
    // What is not a number and what is out of range raise different exceptions, and the limits
    // hold for both ends of the distance.
    CHECK_THROWS_AS(ZVLocation(NAN, 0).DistanceInMeterTo({}), std::invalid_argument);
    CHECK_THROWS_AS(ZVLocation(90.1, 0).DistanceInMeterTo({}), std::out_of_range);
    CHECK_THROWS_AS(ZVLocation().DistanceInMeterTo({0, -181}), std::out_of_range);
    // DistanceTo treats the coordinates as points on a plane and has no limits: sides of 300 and
    // 400 give 500.
    CHECK(ZVLocation(300, 0).DistanceTo({0, 400}) == 500);
}

TEST_CASE("a location's cell is a leaf") {
    // The lowest set bit of an S2 id marks its level, and in a leaf that is the very last bit.
    CHECK(ZVLocation(0, 0).GetS2CellId() == 0x1000000000000001);
    // The shift keeps the top 16 bits, which name a large region, so the check does not depend on
    // the exact leaf.
    CHECK((ZVLocation(51.5, -0.12).GetS2CellId() >> 48) == 0x4876);  // London
    // Unlike the distance in metres, the cell id must not throw on senseless coordinates. Its
    // value is left open.
    CHECK_NOTHROW(ZVLocation(NAN, 1e300).GetS2CellId());
}

TEST_CASE("locations and rooms as texts") {
    CHECK(ZVLocation(51.5, -0.12).ToString() == "lat:51.5,lng-0.12");
    CHECK(FromJson<ZVRoomCard>(R"({"floor":2,"roomNumber":3})")->ToString() == "room 3 on floor 2");
}

TEST_CASE("what the client has added to a record outlasts the server's updates") {
    CheckOwn(&ZVPlayableLocation::linkedToPlaceId, Text("head"));
    CheckOwn(&ZVDropping::isEssential, true);
    CheckOwn(&ZVMarketPlaceItem::purchaseState, PurchaseState::Sold);
    CheckOwn(&ZVUserDrone::batteryUsedInCurrentFlight, 3);
    // Being left out of copies does not keep the member from being read from JSON.
    CHECK(FromJson<ZVDropping>(R"({"isEssential":true})")->isEssential);
    // The drone's own count is not written out even when the input had it, whereas a zero in an
    // ordinary number field is.
    CHECK(ToJson(*FromJson<ZVUserDrone>(R"({"batteryUsedInCurrentFlight":3})")) ==
          R"({"lastUsageRemainingBattery":0})");
}

TEST_CASE("a drop shows the design that its payload names") {
    TestContext context;
    context.designs.items = TableOf<ZVItemDesign>({R"({"itemDesignId":"sofa"})"});
    // Text that cannot be parsed must give no design instead of an exception. The type decides how
    // the payload is read: an event ignores an item's id, and a spirit called sofa is not looked
    // up among the items.
    const std::tuple<DroppingType, const char*, bool> cases[] = {
        {DroppingType::Item, R"({"itemDesignId":"sofa"})", true},
        {DroppingType::Item, R"({"itemDesignId":"gone"})", false},
        {DroppingType::Item, "[broken", false},
        {DroppingType::Event, R"({"itemDesignId":"sofa"})", false},
        {DroppingType::Spirit, R"({"spiritDesignId":"sofa"})", false},
    };
    ZVDropping drop;
    for (const auto& [type, payload, isShown] : cases) {
        drop.droppingType = type;
        drop.additionalObjectJson = payload;
        CHECK(bool(drop.droppingDeisng(context)) == isShown);
    }

    // The drop is still of type Spirit from the last case above, and it shows although the context
    // has not been given region 7. A drop that is related to a mission waits until the two regions
    // match.
    drop.regionCellId = 7;
    CHECK(drop.ShouldShowen(context));
    drop.droppingType = DroppingType::MissionRelated;
    CHECK_FALSE(drop.ShouldShowen(context));
    context.regionCellId = 7;
    CHECK(drop.ShouldShowen(context));
}

TEST_CASE("a truck counts the clock's whole seconds and has arrived only after its time") {
    TestContext context;
    // The odd 700 ms make the cut to whole seconds visible in the cases below.
    context.now = std::chrono::sys_days(std::chrono::year(2024) / 5 / 1) + 700ms;
    ZVDeliveryTruck truck;
    // A truck whose arrival time was never set counts as arrived.
    CHECK(truck.HasArrived(context));
    // The clock stands at .7 of a second: 90.2 s later is 90.9 s past the whole second and counts
    // 90, while 90.4 s later is 91.1 s past it and counts 91. At 0 ms the truck is still on its
    // way; 1 ms past its time it has arrived, though the count is 0 in both cases.
    const std::tuple<std::chrono::milliseconds, int64_t, bool> cases[] = {
        {90'200ms, 90, false}, {90'400ms, 91, false}, {0ms, 0, false}, {-1ms, 0, true}, {-10s, -10, true}};
    for (const auto& [untilArrival, seconds, hasArrived] : cases) {
        truck.arrivalTime = context.now + untilArrival;
        CHECK(truck.RemainingTime(context) == seconds);
        CHECK(truck.HasArrived(context) == hasArrived);
    }
}

TEST_CASE("prices in each currency") {
    // The price text tells cash from everything else, so other currencies read as gems too. The
    // cost item does tell them apart, and its id stays empty for trading points.
    const std::tuple<CurrencyType, const char*, Text> cases[] = {
        {CurrencyType::Cash, "$750", "cash"},
        {CurrencyType::Gem, "750 gems", "gem"},
        {CurrencyType::InfluencePoint, "750 gems", "influence"},
        {CurrencyType::TradingPoint, "750 gems", Text()},
    };
    ZVPropertyAuction auction;
    ZVMarketPlaceItem listing;
    auction.currentBidPrice = listing.price = 750;
    for (const auto& [currency, text, item] : cases) {
        auction.currencyType = listing.currencyType = currency;
        CHECK(auction.PriceString() == text);
        CHECK(listing.PriceCostRewardItem()->itemDesignId == item);
    }
}

TEST_CASE("a player as others see them") {
    // The input holds things that must not reach the view, such as the email, and values that
    // differ from the defaults, so that a field copied by mistake would show.
    const ZVSharedUserData view(*FromJson<ZVUser>(R"({"userId":"ann","city":"Bonn","email":"ann@example.com",
        "userSelfScore":3,"userDivisionScore":4,"messagePrivacyType":1,"locationSharingType":2,
        "userItems":{"x":{"itemDesignId":"xp","count":20},"i":{"itemDesignId":"influence","count":9}}})"));
    // The score is 3 + 4 = 7. Influence and message privacy appear as 0 because the constructor
    // does not take them from the player.
    CHECK(ToJson(view) == R"({"userId":"ann","genderType":0,"score":7,"influence":0,"locationSharingType":2,)"
                          R"("messagePrivacyType":0,"nameAddressData":{"city":"Bonn"},"userLevel":2})");
    // No look text gives null, but a broken one gives the default look, whose jaw value is 0.5.
    CHECK_FALSE(view.GetUserLookConfig());
    CHECK(FromJson<ZVSharedUserData>(R"({"userLookString":"[broken"})")->GetUserLookConfig()->jawValue == 0.5f);
}
