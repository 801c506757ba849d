#include "server/city/residents.h"

#include <doctest/doctest.h>

#include "base/folders.h"
#include "base/json.h"
#include "design/names/place_helper.h"
#include "server/city/places.h"

using namespace server;

TEST_CASE("residents own real rooms in most buildings, in the mapped city and in the town") {
    for (const ZVLocation& at : {ZVLocation(51.1759, 71.4386), ZVLocation(-33.87, 151.2)}) {
        const uint64_t region = PlaceHelper::ToRegionId(at);
        Residents residents(base::FetchedFolder() / "tiles");
        const auto places = residents.InhabitedIn(region);
        REQUIRE(places.size() > 200);
        CHECK(residents.InhabitedIn(region).size() == places.size());  // when asked again, too
        int faults = 0;
        for (const auto& place : places) {
            const auto rooms = residents.RoomsIn(*place);
            faults += place->regionCellId != region || rooms.size() != place->soldRooms.size() || place->name.empty();
            for (const auto& room : rooms) {
                const ZVRoomCard& card = *room->roomCard;
                faults += !place->IsRoomSold(card.floor, card.roomNumber) || card.floor > place->floorCount ||
                          room->Area() < 1;
            }
            faults += place->TotalDivisionCount() > 1 && place->AvailableShare() == 0;
        }
        CHECK(faults == 0);

        Residents afterRestart(base::FetchedFolder() / "tiles");
        for (const auto& place : {places.front(), places.back()})
            CHECK(ToJson(*afterRestart.Survey(place->googlePlaceId)) == ToJson(*place));
    }
}
