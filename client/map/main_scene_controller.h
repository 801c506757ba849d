// The controller of the map scene: ties the map to the session, the store and the cameras. Larger duties have
// components of their own, which find the scene here; README.md lists them.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/values.h"
#include "client/frame/game_scene_controller.h"
#include "client/map/absence_watch.h"
#include "engine/signal.h"

namespace game {
struct CostRewardItem;
struct DivisionBoostedModifierUpdate;
struct ZVItemDesign;
}  // namespace game

namespace client {

class MainScene;
class MapController;
class SceneTransitions;
class ZVPlaceComponent;

class MainSceneController : public engine::Component, public SceneControllerInterface {
public:
    using PlaceComponents = std::vector<ZVPlaceComponent*>;

    inline static engine::Handle<MainSceneController> instance;  // empty outside the map scene

    engine::Handle<MapController> mapController;
    engine::Handle<engine::Object> FloatingSignRoot;  // in the city's space; its children follow the map's origin
    engine::Handle<engine::Object> rootGroup;         // the player and what belongs to them; hidden while roaming
    engine::Handle<engine::Object> uiCanvas;
    engine::Handle<SceneTransitions> transitions;

    bool isRoaming = false;         // the map shows a place far from the player
    bool isRoamingPrivacy = false;  // and the room visited there is the player's own
    bool isFlyMode = false;
    bool MinimizeUI() const { return minimizeUI; }  // during a ride: taps on buildings are ignored
    void MinimizeNumberObjectOnScene(bool hide);
    bool isOnCar() const;  // in a taxi or on a ride job

    // For whatever stands or happens on the map.
    engine::Signal MapRelocated;    // the map has jumped elsewhere: what stood on it has to go, signs begin anew
    engine::Event<bool> Minimized;  // drops and vehicles hide, or show again
    engine::Signal Landed;          // once in a scene: the camera has come down to the player
    engine::Signal TimeTicked;      // each second, once the map is there; not during the tutorial
    engine::Signal TenantEventDue;  // every ten seconds; not during the tutorial

    // ---- Moves of the view

    void RoamTo(double latitude, double longitude);  // while roaming: back to the player, whatever the arguments
    void SetGPSToTarget(double latitude, double longitude);  // the same at once, without a flight
    void StartFlyMode();                                     // a tour over the city, without an end
    void BuildingSold(ZVPlaceComponent& place);  // the celebration; in place of the flight back from the building

    // Taps reach the map only while nobody halts them.
    void Enable3DTouch(bool enable, engine::Object& requester);

    // ---- Effects on buildings

    void ShowFireworkEffect(const std::string& placeId);
    void ShowFireworkEffect(const PlaceComponents& pieces);
    void ShowScaffoldingEffect(const std::string& placeId);
    void UpdateComboEffect(const base::List<game::DivisionBoostedModifierUpdate>& updates);
    void UpdateCollectableRentSignForZVPlace();
    bool HasLanded() const { return hasLanded_; }  // the first descent is over
    PlaceComponents GetBestAffordablePlaceComponents() const;
    void ResetAllPlacePrice();

    // ---- What the player has got, over the whole screen (reveals/)

    void ShowOpenGiftBoxAnimation(const base::List<game::CostRewardItem>& items,
                                  const base::List<base::Text>& unlockedIds);
    void ShowNewItemCollectedAni(const game::ZVItemDesign& design);

    // ---- Leaving the scene

    bool ShouldForceReload() const override;  // the game has been away for three minutes
    void ClearAllDataCrossScene();
    void ReloadGame() override;

    engine::Object* GetUICanvas() override { return uiCanvas.Get(); }
    engine::Camera* GetCamera(CameraType type) override;

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate(const engine::Frame& frame) override;
    void OnFocus(bool) override { shouldReload |= ShouldForceReload(); }
    void OnPause(bool) override { shouldReload |= ShouldForceReload(); }
    void OnLowMemory() override;

private:
    void AddPlayer();
    void FollowFlights();
    void FollowLoading();
    void FollowStore();
    void FlyendDelegate();
    void CameraCullingDistances(engine::Camera& camera) const;
    void UpdateTouches();
    engine::Routine DrawOnceLoaded();
    engine::Routine CheckReloadSignal();
    engine::Routine TimeTick();
    engine::Routine TenantEvent();

    engine::Handle<MainScene> scene_;
    bool minimizeUI = false, shouldReload = false, hasLanded_ = false;
    float refreshSignTime = 0;
    std::vector<engine::Handle<engine::Object>> requestsHalt3DTouch;
    std::map<std::string, double> lastFireworks_;  // when, by place id
    AbsenceWatch absence_;
};

// The map shows a place far from the player. False outside the map scene.
inline bool IsRoaming() { return MainSceneController::instance && MainSceneController::instance->isRoaming; }

}  // namespace client
