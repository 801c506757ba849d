// A prototype: points fall on the map, and those stay that land on a region.
#pragma once

#include "engine/physics/physics.h"

namespace client {

// Sets up the physics around it.
class GamePointController : public engine::Component {
public:
    static constexpr int PLAYER_LAYER = 0, GAMEPOINT_LAYER = 10;

    void OnCreate() override;
};

// One of the points; it needs a collider.
class GamePointBrain : public engine::Component {
public:
    bool onRegion = false;

    void OnStart() override;

private:
    engine::Routine Settle();
};

}  // namespace client
