// What fills a busy street: each kind alone for a benchmark of its own, and all of them for the map as it is played.
#pragma once

#include "bench/other_players_around.h"
#include "client/map/vehicles/traffic.h"
#include "client/net/data_controller.h"
#include "model/map/droppings.h"
#include "model/map/playable_location.h"

namespace client {

inline void FillStreets(std::size_t vehicles) {
    MainSceneController::instance->TimeTicked.Disconnect(*Traffic::instance);
    while (Traffic::instance->allTrucks.size() < vehicles) {
        const auto places = TheScene().mapController->GetRandomPlaceComponents(2);
        Traffic::instance->SendTruckFromBuildingToBuilding(*places.at(0), *places.at(1));
    }
}

// Besides those of the server, in a square of that many metres.
inline void AddDrops(std::uint32_t count, float side) {
    DataController& data = *DataController::Instance();
    for (std::uint32_t i = 0; i < count; ++i) {
        const engine::Vec3 way = engine::Vec3(engine::Chance(i) - .5f, 0, engine::Chance(i + 9000) - .5f) * side;
        const engine::LatLng place = City().ToLatLng(TheScene().player->position + way);
        const auto drop = std::make_shared<game::ZVDropping>();
        drop->droppingId = "bench" + std::to_string(i);
        drop->droppingType = game::DroppingType::Item;
        drop->additionalObjectJson = R"({"itemDesignId":"sofa","countPerPickup":1})";
        drop->location = std::make_shared<game::ZVLocation>(place.latitude, place.longitude);
        drop->expiredDate = data.UtcNow() + std::chrono::hours(1);
        data.NewDataReceived(game::List<game::ZVDropping>{drop});
    }
}

// In rings around the player, so that many share the picture from any side.
inline void AddMarkers(int count) {
    constexpr game::PlayableType kKinds[] = {game::PlayableType::ATM, game::PlayableType::GROCERY_STORE,
                                             game::PlayableType::SHOPPING, game::PlayableType::HOSPITAL};
    const engine::Vec3 player = WorldPosition(*TheScene().player);
    for (int i = 0; i < count; ++i) {
        const float angle = static_cast<float>(i) * 2.4f, distance = 30 + static_cast<float>(i) * 3;
        const engine::LatLng at =
            City().ToLatLng(player + engine::Vec3(std::sin(angle), 0, std::cos(angle)) * distance);
        const auto location = std::make_shared<game::ZVPlayableLocation>();
        location->googlePlaceId = "bench" + std::to_string(i);
        location->centerPoint = std::make_shared<game::ZVLocation>(at.latitude, at.longitude);
        location->types = {kKinds[i % 4]};
        DataController::Instance()->NewDataReceived(game::List<game::ZVPlayableLocation>{location});
    }
}

// Call Step before each frame.
class LifeAround {
public:
    LifeAround() {
        FillStreets(30);
        AddDrops(30, 240);
        AddMarkers(30);
    }
    void Step() { others_.Step(); }

private:
    OtherPlayersAround others_{20, 160};
};

}  // namespace client
