#include "api/property/place_service.h"

#include "base/record_table.h"
#include "model/division/division.h"
#include "model/map/droppings.h"
#include "model/map/location.h"
#include "model/map/place.h"
#include "model/map/playable_location.h"
#include "model/others/shared_user.h"

namespace game {

DEFINE_RECORD(ExplorePlaceRequest)
DEFINE_RECORD(ExplorePlaceResponse)
DEFINE_RECORD(PlaceVerifyRequest)
DEFINE_RECORD(PlaceVerifyResponse)
DEFINE_RECORD(QueryByGooglePlaceIdRequest)
DEFINE_RECORD(QueryByGooglePlaceIdResponse)
DEFINE_RECORD(QueryRegionDataRequest)
DEFINE_RECORD(QueryRegionDataResponse)
DEFINE_RECORD(QueryUserInRegionRequest)
DEFINE_RECORD(QueryUserInRegionResponse)

}  // namespace game
