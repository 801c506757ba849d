#include "client/map/player/touch_game_behavior_handler.h"

#include "client/frame/feature_manager.h"
#include "client/frame/menu_panel.h"
#include "client/map/camera/flyin_camera_controller.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/map/places/building_visual_helper.h"
#include "client/map/player/player_manager.h"
#include "client/net/data_controller.h"
#include "client/net/tutorial.h"
#include "model/user.h"

namespace client {

using namespace engine;

namespace {

bool IsLedElsewhere() {
    const auto hud = MainSceneUIController::instance;
    if (hud && hud->isPlayerInTaxi) return true;
    const game::ZVUser* user = DataController::Instance()->CurrentUser();
    return TutorialInterface::Current() && user && user->tutorialPhase < game::TutorialPhase::Finish;
}

}  // namespace

void TouchGameBehaviorHandler::OnCreate() {
    touches_->touched.Connect(*this, [this](Touch::Phase phase, const Pointer& pointer) { Touched(phase, pointer); });
}

bool TouchGameBehaviorHandler::MayWalk() const {
    const MainSceneController& scene = *MainSceneController::instance;
    return touches_->isPassing && !scene.isRoaming && !FlyinCameraController::Find()->IsShown() &&
           !MenuPanelController::IsMenuPanelOpen() && !IsLedElsewhere();
}

void TouchGameBehaviorHandler::Touched(Touch::Phase phase, const Pointer& pointer) {
    if (phase == Touch::Phase::Began) {
        fingers_.push_back(pointer.finger);
        clicking = fingers_.size() == 1 && MayWalk();
        totalDownTime = 0;
        mousePos = pointer.position;
        return;
    }
    if (pointer.position != mousePos || phase == Touch::Phase::Cancelled) clicking = false;
    if (phase != Touch::Phase::Ended && phase != Touch::Phase::Cancelled) return;
    std::erase(fingers_, pointer.finger);
    if (clicking) Click(false);
}

void TouchGameBehaviorHandler::OnUpdate(const Frame& frame) {
    if (!PlayerManager::Instance()) return;
    if (IsLedElsewhere()) {
        clicking = false;
        return PlayerManager::Instance()->CancelNavigation();
    }
    if (clicking && (totalDownTime += static_cast<float>(frame.delta)) >= clickDuration) Click(true);
}

void TouchGameBehaviorHandler::Click(bool isLong) {
    clicking = false;
    if (!MayWalk()) return;
    if (!isLong && touches_->inFront && touches_->inFront(mousePos)) return;  // a sign takes the tap
    const std::vector<Hit> hits = touches_->Under(mousePos);
    if (hits.empty()) {
        if (const auto ground = GroundUnder(mousePos)) OnLongClick(*ground);
        return;
    }
    const Object& touched = *hits.front().object;
    const bool hasOwnTap =
        touched.layer == MapLayer::Building || touched.layer == MapLayer::Sign || touched.FindInParents<PressHandler>();
    if ((hasOwnTap && !isLong) || hits.front().distance > distance) return;
    OnLongClick(hits.front().point);
}

std::optional<Vec3> TouchGameBehaviorHandler::GroundUnder(Vec2 point) const {
    const Vec2 size = App::Current().screen.Size();
    const Ray ray =
        PlayerManager::Instance()->mainCamera->Through({point.x / size.x, point.y / size.y}, size.x / size.y);
    if (ray.from.y + ray.way.y * distance > 0) return std::nullopt;
    return ray.from - ray.way * (ray.from.y / ray.way.y);
}

void TouchGameBehaviorHandler::OnLongClick(Vec3 point) {
    if (!FeatureManager::EnableCovidMode) return;
    touches_->CancelPresses();
    PlayerManager::Instance()->WalkToPos(point);
}

}  // namespace client
