#pragma once

#include "engine/component.h"
#include "engine/ui/screen.h"

namespace client {

class Places;
class ZVPlaceComponent;

// On each piece of a place: a tap flies the camera there and has the building's sheet opened as it arrives.
class BuildingEventHandler : public engine::Component, public engine::PressHandler {
public:
    explicit BuildingEventHandler(Places& places) : places_(places) {}
    void Init(ZVPlaceComponent& place) { _zvPlaceComponent = &place; }

    void BuildingClicked(const engine::Pointer& pointer);
    void ClickedEvent(bool showPanel);

    void OnClick(const engine::Pointer& pointer) override { BuildingClicked(pointer); }

private:
    engine::Routine OpenMenuPanel();

    Places& places_;
    ZVPlaceComponent* _zvPlaceComponent = nullptr;  // on the same object
    engine::RoutineHandle opening_;
};

// A finger that has moved further has turned the camera.
bool IsTap(const engine::Pointer& pointer);

}  // namespace client
