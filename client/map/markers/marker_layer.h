// What stands over the city besides the signs of its places: the markers of stores and cash points, and the symbols of
// things on the map. It lies between the city and the head-up display, of which it keeps clear; the signs give way to
// it.
#pragma once

#include "client/map/markers/playable_location_controller.h"

namespace client {

class SignLayer;

class MarkerLayer : public engine::Component {
public:
    inline static engine::Handle<MarkerLayer> instance;  // empty outside the map scene

    std::vector<engine::Handle<PlayableLocationController>> allPlayables;
    std::vector<engine::Handle<engine::Object>> coveringUI;  // nothing stands under these

    static MarkerLayer& Make(engine::Object& screen, SignLayer& signs);

    void GeneratePlayableLocation(const base::Ref<game::ZVPlayableLocation>& location);
    void GeneratePlayableLocation(const base::List<game::ZVPlayableLocation>& locations);
    // Over a thing of the map, so many metres above its foot. It goes with that thing, or when its object is destroyed.
    FloatingSignController& AddSymbol(const std::string& symbol, engine::Object& over, float above);
    // Under a finger: a marker, or the thing that a symbol stands over. Null: none.
    engine::Object* MarkerAt(engine::Vec2 point) const;

    void OnLateUpdate(const engine::Frame& frame) override;  // when the camera has moved
    void Bind(engine::Binder& binder) override { BIND(binder, tokens, room); }

private:
    struct Symbol {
        engine::Handle<FloatingSignController> floating;
        engine::Handle<engine::Object> over;
    };

    void KeepSignsFrom(engine::Object& mark);
    void ForgetUnstored();
    void Remove(const std::function<bool(const game::ZVPlayableLocation&)>& goes);
    void TakeHudRoom();
    std::optional<float> TakeRoom(const engine::Area& wanted, float asideBefore);
    void PlaceMarker(PlayableLocationController& marker, bool isOnMap, bool isShown, const engine::Frame& frame);
    void Place(FloatingSignController& floating, bool mayBeShown, float largest, const engine::Frame& frame);

    engine::Handle<engine::Object> tokens;
    engine::Handle<engine::Object> room;  // that the head-up display leaves
    engine::Handle<SignLayer> signs_;
    std::vector<Symbol> symbols_;
    std::vector<engine::Area> taken_;  // from the screen's lower left corner
    engine::Mat4 view_{0};             // from the scene to the screen
};

}  // namespace client
