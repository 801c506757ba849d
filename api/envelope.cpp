#include "api/envelope.h"

#include "base/json.h"
#include "base/record_table.h"
#include "model/division/tenants.h"
#include "model/map/delivery_truck.h"
#include "model/map/droppings.h"
#include "model/others/social.h"
#include "model/user/impacted_user_data.h"
#include "model/user/reservations.h"
#include "model/user/user_ability.h"
#include "model/user/user_audits.h"
#include "model/user/user_items.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

namespace game {

DEFINE_RECORD(ApiRequestBase)
DEFINE_RECORD(LoginRequestBase)
DEFINE_RECORD(Status)
DEFINE_RECORD(ApiResponseBase)

bool ApiRequestBase::IsValid(const RuleContext&, std::string&) { return true; }

std::string ApiRequestBase::ToUrlParameters() const { return base::ToUrlParameters(*this); }

Ref<ApiResponseBase> ApiResponseBase::ErrorResponse(std::string_view message, bool shouldReload, ApiStatusCode code) {
    auto response = std::make_shared<ApiResponseBase>();
    response->status = std::make_shared<Status>();
    response->status->info = message;
    response->status->reload = shouldReload;
    response->status->code = code;
    return response;
}

}  // namespace game
