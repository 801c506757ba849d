#pragma once

#include "client/frame/game_scene_controller.h"

namespace client {

// The pin on the spot that the player walks to.
class NavigationWaypoint : public QuorMonoBehavior {
public:
    void Kill() { ObjectDisappear(); }
    engine::Vec3 Extent() const;  // metres from the spot: to the ring's edge, and up to the pin's top

    void OnCreate() override;
    void OnUpdate(const engine::Frame& frame) override;

private:
    engine::Handle<engine::Object> waypoint, ring_, body_;
    float age_ = 0;
};

}  // namespace client
