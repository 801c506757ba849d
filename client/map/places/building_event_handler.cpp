#include "client/map/places/building_event_handler.h"

#include "client/map/main_scene_controller.h"
#include "client/map/places/places.h"
#include "client/map/player/player_manager.h"
#include "client/net/current.h"

namespace client {

namespace {

constexpr double kFlight = 1;  // seconds

}  // namespace

bool IsTap(const engine::Pointer& pointer) {
    return (pointer.position - pointer.pressPosition).Length() < PlayerManager::movementThreshold;
}

void BuildingEventHandler::BuildingClicked(const engine::Pointer& pointer) {
    if (IsTap(pointer)) ClickedEvent(true);
}

void BuildingEventHandler::ClickedEvent(bool showPanel) {
    const auto& scene = MainSceneController::instance;
    if (!TutorialAllows(TouchTargetType::Extruded, _zvPlaceComponent->PlaceId)) return;
    if ((scene && scene->MinimizeUI()) || opening_) return;
    places_.flightWanted.Raise(ZVPlaceComponentExtensions::Bounds(_zvPlaceComponent->AllPieces()));
    if (showPanel) opening_ = Run(OpenMenuPanel());
}

engine::Routine BuildingEventHandler::OpenMenuPanel() {
    co_await engine::Seconds(kFlight);
    places_.sheetWanted.Raise(*_zvPlaceComponent);
}

}  // namespace client
