#include "client/map/behaviours/on_map_gameobject_controller.h"

namespace client {

using namespace engine;

Object& OnMapGameobjectController::CreateGameObjectOnMap(const Template& fill, LatLng place) {
    return CreateGameObjectOnMap(fill, _mapsService->ToScene(place));
}

Object& OnMapGameobjectController::CreateGameObjectOnMap(const Template& fill, Vec3 position) {
    Object& object = rootObject->AddChild("OnMap", false);
    object.position = position - WorldPosition(*rootObject);
    fill(object);
    object.SetActive(true);
    return object;
}

}  // namespace client
