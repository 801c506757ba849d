#include "server/city/residents.h"

#include <algorithm>

#include "atlas/chance.h"
#include "design/names/place_helper.h"
#include "server/city/people.h"

namespace server {
namespace {

constexpr double kRegionReach = 1100;  // metres from the middle of a region to its farthest corner, at most
constexpr std::size_t kMostKnown = 100'000;
constexpr int32_t kMostRoomsSold = 9;  // in one building; each travels with every answer about its region

constexpr std::array<const char*, 3> kFlats{"apartment1", "onebedflat", "familyflat"},
    kHouses{"house1", "rowhouse", "gardenhouse"}, kKitchens{"cafe1", "coffeebar", "bistro"},
    kOffices{"office1", "coworking", "designstudio"};

// The draws of one place, the same in every run.
class Draws {
public:
    explicit Draws(const std::string& placeId) : seed_(atlas::SeedOf(placeId) * 31 + 7) {}
    float Next() { return atlas::Chance(seed_ += 0x9e3779b9u); }
    int32_t Below(std::size_t count) { return static_cast<int32_t>(Next() * static_cast<float>(count)); }

private:
    std::uint32_t seed_;
};

struct Home {
    int32_t floor, roomNumber, resident;
    const char* design;
    int32_t level;      // of the design, from 0
    const char* plain;  // the first design of its kind that suits every room of the building

    const Resident& Owner() const { return AllResidents()[resident]; }
};

// By which people know their city.
bool IsLandmark(const atlas::Property& property) {
    constexpr const char* kUsages[] = {"arts_centre", "attraction",       "castle",  "cathedral",    "church",
                                       "library",     "lighthouse",       "minaret", "mosque",       "museum",
                                       "palace",      "place_of_worship", "stadium", "synagogue",    "temple",
                                       "theatre",     "townhall",         "tower",   "train_station"};
    constexpr float kKnown = 2'000, kUnmissable = 6'000;  // square metres, with a name of its own and without
    const float area = property.size.x * property.size.z;
    return area > (property.name.empty() ? kUnmissable : kKnown) || std::ranges::count(kUsages, property.usage) > 0;
}

// The finest first. Most high buildings stand, and all landmarks, while every third small plot is left to the players.
std::vector<Home> HomesIn(const ZVPlace& place, bool isLandmark) {
    Draws draws(place.googlePlaceId.str());
    if (draws.Next() > (place.floorCount >= 5 ? .86f : .68f) && !isLandmark) return {};
    const int32_t rooms = place.TotalDivisionCount();
    const int32_t tries = 1 + draws.Below(std::min(rooms / 2, kMostRoomsSold));
    std::vector<Home> homes;
    for (int32_t i = 0; i < tries; ++i) {
        const int32_t room = draws.Below(rooms), resident = draws.Below(AllResidents().size()), level = draws.Below(3);
        const int32_t floor = room / place.divisionPerFloor + 1, number = room % place.divisionPerFloor + 1;
        const float taste = draws.Next();
        const auto& chain = place.floorCount <= 2 && taste < .8f ? kHouses
                            : floor == 1 && taste < .9f          ? kKitchens
                            : taste > .8f                        ? kOffices
                                                                 : kFlats;
        const auto isSame = [&](const Home& home) { return home.floor == floor && home.roomNumber == number; };
        const char* plain = &chain == &kKitchens && place.floorCount > 2 ? kFlats[0] : chain[0];
        if (std::ranges::none_of(homes, isSame)) homes.push_back({floor, number, resident, chain[level], level, plain});
    }
    std::ranges::stable_sort(homes, std::greater(), &Home::level);
    return homes;
}

Ref<ZVAddress> AddressOf(const atlas::Property& property) {
    auto address = std::make_shared<ZVAddress>();
    address->streetName = property.street;
    address->address = property.street.empty()   ? property.address.city
                       : property.number.empty() ? property.street
                                                 : property.street + ' ' + property.number;
    address->suburb = property.address.suburb;
    address->city = property.address.city;
    address->country = property.address.country;
    return address;
}

Ref<ZVPlace> PlaceOf(const atlas::Property& property) {
    auto size = std::make_shared<ZVPlaceSize>();
    size->width = std::max(1, static_cast<int32_t>(property.size.x));
    size->height = static_cast<int32_t>(property.size.y);
    size->length = std::max(1, static_cast<int32_t>(property.size.z));
    const auto location = std::make_shared<ZVLocation>(property.position.latitude, property.position.longitude);
    const auto place = NewPlace(property.placeId, location, size);
    place->address = AddressOf(property);
    place->name = property.name.empty() ? place->address->address : Text(property.name);
    const std::vector<Home> homes = HomesIn(*place, IsLandmark(property));
    for (const Home& home : homes) {
        const auto& card = place->soldRooms.Edit().emplace_back(std::make_shared<ZVRoomCard>());
        card->floor = home.floor;
        card->roomNumber = home.roomNumber;
    }
    if (homes.empty()) return place;
    place->buildingDesignId = HasFreeRoom(*place) ? homes.front().plain : homes.front().design;
    place->representerId = homes.front().Owner().userId;
    return place;
}

}  // namespace

Ref<ZVPlace> Residents::Survey(std::string_view placeId) {
    const atlas::Property* property = Find(placeId);
    return property ? PlaceOf(*property) : nullptr;
}

std::vector<Ref<ZVPlace>> Residents::InhabitedIn(uint64_t regionCellId) {
    MakeRoomInMemory();
    std::vector<Ref<ZVPlace>> places;
    if (const auto inhabited = inhabited_.find(regionCellId); inhabited != inhabited_.end()) {
        for (const std::string& placeId : inhabited->second) places.push_back(PlaceOf(*known_.at(placeId)));
        return places;
    }
    std::vector<std::string> ids;
    const auto [lat, lng] = PlaceHelper::RegionIdToLatLng(regionCellId);
    const auto isHere = [&](atlas::LatLng at) {
        return PlaceHelper::ToRegionId(at.latitude, at.longitude) == regionCellId;
    };
    for (atlas::Property& property : survey_.Within({lat, lng}, kRegionReach, isHere)) {
        const std::string id = property.placeId;
        if (auto place = PlaceOf(property); !place->soldRooms.empty()) {
            places.push_back(std::move(place));
            ids.push_back(id);
        }
        known_[id] = std::move(property);
    }
    inhabited_[regionCellId] = std::move(ids);
    return places;
}

std::vector<Text> Residents::PlaceIdsAround(const ZVLocation& spot) {
    constexpr double kReach = 400;  // metres
    auto properties = survey_.Within({spot.lat, spot.lng}, kReach);
    const double narrowing = std::cos(glm::radians(spot.lat));
    std::ranges::stable_sort(properties, {}, [&](const atlas::Property& property) {
        return std::hypot(property.position.latitude - spot.lat, (property.position.longitude - spot.lng) * narrowing);
    });
    std::vector<Text> ids;
    for (const atlas::Property& property : properties) ids.emplace_back(property.placeId);
    return ids;
}

std::vector<Ref<ZVDivision>> Residents::RoomsIn(const ZVPlace& place) {
    const atlas::Property* property = Find(place.googlePlaceId);
    if (!property) return {};
    std::vector<Ref<ZVDivision>> rooms;
    for (const Home& home : HomesIn(place, IsLandmark(*property))) {
        const auto& room = rooms.emplace_back(NewRoom(place, home.floor, home.roomNumber));
        room->ownerId = home.Owner().userId;
        room->ownerName = home.Owner().userName;
        room->buildingDesignId = home.design;
        room->isPlaceRepresenter = rooms.size() == 1;
        room->placeBuildingDesignId = rooms.front()->buildingDesignId;
    }
    return rooms;
}

const atlas::Property* Residents::Find(std::string_view placeId) {
    MakeRoomInMemory();
    const auto [known, isNew] = known_.try_emplace(std::string(placeId));
    if (isNew) known->second = survey_.Find(known->first);
    return known->second ? &*known->second : nullptr;
}

void Residents::MakeRoomInMemory() {
    if (known_.size() <= kMostKnown) return;
    known_.clear();
    inhabited_.clear();
}

}  // namespace server
