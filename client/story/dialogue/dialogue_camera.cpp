// The flight to the face of who speaks in the street, and back.
#include "client/figure/outfit.h"
#include "client/figure/poses.h"
#include "client/map/camera/camera_group_manager.h"
#include "client/map/camera/flyin_camera_controller.h"
#include "client/map/drops/dropping_item_component.h"
#include "client/map/guide/tip_notification_controller.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/map_scene.h"
#include "client/story/dialogue/tutorial_panel_controller.h"

using namespace engine;

namespace client {

namespace {

// Metres, for somebody as tall as the people on the map. Others are seen from a distance that suits them.
constexpr float kTall = models::kPersonHeight * MainScene::kPersonSize;
constexpr Vec3 kAway{0, 0, 22};
// Shares of the speaker's. The face is above the card, which covers the middle of the screen.
constexpr float kEyeHeight = .78f, kLookHeight = .4f;
constexpr float kFace = .14f;  // so much nearer than the speaker's middle

// 0 if nobody is there.
float HeightOfFigure(const Object& speaker) {
    const auto figures = speaker.FindInTree<Figure>(true);
    if (figures.empty()) return 0;
    return models::kPersonHeight * glm::length(Vec3(WorldMatrix(figures.front()->GetObject())[1]));
}

void Hold(Object& speaker, bool isHeld) {
    auto* drop = speaker.Find<DroppingItemComponent>();
    if (!drop) return;
    drop->retainByPanel = isHeld;
    if (drop->look) drop->look->ShowAura(!isHeld);
}

// The pig keeps its tips until the talk is over.
void ShowPig(bool isShown) {
    const auto hud = MainSceneUIController::instance;
    if (hud && hud->tipNotificationController) hud->tipNotificationController->GetObject().SetActive(isShown);
}

}  // namespace

void TutorialPanelController::AimAt(Object& speaker) {
    Hold(speaker, true);
    if (!dialogNPCCamera) return;
    Object& camera = dialogNPCCamera->GetObject();
    const Vec3 foot = WorldPosition(speaker);
    const Quat facing = WorldRotation(speaker);
    const float height = HeightOfFigure(speaker);
    Vec3 eye, way;
    if (height > 0) {
        const float size = height / kTall;
        eye = foot + facing * (kAway * size + Vec3(0, kEyeHeight * height, 0));
        way = foot + Vec3(0, kLookHeight * height, 0) - eye;
    } else if (!std::exchange(_isTutorialCameraSetup, true)) {
        const auto* drop = speaker.Find<DroppingItemComponent>();
        const float top = drop && drop->look ? drop->look->Top().y - foot.y : kTall;
        const Vec3 face = foot + Vec3(0, top * 4 / 5, 0);
        eye = face + facing * Vec3(0, 2, 12);
        way = face - eye;
    } else {
        return;
    }
    camera.position += eye - WorldPosition(camera);
    camera.rotation = LookRotation(way);
}

void TutorialPanelController::FlyToSpeaker() {
    dialogNPCCamera->GetObject().SetActive(true);
    flyInCamera->FlyTo(mainCamera->GetObject(), dialogNPCCamera->GetObject(), false, true);
    ShowPig(false);
    tutorialImage->SetActive(false);
    contentContianer->SetActive(false);
    _needFly = false;
    _flying = true;
}

void TutorialPanelController::FlyCameraArrive() {
    if (!std::exchange(_flying, false)) return;
    tutorialImage->SetActive(false);
    contentContianer->SetActive(true);
    SetPostProccessFocus(true);
    flied = true;
    NextString();
}

void TutorialPanelController::FlyBack() {
    if (currentSpeaker) Hold(*currentSpeaker, false);
    currentSpeaker = {};
    if (!dialogNPCCamera || !mainCamera || !flyInCamera) return;
    if (flied || _flying) {
        flyInCamera->FlyTo(dialogNPCCamera->GetObject(), mainCamera->GetObject(), true, true);
        ShowPig(true);
    }
    SetPostProccessFocus(false);
    _flying = false;
    dialogNPCCamera->GetObject().SetActive(false);
}

// The speaker's face is sharp, and the city behind it is not.
void TutorialPanelController::SetPostProccessFocus(bool isOn) {
    vignette->SetActive(isOn);
    if (!_depthOfField) return;
    _depthOfField->SetEnabled(isOn);
    if (!isOn || !currentSpeaker) return;
    const Vec3 way = WorldPosition(*currentSpeaker) - dialogNPCCamera->Eye();
    _depthOfField->focusDistance = std::hypot(way.x, way.z) - kFace * HeightOfFigure(*currentSpeaker);
}

}  // namespace client
