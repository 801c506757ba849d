/*
 * Tests a building's answers on a small tower in memory: its name by height, the floor and room to
 * offer, the price of a held room and the look-up of loaded records. Room cards and cash are set
 * up through the fixture, while division records go straight into its context. Within a case the
 * steps build on each other, so their order matters.
 */
#include "model/map/place.h"

#include <doctest/doctest.h>

#include "design/config/default_config.h"
#include "model/division/division.h"
#include "model/testing/test_context.h"
#include "model/user/reservations.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

using namespace game;

namespace {

// A building of 3 floors with 4 rooms each, unless told otherwise. It starts with nothing sold or
// held, a bare user and a bare config.
struct Tower {
    TestContext context;
    ZVPlace place;

    explicit Tower(int32_t floors = 3, int32_t rooms = 4) {
        place.googlePlaceId = "tower";
        place.floorCount = floors;
        place.divisionPerFloor = rooms;
        context.user = std::make_shared<ZVUser>();
        context.designs.config = std::make_shared<ZVDefaultConfig>();
    }
    void Sell(int32_t floor, std::initializer_list<int32_t> rooms) {
        for (const int32_t room : rooms) {
            auto card = std::make_shared<ZVRoomCard>();
            card->floor = floor;
            card->roomNumber = room;
            place.soldRooms.Edit().push_back(card);
        }
    }
    void Hold(int32_t floor, int32_t room, int64_t price) {
        auto card = std::make_shared<ZVSystemHoldRoomCard>();
        card->floor = floor;
        card->roomNumber = room;
        card->buyBackPrice = price;
        place.systemHoldRooms.Edit().push_back(card);
    }
    int32_t OfferWith(int64_t cash) {
        auto stack = std::make_shared<ZVUserItem>();
        stack->itemDesignId = "cash";
        stack->storedCount = cash;
        // With the one key "c", each call replaces the cash of the call before instead of adding
        // to it.
        context.user->userItems.Edit()["c"] = stack;
        return place.CheapestAvailableFloor(context);
    }
};

}  // namespace

TEST_CASE("a building is named by its height") {
    ZVPlace place;
    // Each limit and the number just below it, then 0, which falls through to the last name.
    const std::pair<int32_t, const char*> cases[] = {{12, "High-rise"}, {9, "High-rise"}, {8, "Mid-rise"},
                                                     {5, "Mid-rise"},   {4, "Low-rise"},  {2, "Low-rise"},
                                                     {1, "Single"},     {0, "Single"}};
    for (const auto& [floors, name] : cases) {
        place.floorCount = floors;
        CHECK(place.BuildingType() == name);
    }
}

TEST_CASE("the floor to offer has a free room, else one that the player can pay, else the cheapest") {
    Tower tower;
    // All floors are free, but floor 1 is visited last, so 2 comes first.
    CHECK(tower.OfferWith(0) == 2);
    tower.Sell(2, {1, 2, 3, 4});
    tower.Sell(3, {1, 2, 3, 4});
    CHECK(tower.OfferWith(0) == 1);

    Tower full;
    full.Sell(1, {1, 2, 3, 4});
    full.Sell(2, {1, 2, 3});
    full.Sell(3, {1, 2, 3});
    full.Hold(2, 4, 5000);
    full.Hold(3, 4, 3000);
    // Cash of 1000 or 3000 pays for neither room, as the price must be below the cash, so the
    // cheaper floor is offered. At 4000 floor 3 can be paid; at 6000 floor 2 can be too, and it is
    // visited first.
    CHECK(full.OfferWith(1000) == 3);
    CHECK(full.OfferWith(3000) == 3);
    CHECK(full.OfferWith(4000) == 3);
    CHECK(full.OfferWith(6000) == 2);

    CHECK(Tower(1).OfferWith(0) == 1);
    CHECK(Tower(0).OfferWith(0) == 1);
    // Two billion floors without rooms: the answer has to come before the loop over the floors.
    CHECK(Tower(2'000'000'000, 0).OfferWith(0) == 1);
    CHECK(Tower(2'000'000'000, -1).OfferWith(0) == 1);
}

TEST_CASE("the room to offer is free, else held by the system") {
    Tower tower;
    tower.Sell(2, {1, 2});
    CHECK(tower.place.GetCheapestRoomNumberAvailableInFloor(2) == 3);
    CHECK(tower.place.DoesFloorHaveUnsoldRooms(2) == 2);
    tower.Sell(2, {3});
    tower.Hold(2, 4, 100);
    CHECK(tower.place.GetCheapestRoomNumberAvailableInFloor(2) == 4);
    CHECK(tower.place.DoesFloorHaveUnsoldRooms(2) == 0);
    CHECK(tower.place.IsRoomSold(2, 3));
    CHECK_FALSE(tower.place.IsRoomSold(3, 3));
    CHECK(tower.place.IsRoomDuzurover(2, 4)->buyBackPrice == 100);
    CHECK(tower.place.DoesFloorHaveDuzurover(3).empty());
    CHECK(tower.place.AvailableShare() == 12 - 3);

    tower.Sell(1, {1, 2, 3, 4});
    // Sold out with nothing held, so this 1 is the fallback and not a free room.
    CHECK(tower.place.GetCheapestRoomNumberAvailableInFloor(1) == 1);
}

TEST_CASE("a room held by the system costs what its card says, and the duty for the buyer's own rooms and bids") {
    Tower tower;
    // startFrom counts the buyer's rooms and bids together. None gives no duty, one room gives 0.1
    // of 5000, which is 500, and one room plus one bid gives 4 times 5000, which is 20,000.
    tower.context.designs.config = FromJson<ZVDefaultConfig>(
        R"({"stampDutyRates":[{"startFrom":0},{"startFrom":1,"stampDutyRate":0.1},{"startFrom":2,"stampDutyRate":4}]})");
    tower.Hold(2, 4, 5000);
    // Not 0, so that the checks prove that both are written.
    int64_t distanceDuty = 1, stampDuty = 1;
    const auto price = [&] { return tower.place.PriceForUser(tower.context, 2, 4, distanceDuty, stampDuty); };
    CHECK(price() == 5000);
    CHECK((distanceDuty == 0 && stampDuty == 0));
    tower.context.user->userId = "ann";
    // The record names no place: the duty also counts rooms outside this building.
    tower.context.divisions = {FromJson<ZVDivision>(R"({"ownerId":"ann"})")};
    CHECK(price() == 5500);
    tower.context.user->reservedResources.Edit().push_back(std::make_shared<ZVReservedResource>());
    CHECK(price() == 25'000);
    CHECK((distanceDuty == 0 && stampDuty == 20'000));
}

TEST_CASE("a place knows its loaded rooms") {
    Tower tower;
    tower.context.user->userId = "ann";
    for (
        const char* json :
        {R"({"divisionId":"a","googlePlaceId":"tower","ownerId":"bob","ownerName":"Bob","roomCard":{"floor":1,"roomNumber":2}})",
         R"({"divisionId":"b","googlePlaceId":"tower","ownerId":"ann","roomCard":{"floor":3,"roomNumber":2},
              "buildingItems":[{"itemDesignId":"sofa","count":9},{"itemDesignId":"sofa","count":1},null]})",
         R"({"divisionId":"c","googlePlaceId":"tower","ownerId":"ann","roomCard":{"floor":3,"roomNumber":1},"buildingItems":null})",
         R"({"divisionId":"d","googlePlaceId":"other","ownerId":"ann"})"})
        tower.context.divisions.push_back(FromJson<ZVDivision>(json));
    std::string order;
    for (const auto& division : tower.place.SortedDivisions(tower.context)) order += division->divisionId.str();
    // Floor 3 comes first, with room 1 (c) before room 2 (b), then floor 1 (a): the reverse of the
    // loading order.
    CHECK(order == "cba");
    CHECK(tower.place.DivisionForFloor(tower.context, 3, 2)->divisionId == "b");
    CHECK(tower.place.DivisionForFloor(tower.context, 2, 2) == nullptr);
    // Only b and c; d is also ann's but belongs to another place.
    CHECK(tower.place.CurrentUserShare(tower.context) == 2);
    CHECK(tower.place.OtherUserShare(tower.context) == 1);
    CHECK(tower.place.representUser(tower.context) == "Bob");
    // The stacks of 9 and 1 count as two, while the null entry and the null list of c add nothing.
    CHECK(tower.place.ItemCount(tower.context, "sofa") == 2);
}
