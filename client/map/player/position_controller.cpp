#include "client/map/player/position_controller.h"

#include "client/frame/menu_panel.h"
#include "client/map/camera/button_camera_controller.h"
#include "client/map/player/character_brain.h"
#include "client/net/connection_manager.h"

namespace client {

using namespace engine;

namespace {

constexpr float kJitter = 2;           // metres: smaller jumps of the fix do not move the figure
constexpr float kGlide = 1;            // seconds
constexpr float kLongestGlide = 1000;  // metres: nothing is loaded beyond, so the player is simply there
constexpr float kFarFromOrigin = 500;
constexpr float kFreeCameraSpeed = 5000;

}  // namespace

void ZVPositionController::OnCreate() {
    MapsService = GetObject().Find<Map>();
    MapsService->originMoved.Connect(*this, [this](Vec3 by) { lastFramePosition += by; });
}

bool ZVPositionController::FollowsCamera() const { return usingNavigation || !ConnectionManager::Instance()->hasGPS; }

void ZVPositionController::DetermineGo(bool covidMode) {
    if (covidMode) usingNavigation = false;
    if (FollowsCamera()) Go(FakeGo(3));
    else Go(StartGO(3));
    AllowFreeCamera(FollowsCamera() && !usingNavigation);
}

void ZVPositionController::UsingCameraPosition(bool covidMode) {
    if (covidMode) usingNavigation = true;
    Go(FakeGo(1));
}

void ZVPositionController::UsingRealGPS(bool covidMode) {
    if (covidMode) usingNavigation = false;
    if (FollowsCamera()) return DetermineGo(false);
    Go(StartGO(1));
}

void ZVPositionController::StopGo() {
    if (currentGo) currentGo->Stop();
    glide_ = {};
    AllowFreeCamera(false);
}

void ZVPositionController::Go(Routine routine) {
    StopGo();
    currentGo = Run(std::move(routine));
}

void ZVPositionController::AllowFreeCamera(bool isAllowed) {
    if (isAllowed && !freeCamera_) {
        freeCamera_ = cameraContainer->Add<ButtonCameraController>();
        freeCamera_->MovementSpeed = kFreeCameraSpeed;
        freeCamera_->MinHeight = freeCamera_->MaxHeight = 0;
        freeCamera_->cameraContainer = cameraContainer;
        freeCamera_->heading = heading;
        freeCamera_->OnMove.Connect(*this, [this](Vec3 by) { player->position += by; });
    }
    isFreeCameraAllowed_ = isAllowed;
}

void ZVPositionController::DragMap(Vec3 by) {
    if (freeCamera_ && freeCamera_->IsEnabled()) player->position = cameraContainer->position -= by;
}

void ZVPositionController::PutPlayerToGPSPosition() {
    const auto connection = ConnectionManager::Instance();
    PutPlayerTo({connection->lat, connection->lng});
}

void ZVPositionController::PutPlayerTo(LatLng place) {
    MapsService->MoveOrigin(place);
    glide_ = {};
    lastFramePosition = player->position = cameraContainer->position = Vec3(0);
    if (auto* brain = player->Find<CharacterBrain>()) brain->Jumped();
}

Routine ZVPositionController::StartGO(int delay) {
    co_await Seconds(delay);
    lastFramePosition = cameraContainer->position;  // a walk or a ride may have ended elsewhere
    for (;;) {
        if (ConnectionManager::Instance()->hasGPS) Track();
        if (coordText) ShowCoordinates();
        co_await NextFrame();
    }
}

void ZVPositionController::Track() {
    const Fix& fix = App::Current().location.LastFix();
    const LatLng place{fix.latitude, fix.longitude};
    ConnectionManager::Instance()->LatLngChanged(place.latitude, place.longitude);
    const Vec3 endValue = MapsService->ToScene(place);
    const float jump = glm::distance(endValue, lastFramePosition);
    if (jump <= kJitter || (flyinCamera && flyinCamera->IsActiveInTree())) return;
    if (jump > kLongestGlide) return PutPlayerTo(place);
    glide_ = {endValue - cameraContainer->position, kGlide};
    lastFramePosition = endValue;
}

void ZVPositionController::ShowCoordinates() {
    const ConnectionManager& connection = *ConnectionManager::Instance();
    const Fix& fix = App::Current().location.LastFix();
    const LatLng place =
        connection.hasGPS ? LatLng{connection.lat, connection.lng} : LatLng{fix.latitude, fix.longitude};
    char text[160];
    std::snprintf(text, sizeof text, "Location: %.6f %.6f %.1f %.1f %.1f", place.latitude, place.longitude,
                  fix.altitude, fix.accuracy, fix.time);
    coordText->SetText(text);
}

Routine ZVPositionController::FakeGo(int delay) {
    co_await Seconds(delay);
    for (;;) {
        const LatLng place = MapsService->ToLatLng(cameraContainer->position);
        ConnectionManager::Instance()->LatLngChanged(place.latitude, place.longitude);
        co_await Seconds(1);
    }
}

void ZVPositionController::OnUpdate(const Frame& frame) {
    if (freeCamera_) freeCamera_->SetEnabled(isFreeCameraAllowed_ && !MenuPanelController::IsMenuPanelOpen());
    if (glide_.left > 0) {
        const float seconds = std::min(static_cast<float>(frame.delta), glide_.left);
        glide_.left -= seconds;
        player->position = cameraContainer->position += glide_.way * (seconds / kGlide);
    }
    if (currentGo && glm::length(cameraContainer->position) > kFarFromOrigin)
        MapsService->MoveOrigin(MapsService->ToLatLng(cameraContainer->position));
}

}  // namespace client
