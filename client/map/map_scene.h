#pragma once

#include "client/map/camera/camera_group_manager.h"
#include "client/map/camera/camera_rotate_character.h"
#include "client/map/camera/camera_to_object_visual_helper.h"
#include "client/map/camera/flyin_camera_controller.h"
#include "client/map/city/map_controller.h"
#include "client/map/player/character_brain.h"

namespace client {

// Builds the map scene: the city, its light, the player's figure and the cameras. The components that bring it to life
// find everything here. README.md shows the tree.
class MainScene : public engine::Component {
public:
    static constexpr engine::LatLng kStart{51.1759, 71.4386};
    static constexpr float kPersonSize = 6.2f;  // people are drawn too big, to be seen from above

    // Without a part of the screen nobody can touch it: for pictures and tests.
    explicit MainScene(engine::LatLng start = kStart, engine::Object* canvas = nullptr)
        : start_(start), canvas_(canvas) {}

    engine::Handle<engine::Object> rootGroup, player, cameraRig;
    engine::Handle<engine::Object> FloatingSignRoot;  // its children follow the map's origin
    engine::Handle<CharacterBrain> brain;
    engine::Handle<FlyinCameraController> flyin;
    engine::Handle<CaemraToObjectVisualHelper> sight;
    engine::Handle<engine::SceneTouches> touches;  // empty without a screen
    engine::Handle<MapController> mapController;
    engine::Handle<ZVSunMoonController> sunMoon;
    engine::Handle<engine::Camera> mainCamera;
    engine::Handle<CameraRotateCharacter> orbit;

    // Puts the player there, the camera with it.
    void MovePlayer(engine::Vec3 place);

    void SetPersonSize(float size);
    float ZoomedPersonSize() const;  // close up, people have nearly their natural size

    void OnCreate() override;
    void OnUpdate(const engine::Frame& frame) override;

private:
    void AddMap();
    void AddPlayer();
    void AddCameras();
    void AddFlyinCamera(CameraGroupManager& cameras);
    void AddInterface();
    void Zoomed();
    void Shift(engine::Vec3 by);

    engine::LatLng start_;
    engine::Handle<engine::Object> canvas_;
};

}  // namespace client
