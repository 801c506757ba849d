#pragma once

#include <string>

#include "engine/maps/atlas.h"

namespace client {

class MainScene;
class MainSceneController;

// The longer moves of the view: to a place far away and home again, to another scene, and the celebration of a
// purchase. One runs at a time, and taps on the map wait for its end.
class SceneTransitions : public engine::Component {
public:
    SceneTransitions(MainSceneController& controller, MainScene& scene) : controller_(controller), scene_(scene) {}

    void RoamTo(engine::LatLng place);
    void SetGPSToTarget(engine::LatLng place);
    void StartFlyMode();
    void BuildingSold(const engine::Box& building);
    void GotoBoardGameScene();
    void FlyToEarth();
    void Abandon();  // the game begins anew, and nothing here may load another scene

    engine::Routine FlyinCameraFlyDown();

private:
    void Begin(engine::Routine routine);
    engine::Routine WithoutTouches(engine::Routine routine);
    engine::Routine FlyinCameraFlyUp();
    engine::Routine ChangingPlaceTranssison(engine::LatLng to);
    engine::Routine LoadMapData(engine::LatLng to);
    void MoveMap(engine::LatLng to);
    void Leave(engine::Routine routine);
    engine::Routine GotoBoardGame();
    engine::Routine FlyToEarthRoutine();
    void LoadBoardGame() { LoadScene("MiniDravik"); }
    void LoadEarth() { LoadScene("EarthScene"); }
    void LoadScene(const std::string& name);
    engine::Routine SoldPoseRoutine(engine::Box building);
    void PopUpAt(engine::Vec3 place);
    void EndPose();

    MainSceneController& controller_;  // both are on this object
    MainScene& scene_;
    engine::RoutineHandle running_;
    bool isLeaving_ = false;  // for another scene
    engine::Handle<engine::Object> halting_, soldSign_;
};

}  // namespace client
