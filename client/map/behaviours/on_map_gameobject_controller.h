#pragma once

#include <functional>

#include "engine/maps/map.h"

namespace client {

// Puts things on the map. Sits beside the Map; `MainSceneController::instance->mapController->GetObject()` has one.
class OnMapGameobjectController : public engine::Component {
public:
    using Template = std::function<void(engine::Object&)>;  // gives a new object what it consists of

    engine::Handle<engine::Object> rootObject;  // parent of all that is made

    engine::Object& CreateGameObjectOnMap(const Template& fill, engine::LatLng place);
    engine::Object& CreateGameObjectOnMap(const Template& fill, engine::Vec3 position);

    void OnCreate() override { _mapsService = GetObject().Find<engine::Map>(); }

private:
    engine::Handle<engine::Map> _mapsService;
};

}  // namespace client
