#pragma once

#include <memory>

#include "client/assets/asset_bundler_loader.h"
#include "client/map/places/place_component.h"

namespace client {

// A building of the quick list. Its row and the contract that the row opens share it.
struct AssetQuickListData {
    engine::Handle<ZVPlaceComponent> place;  // empty once the building has left the map
    int64_t Price = 0;                       // of the cheapest room
    int32_t CheapestFloorNumber = 1, RoomNumber = 1;
    int32_t DistanceFromUser = 0;  // metres
    int32_t TotalFloor = 0;
    double Area = 0;            // square metres
    engine::Vec3 Volume{0};     // width, height, length
    SpriteRef BuildingImage;    // may come later
    bool MakePurchase = false;  // the contract has been signed, and not refused
    bool isExploring = false;   // the server is being told of the building

    bool Explored() const { return place && place->hasZVData; }
};
using QuickListEntry = std::shared_ptr<AssetQuickListData>;

}  // namespace client
