/*
 * Defines the records of the mini games and the one rule set here, that a vehicle can only be
 * equipped with a non-empty item id. It includes the division, dropping and user models whose
 * types appear in the response and request fields, which the header does not include itself.
 */
#include "api/tasks/mini_game_service.h"

#include "api/checks.h"
#include "base/record_table.h"
#include "model/division/division.h"
#include "model/map/droppings.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace game {

// Requests and responses without fields are listed as well, so a pair needs both lines even when
// it carries nothing.
DEFINE_RECORD(AskForNewUberJobTypeRequest)
DEFINE_RECORD(AskForNewUberJobTypeResponse)
DEFINE_RECORD(EquipVehicleRequest)
DEFINE_RECORD(EquipVehicleResponse)
DEFINE_RECORD(FinishUberJobRequest)
DEFINE_RECORD(FinishUberJobResponse)
DEFINE_RECORD(GenerateTapTreeDroppingRequest)
DEFINE_RECORD(GenerateTapTreeDroppingResponse)
DEFINE_RECORD(GetCutTreeRewardRequest)
DEFINE_RECORD(GetCutTreeRewardResponse)
DEFINE_RECORD(GetOffTaxiRequest)
DEFINE_RECORD(GetOffTaxiResponse)
DEFINE_RECORD(GetOnTaxiRequest)
DEFINE_RECORD(GetOnTaxiResponse)
DEFINE_RECORD(GetRobTruckRewardRequest)
DEFINE_RECORD(GetRobTruckRewardResponse)
DEFINE_RECORD(PlayBoardGameRequest)
DEFINE_RECORD(PlayBoardGameResponse)
DEFINE_RECORD(StartUberJobRequest)
DEFINE_RECORD(StartUberJobResponse)

bool EquipVehicleRequest::IsValid(const RuleContext&, std::string& error) {
    return AreMet({{!userItemId.empty(), "userItemId is required"}}, error);
}

}  // namespace game
