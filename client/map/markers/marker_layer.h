// The markers of stores and cash points, between the city and the head-up display. The signs of places give way to
// them.
#pragma once

#include "client/map/markers/playable_location_controller.h"

namespace client {

class SignLayer;

class MarkerLayer : public engine::Component {
public:
    inline static engine::Handle<MarkerLayer> instance;  // empty outside the map scene

    std::vector<engine::Handle<PlayableLocationController>> allPlayables;

    static MarkerLayer& Make(engine::Object& screen, SignLayer& signs);

    void GeneratePlayableLocation(const base::Ref<game::ZVPlayableLocation>& location);
    engine::Object* MarkerAt(engine::Vec2 point) const;  // under a finger; null: none

    void OnLateUpdate(const engine::Frame& frame) override;  // when the camera has moved
    void Bind(engine::Binder& binder) override { BIND(binder, tokens, room); }

private:
    void ForgetUnstored();
    void Remove(const std::function<bool(const game::ZVPlayableLocation&)>& goes);
    std::optional<float> TakeRoom(const engine::Area& wanted, float asideBefore);
    void Place(PlayableLocationController& marker, bool isOnMap, const engine::Frame& frame);

    engine::Handle<engine::Object> tokens;
    engine::Handle<engine::Object> room;  // that the head-up display leaves
    engine::Handle<SignLayer> signs_;
    std::vector<engine::Area> taken_;
};

}  // namespace client
