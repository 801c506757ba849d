#pragma once

#include "client/map/camera/camera_group_manager.h"
#include "client/map/camera/camera_rotate_character.h"
#include "client/map/camera/camera_to_object_visual_helper.h"
#include "client/map/map_controller.h"

namespace client {

// Builds the map scene: the city, its light, the player's figure and the cameras. The components that bring it to life
// find everything here. README.md shows the tree.
class MainScene : public engine::Component {
public:
    static constexpr engine::LatLng kStart{51.1759, 71.4386};
    static constexpr float kPersonSize = 6.2f;  // people are drawn too big, to be seen from above

    // Without a screen nobody can touch it: for pictures and tests.
    explicit MainScene(engine::LatLng start = kStart, engine::Screen* screen = nullptr)
        : start_(start), screen_(screen) {}

    engine::Handle<engine::Object> player, cameraRig;
    engine::Handle<MapController> mapController;
    engine::Handle<ZVSunMoonController> sunMoon;
    engine::Handle<engine::Camera> mainCamera;
    engine::Handle<CameraRotateCharacter> orbit;

    // Puts the player there, the camera with it.
    void MovePlayer(engine::Vec3 place);

    void OnCreate() override;

private:
    void AddMap();
    void AddPlayer();
    void AddCameras();
    void AddInterface();

    engine::LatLng start_;
    engine::Screen* screen_;
};

}  // namespace client
