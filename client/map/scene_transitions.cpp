#include "client/map/scene_transitions.h"

#include "client/frame/menu_panel.h"
#include "client/map/camera/camera_tour.h"
#include "client/map/city/map_source.h"
#include "client/map/globe/globe_map.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_scene.h"
#include "client/map/places/place_state.h"
#include "client/map/places/places.h"
#include "client/map/player/player_manager.h"
#include "client/map/player/position_controller.h"
#include "client/map/player/sold_sign.h"
#include "client/net/connection_manager.h"
#include "client/net/data_controller.h"
#include "engine/large_blocks.h"
#include "engine/picture_whole.h"

namespace client {

using namespace engine;

namespace {

constexpr double kArriving = 5;  // seconds for the new place to load
constexpr double kPose = 3, kVanish = .15;
constexpr float kTiny = .01f;

// Where everything stands for the picture of a new owner.
struct SoldPose {
    Vec3 player, sign, eye, lookAt;
    float personSize;
};

// In front of the building as seen from `seenFrom`, with the camera far enough back to see it rise.
SoldPose PoseBefore(const Box& building, Vec3 seenFrom) {
    constexpr float kGap = 15, kLookDown = .52f;
    const Vec3 size = building.Size(), foot = building.Middle() * Vec3(1, 0, 1);
    Vec3 out = (seenFrom - foot) * Vec3(1, 0, 1);
    out = glm::length(out) > 1 ? glm::normalize(out) : Vec3(0, 0, -1);
    const Vec3 side = glm::cross(Vec3(0, 1, 0), out);
    const float depth = glm::dot(glm::abs(out), size) / 2, width = glm::dot(glm::abs(side), size);
    const float away = std::clamp(std::max(width * 1.3f, size.y * 1.9f), 70.f, 190.f);
    const float personSize = away / 15;
    const Vec3 stand = foot + out * (depth + kGap);
    return {.player = stand - side * personSize * .8f,
            .sign = stand + side * personSize * .8f,
            .eye = stand + (out + Vec3(0, kLookDown, 0)) * away,
            .lookAt = stand + Vec3(0, away * .2f, 0),
            .personSize = personSize};
}

// From the side that is nearest to `seenFrom` among those where fewest neighbours hide the player, the sign or the
// building.
SoldPose ClearestPose(const Space& space, const Box& building, Vec3 seenFrom) {
    const auto isHidden = [&](Vec3 eye, Vec3 spot) {
        const auto hits = space.Cast({eye, glm::normalize(spot - eye)}, glm::distance(eye, spot));
        return !hits.empty() &&
               glm::distance(hits.front().point, glm::clamp(hits.front().point, building.low, building.high)) > 1;
    };
    SoldPose best{};
    int fewest = 4;
    for (const float degrees : {0, 30, -30, 60, -60, 90, -90, 120, -120, 150, -150, 180}) {
        const Quat turn = glm::angleAxis(glm::radians(degrees), Vec3(0, 1, 0));
        const SoldPose pose = PoseBefore(building, building.Middle() + turn * (seenFrom - building.Middle()));
        const Vec3 knee(0, 1, 0);
        const int hidden = isHidden(pose.eye, pose.player + knee) + isHidden(pose.eye, pose.sign + knee) +
                           isHidden(pose.eye, building.Middle());
        if (hidden < fewest) {
            fewest = hidden;
            best = pose;
        }
    }
    return best;
}

}  // namespace

void SceneTransitions::Begin(Routine routine) {
    if (running_) running_->Stop();
    EndPose();
    running_ = Run(WithoutTouches(std::move(routine)));
}

void SceneTransitions::Abandon() {
    if (running_) running_->Stop();
}

Routine SceneTransitions::WithoutTouches(Routine routine) {
    if (!halting_) halting_ = GetObject().AddChild("transition");
    controller_.Enable3DTouch(false, *halting_);
    co_await std::move(routine);
    controller_.Enable3DTouch(true, *halting_);
}

// ---- Up and down

Routine SceneTransitions::FlyinCameraFlyUp() {
    FlyinCameraController& flyin = *scene_.flyin;
    const Object& from = flyin.IsShown() ? flyin.GetObject() : scene_.mainCamera->GetObject();
    flyin.FlyTo(from, *CameraGroupManager::Instance()->UpperAnchor, false, true);
    co_await Seconds(FlyinCameraController::kFlight);
}

Routine SceneTransitions::FlyinCameraFlyDown() {
    co_await EndOfFrame();
    while (!IsPictureWhole()) co_await NextFrame();
    scene_.flyin->FlyTo(*CameraGroupManager::Instance()->UpperAnchor, scene_.mainCamera->GetObject(), true, true);
    if (!controller_.isRoaming) controller_.mapController->CheckBuildingDetails();
    const auto hud = MainSceneUIController::instance;
    if (!hud) co_return;
    if (controller_.isRoaming) hud->InvokeCloseButton();
    hud->EnableSecondaryUI(!controller_.isRoaming, GetObject());
}

// ---- Roaming

void SceneTransitions::RoamTo(LatLng place) {
    if (running_ && !soldSign_) return;  // under way: a second tap would turn round in the air
    MenuPanelController::CloseAllMenuPanels();
    Begin(ChangingPlaceTranssison(place));
}

Routine SceneTransitions::ChangingPlaceTranssison(LatLng to) {
    PlayerManager::Instance()->CancelNavigation();
    co_await FlyinCameraFlyUp();
    co_await LoadMapData(to);
    co_await FlyinCameraFlyDown();
}

Routine SceneTransitions::LoadMapData(LatLng to) {
    const auto connection = ConnectionManager::Instance();
    ZVPositionController& position = *PlayerManager::Instance()->positionController;
    const bool leaves = controller_.isRoaming = !controller_.isRoaming;
    controller_.rootGroup->SetActive(!leaves);
    DataController::Instance()->ClearMapData();
    if (leaves) {
        position.StopGo();
        connection->QueryRoamingCell(to.latitude, to.longitude);
    } else {
        const Fix& fix = App::Current().location.LastFix();
        to = connection->hasGPS ? LatLng{fix.latitude, fix.longitude} : LatLng{connection->lat, connection->lng};
        position.ResumeGo(false);
        connection->ResetCellIds();
    }
    MoveMap(to);
    scene_.flyin->WaitAt(*CameraGroupManager::Instance()->UpperAnchor);
    ZVDynamicMapsService& service = *controller_.mapController->dynamicMapsService;
    service.MapsService().Load(MapRegion().AddCircle(scene_.mainCamera->Eye(), service.MaxDistance));
    co_await Seconds(kArriving);
}

// Whatever stood on it goes.
void SceneTransitions::MoveMap(LatLng to) {
    ZVDynamicMapsService& service = *controller_.mapController->dynamicMapsService;
    service.LatLng = to;
    PlayerManager::Instance()->positionController->PutPlayerTo(to);
    controller_.MapRelocated.Raise();
    service.ReCenterGround();
}

void SceneTransitions::SetGPSToTarget(LatLng place) {
    controller_.isRoaming = true;
    PlayerManager::Instance()->positionController->StopGo();
    ConnectionManager::Instance()->QueryRoamingCell(place.latitude, place.longitude);
    MoveMap(place);
}

// Only a reload ends it.
void SceneTransitions::StartFlyMode() {
    controller_.isFlyMode = true;
    controller_.mapController->places->Each([](PlaceState& place) { place.First()->RefreshFromZVPlace(); });
    if (const auto hud = MainSceneUIController::instance) hud->SetUICanvasVisibility(false);
    PlayerManager::Instance()->positionController->StopGo();
    scene_.orbit->shouldProcessInput = false;
    scene_.cameraRig->Add<CameraTour>(*scene_.orbit->cameraHolder);
}

// ---- Other scenes

void SceneTransitions::GotoBoardGameScene() { Leave(GotoBoardGame()); }

void SceneTransitions::FlyToEarth() {
    GlobeMap::PrepareLand();
    Leave(FlyToEarthRoutine());
}

void SceneTransitions::Leave(Routine routine) {
    if (std::exchange(isLeaving_, true)) return;  // a second tap must not load the scene twice
    MenuPanelController::CloseAllMenuPanels();
    PlayerManager::Instance()->CancelNavigation();
    MapSource::Get().workers.Add(ReturnFreeMemory);  // the next scene comes while this one is still there
    Begin(std::move(routine));
}

Routine SceneTransitions::GotoBoardGame() {
    co_await FlyinCameraFlyUp();
    LoadBoardGame();
}

Routine SceneTransitions::FlyToEarthRoutine() {
    co_await FlyinCameraFlyUp();
    LoadEarth();
}

void SceneTransitions::LoadScene(const std::string& name) {
    DataController::Instance()->ClearMapData();
    controller_.ClearAllDataCrossScene();
    ConnectionManager::Instance()->allCellIds.clear();
    App::Current().scenes.Load(name);
}

// ---- After a purchase

void SceneTransitions::BuildingSold(const Box& building) {
    if (running_ && !soldSign_) return;
    // Far from home there is no figure that could pose.
    if (controller_.isRoaming || building.Empty()) return scene_.flyin->FlyBack();
    Begin(SoldPoseRoutine(building));
}

Routine SceneTransitions::SoldPoseRoutine(Box building) {
    FlyinCameraController& flyin = *scene_.flyin;
    PlayerManager& player = *PlayerManager::Instance();
    const SoldPose pose = ClearestPose(Space::Of(GetObject()), building,
                                       flyin.IsShown() ? flyin.GetObject().position : scene_.mainCamera->Eye());
    flyin.FlyToView(pose.eye, pose.lookAt);
    player.positionController->StopGo();
    player.isPosing = true;

    soldSign_ = controller_.rootGroup->AddChild("sold sign");
    soldSign_->position = pose.sign;
    soldSign_->rotation = LookRotation((pose.eye - pose.sign) * Vec3(1, 0, 1));
    soldSign_->Add<SoldSign>(pose.personSize, *controller_.uiCanvas);
    scene_.SetPersonSize(pose.personSize);
    PopUpAt(pose.player);
    scene_.brain->FaceToward(pose.eye - pose.player);
    co_await Seconds(.1);

    scene_.brain->isCheering = true;
    co_await Seconds(kPose - kVanish);
    for (Object* object : {scene_.player.Get(), soldSign_.Get()})
        GetWorld().tweens.Animate(*object, kScale, Vec3(kTiny), kVanish, {.ease = Ease::In});
    co_await Seconds(kVanish);
    flyin.FlyBack();
    EndPose();
}

void SceneTransitions::PopUpAt(Vec3 place) {
    Object& player = *scene_.player;
    GetWorld().tweens.CancelAll(player);
    player.position = place;
    player.scale = Vec3(kTiny);
    scene_.brain->Jumped();
    GetWorld().tweens.Animate(player, kScale, Vec3(1), .35, {.delay = .3, .ease = Ease::Back});
}

void SceneTransitions::EndPose() {
    if (!soldSign_) return;
    std::exchange(soldSign_, {})->Destroy();
    PlayerManager& player = *PlayerManager::Instance();
    player.isPosing = scene_.brain->isCheering = false;
    scene_.SetPersonSize(scene_.ZoomedPersonSize());
    PopUpAt(scene_.cameraRig->position);
    player.positionController->ResumeGo(false);
    if (!player.IsWalking()) player.positionController->PutPlayerToGPSPosition();
}

}  // namespace client
