// Pictures of buildings for lists and cards.
#pragma once

#include "client/map/previews/camera_map_controller.h"
#include "client/net/handlers.h"

namespace game {
struct ZVDivision;
}

namespace client {

using ShotHandler = ValueHandler<CameraMapController::Shot>;

// The building as it would look in a design, wherever it stands: a small map is loaded for it. Run these on whoever
// wants the picture. They always answer, with an empty shot if none could be had.
engine::Routine GetScreenShotOfBuildingDesign(double latitude, double longitude, CameraMapController::Design design,
                                              std::string placeId, ShotHandler handler);
engine::Routine GetScreenShotOfBuildingDesign(double latitude, double longitude, const game::ZVDivision& division,
                                              ShotHandler handler);

}  // namespace client
