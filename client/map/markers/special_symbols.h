#pragma once

namespace client {

// The names of the templates that things on the map show above themselves.
struct MapObjectSpecialSymbolManager {
    static constexpr const char* emptyDivSymbol = "EmptyDivSymbol";
    static constexpr const char* ownedDivSymbol = "OwnedDivSymbol";
    static constexpr const char* ownerFaceSymbol = "OwnerFaceSymbol";
    static constexpr const char* rentalCollectableSign = "RentalCollectableSign";
    static constexpr const char* giveMissionSymbol = "GiveMissionSymbol";  // somebody has a mission, or its reward
    static constexpr const char* missionInteractSymbol = "MissionInteractSymbol";  // somebody is to be visited
};

}  // namespace client
