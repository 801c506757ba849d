/*
 * Plays visitors of a test city who look at, approach and pick up drops through the same
 * operations that a client calls. Finders supplies two players and the steps they share: list a
 * region, choose a drop by type, walk to a set distance and ask for it. Place and time steer the
 * cases, since heartbeats move a player and city.now is set by hand. The cases cover how densely
 * drops lie, who gets them, repeated requests, the drone, expiry, the news of new drops and what a
 * full inventory leaves on the ground.
 */
#include <set>

#include "api/property/droppings_service.h"
#include "design/names/place_helper.h"
#include "design/names/storage_names.h"
#include "model/map/droppings.h"
#include "server/testing/test_city.h"

using namespace server;

namespace {

const uint64_t kRegion = PlaceHelper::ToRegionId(50, 10);

struct Finders {
    TestCity city;
    Visitor ann{city, "ann"}, bob{city, "bob"};

    static List<ZVDropping> Drops(Visitor& who, uint64_t region = kRegion) {
        return who.Do(api::queryRegionDataRequest, "{'regionCellIds':[" + std::to_string(region) + "]}")->droppingItems;
    }
    // Searches Ann's view anew at each call, so after a pickup it yields another drop than before.
    Ref<ZVDropping> First(DroppingType type) {
        return FindFirst(Drops(ann), [&](const auto& drop) { return drop.droppingType == type; });
    }
    static std::string Pick(const ZVDropping& drop, const std::string& more = "") {
        return "{'isSuccess':true,'regionId':" + std::to_string(drop.regionCellId) + ",'droppingItemId':'" +
               drop.droppingId.str() + "'" + more + '}';
    }
    // Walking north changes only the latitude, where a degree is about 111,200 m everywhere, so no
    // correction for the longitude is needed. The heartbeat is what moves the player on the
    // server.
    static void StandNorthOf(const ZVDropping& drop, double metres, Visitor& who) {
        const ZVLocation spot(drop.location->lat + metres / 111'200, drop.location->lng);
        who.Do(api::heartBeat, "{'location':" + ToJson(spot) + '}');
    }
    std::string Refusal(Visitor& who, const ZVDropping& drop) {
        return who.Try(api::pickupDropping, Pick(drop))->status->info.str();
    }
};

}  // namespace

// The places include the equator, the southern half, the far north and a spot just short of the
// date line. A circle of 200 m covers about 125,700 square metres and a field about 12,400, so
// some ten drops are to be expected.
TEST_CASE_FIXTURE(Finders, "wherever one stands, some drops are within reach, and never a crowd") {
    for (const auto [lat, lng] :
         {std::pair{50., 10.}, {51.1759, 71.4386}, {0., 0.}, {-33.9, -70.7}, {69.65, 179.999}}) {
        int near = 0;
        // The circle may cross the border of a region, so the neighbouring regions are counted
        // too.
        for (const uint64_t region : PlaceHelper::AllNeighbourRegionIds(lat, lng))
            for (const auto& drop : Drops(ann, region)) near += drop->location->DistanceInMeterTo({lat, lng}) < 200;
        CHECK_MESSAGE((near >= 6 && near <= 15), lat, ": ", near);
    }
}

TEST_CASE_FIXTURE(Finders, "a drop goes to who comes first, once, and the region hears of it") {
    const size_t count = Drops(ann).size();
    const auto drop = First(DroppingType::Item);
    const auto item = drop->GetAdditionalObject<DroppingItemInfo>();
    const int64_t before = ann.Count(item->itemDesignId.str());
    StandNorthOf(*drop, 199, ann);
    StandNorthOf(*drop, 0, bob);
    CHECK(ann.Do(api::pickupDropping, Pick(*drop))->userDrone->lastUsageRemainingBattery == 5);
    CHECK(std::ranges::count(city.Announced(), "401 " + PusherHelper::RegionChannelName(kRegion)) == 1);
    // The same request again must succeed without paying; the count below would otherwise be too
    // high.
    ann.Do(api::pickupDropping, Pick(*drop));
    CHECK(ann.Count(item->itemDesignId.str()) == before + item->countPerPickup);
    CHECK(Refusal(bob, *drop) == "This is no longer there.");

    const auto spirit = First(DroppingType::Spirit);
    StandNorthOf(*spirit, 349, bob);
    CHECK(bob.Do(api::pickupDropping, Pick(*spirit))->impactedUserData->impactedSpiritOnUsers.size() == 1);
    // The clock stands still in this case, so no field has renewed its drop and exactly the item
    // and the spirit are missing.
    CHECK(Drops(bob).size() == count - 2);
}

TEST_CASE_FIXTURE(Finders, "an item far away takes the drone, and one that has expired cannot be had") {
    const auto drop = First(DroppingType::Item);
    // Shared items can be reached up to 200 m plus 180 m of slack, so 400 m is too far on foot.
    StandNorthOf(*drop, 400, ann);
    CHECK(Refusal(ann, *drop) == "This is too far away.");
    // The second round repeats a finished pickup. The charge stays at 4 because PickUp returns
    // before it would send the drone again.
    for (int time = 0; time < 2; ++time)
        CHECK(ann.Do(api::pickupDropping, Pick(*drop, ",'isUsingDrone':true"))->userDrone->lastUsageRemainingBattery ==
              4);

    const auto late = First(DroppingType::Item);
    // The clock is set to the exact moment of expiry, at which the drop must already be gone.
    city.now = late->expiredDate.Time();
    StandNorthOf(*late, 0, ann);
    CHECK(Refusal(ann, *late) == "This is no longer there.");
}

TEST_CASE_FIXTURE(Finders, "who stays on the map hears of each new drop once") {
    // A multiset keeps duplicates. A drop told twice would count 2 and one never told 0, and both
    // fail the check for exactly 1.
    std::multiset<std::string> known;
    for (const auto& drop : Drops(ann)) known.insert(drop->droppingId.str());
    // Twenty beats of four minutes make 80 minutes, longer than a drop lasts, so each field
    // changes at least once. Some beats fall in the same turn as the one before.
    for (int beat = 0; beat < 20; ++beat) {
        city.now += 4min;
        ann.Do(api::heartBeat, "{'location':{'lat':50,'lng':10}}");
        for (const auto& [channel, json] : city.announcements) {
            const auto message = FromJson<PusherMessage>(json);
            if (message->messageType != MessageType::ItemDropping) continue;
            CHECK(channel == PusherHelper::PrivateUserChannelName(ann.userId));
            const auto news = FromJson<NewDroppingItemMessage>(message->pusherMessageData);
            // Only a share of the fields changes in a turn, so a message about half of them or
            // more would mean that old drops were told again.
            CHECK(news->droppingItems.size() < known.size() / 2);
            for (const auto& drop : news->droppingItems)
                if (drop->regionCellId == kRegion) known.insert(drop->droppingId.str());
        }
        const auto lying = Drops(ann);
        CHECK(std::ranges::all_of(lying, [&](const auto& drop) { return known.count(drop->droppingId.str()) == 1; }));
    }
}

TEST_CASE_FIXTURE(Finders, "what the inventory cannot hold waits on the ground, for its owner alone") {
    bob.Get("armchair", 30);
    city.As(bob.userId, [](Player& player) { player.GiveItem("sofa", 1); });
    // Private drops come after the shared ones, so the sofa just laid down is the last.
    const auto sofa = Drops(bob).Get().back();
    CHECK(bob.Try(api::pickupPrivateDropping, Pick(*sofa))->status->code == ApiStatusCode::NoEnoughInventorySpace);
    CHECK_FALSE(ann.Try(api::pickupPrivateDropping, Pick(*sofa))->IsSuccess());
    // Makes room for the sofa, which the refused attempt above has left on the ground.
    bob.Get("armchair", -2);
    bob.Do(api::pickupPrivateDropping, Pick(*sofa));
    CHECK(bob.Count("sofa") == 1);
}
