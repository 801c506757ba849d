#include "server/city/venues.h"

#include "design/names/place_helper.h"

namespace server {

using namespace game;

std::optional<PlayableType> PlayableTypeOf(const atlas::Venue& venue) {
    const std::string& usage = venue.usage;
    if (usage == "atm" || usage == "bank") return PlayableType::ATM;
    if (usage == "convenience" || usage == "supermarket") return PlayableType::GROCERY_STORE;
    if (usage == "clothes") return PlayableType::SHOPPING;
    if (usage == "hairdresser" || usage == "hospital") return PlayableType::HOSPITAL;
    return {};
}

bool IsDressingStore(const atlas::Venue& venue) {
    const auto type = PlayableTypeOf(venue);
    return type == PlayableType::SHOPPING || type == PlayableType::HOSPITAL;
}

std::vector<Ref<ZVPlayableLocation>> PlayableLocationsIn(atlas::Survey& atlas, uint64_t regionCellId) {
    constexpr double kReach = 1000;  // metres from the middle of a region to its farthest corner
    const auto [lat, lng] = PlaceHelper::RegionIdToLatLng(regionCellId);
    std::vector<Ref<ZVPlayableLocation>> locations;
    for (const atlas::Venue& venue : atlas.VenuesWithin({lat, lng}, kReach)) {
        const auto type = PlayableTypeOf(venue);
        if (!type || PlaceHelper::ToRegionId(venue.position.latitude, venue.position.longitude) != regionCellId)
            continue;
        ZVPlayableLocation& location = *locations.emplace_back(std::make_shared<ZVPlayableLocation>());
        location.googlePlaceId = venue.id;
        location.s2CellId = regionCellId;
        location.displayName = venue.name;
        location.centerPoint = std::make_shared<ZVLocation>(venue.position.latitude, venue.position.longitude);
        location.types = {*type};
        location.address = venue.number.empty() ? venue.street : venue.number + " " + venue.street;
    }
    return locations;
}

}  // namespace server
