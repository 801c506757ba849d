// The controller of the map scene: ties the map to the store, the messages and the cameras. Larger duties have
// components of their own, which find the scene here; README.md lists them.
#pragma once

#include <string>
#include <vector>

#include "base/values.h"
#include "client/frame/game_scene_controller.h"
#include "engine/signal.h"

namespace game {
struct DivisionBoostedModifierUpdate;
}

namespace client {

class MapController;
class ZVPlaceComponent;

class MainSceneController : public engine::Component, public SceneControllerInterface {
public:
    using PlaceComponents = std::vector<ZVPlaceComponent*>;

    inline static engine::Handle<MainSceneController> instance;  // empty outside the map scene

    engine::Handle<MapController> mapController;
    engine::Handle<engine::Object> FloatingSignRoot;  // in the city's space; parent of signs and vehicles
    engine::Handle<engine::Object> rootGroup;         // the player and what belongs to them; hidden while roaming
    engine::Handle<engine::Object> uiCanvas;

    bool isRoaming = false;         // the map shows a place far from the player
    bool isRoamingPrivacy = false;  // and the room visited there is the player's own
    bool isFlyMode = false;
    bool MinimizeUI() const { return minimizeUI; }  // during a ride: taps on buildings are ignored

    engine::Signal MapRelocated;  // the map has jumped elsewhere: what stood on it has to go, signs begin anew

    // ---- Moves of the view

    void RoamTo(double latitude, double longitude);  // while roaming: back to the player, whatever the arguments
    void BuildingSold(ZVPlaceComponent& place);      // the celebration; in place of the flight back from the building

    // Taps reach the map only while nobody halts them.
    void Enable3DTouch(bool enable, engine::Object& requester);

    // ---- Effects on buildings

    void ShowFireworkEffect(const std::string& placeId);
    void ShowFireworkEffect(const PlaceComponents& pieces);
    void ShowScaffoldingEffect(const std::string& placeId);
    void UpdateComboEffect(const game::List<game::DivisionBoostedModifierUpdate>& updates);
    void UpdateCollectableRentSignForZVPlace();
    PlaceComponents GetBestAffordablePlaceComponents() const;
    void ResetAllPlacePrice();

    // ---- SceneControllerInterface

    engine::Object* GetUICanvas() override { return uiCanvas.Get(); }
    engine::Camera* GetCamera(CameraType type) override;
    void ReloadGame() override;

    void OnCreate() override;

private:
    bool minimizeUI = false;
    std::vector<engine::Handle<engine::Object>> requestsHalt3DTouch;
};

}  // namespace client
