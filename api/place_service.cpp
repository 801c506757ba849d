#include "api/place_service.h"

#include "base/record_table.h"
#include "model/division.h"
#include "model/droppings.h"
#include "model/location.h"
#include "model/place.h"
#include "model/playable_location.h"
#include "model/shared_user.h"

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
