// The only way to places and their rooms: what the store has, else what the residents own.
#pragma once

#include <map>

#include "server/store.h"

namespace game {
struct Designs;
struct ZVDivision;
struct ZVLocation;
struct ZVPlace;
struct ZVPlaceSize;
}  // namespace game

namespace server {

using namespace game;

class Residents;

// Lives as long as one operation. Within it each id has one object; Put it when you have changed it.
class Places {
public:
    Places(Store& store, Residents& residents, const Designs& designs, UtcTime now)
        : store_(store), residents_(residents), designs_(designs), now_(now) {}
    static void Prepare(Store& store);  // once, at the start

    // Null when there is none.
    Ref<ZVPlace> Find(std::string_view placeId);
    Ref<ZVDivision> FindRoom(std::string_view divisionId);

    std::vector<Ref<ZVPlace>> InRegion(uint64_t regionCellId);
    std::vector<Ref<ZVDivision>> RoomsIn(std::string_view placeId);  // sold ones, and those that the system holds
    std::vector<Ref<ZVDivision>> RoomsOwnedBy(std::string_view userId);

    // A building that nobody has looked at before, as our map knows it, else as the player's shows it. Not yet put.
    Ref<ZVPlace> Explore(const Text& placeId, Ref<ZVLocation> location, Ref<ZVPlaceSize> size, PlaceUsageType usage);

    void Put(const Ref<ZVPlace>& place);
    void Put(const Ref<ZVDivision>& room);
    void PutQuietly(const Ref<ZVDivision>& room);  // nobody hears of it

    // What has been put, for those around to hear of.
    const std::vector<Ref<ZVPlace>>& ChangedPlaces() const { return changedPlaces_; }
    const std::vector<Ref<ZVDivision>>& ChangedRooms() const { return changedRooms_; }

private:
    // The object that stands for the record's id: the first that was read.
    Ref<ZVPlace> Held(const Ref<ZVPlace>& place);
    Ref<ZVDivision> Held(const Ref<ZVDivision>& room);
    std::vector<Ref<ZVDivision>> StoredRooms(std::string_view field, std::string_view text);

    Store& store_;
    Residents& residents_;
    const Designs& designs_;
    const UtcTime now_;
    std::map<std::string, Ref<ZVPlace>, std::less<>> places_;
    std::map<std::string, Ref<ZVDivision>, std::less<>> rooms_;
    std::vector<Ref<ZVPlace>> changedPlaces_;
    std::vector<Ref<ZVDivision>> changedRooms_;
};

// With its floors and rooms, all free; without name and address.
Ref<ZVPlace> NewPlace(const Text& placeId, Ref<ZVLocation> location, Ref<ZVPlaceSize> size);
// Without owner and design.
Ref<ZVDivision> NewRoom(const ZVPlace& place, int32_t floor, int32_t roomNumber);
std::string RoomId(std::string_view placeId, int32_t floor, int32_t roomNumber);
// One that neither a player nor the system holds. It is sold in the design that the place names.
bool HasFreeRoom(const ZVPlace& place);

}  // namespace server
