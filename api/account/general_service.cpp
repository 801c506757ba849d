#include "api/account/general_service.h"

#include "base/json.h"
#include "base/record_table.h"
#include "design/config/default_config.h"
#include "design/design_summary.h"
#include "design/tables/asset_design.h"
#include "design/tables/building_design.h"
#include "design/tables/cosmetic_design.h"
#include "design/tables/improvement_design.h"
#include "design/tables/item_design.h"
#include "design/tables/npc_design.h"
#include "design/tables/research_design.h"
#include "design/tables/spirit_design.h"
#include "design/tables/task_design.h"
#include "design/tables/tenant_design.h"
#include "design/tables/uber_job_design.h"

namespace game {

DEFINE_RECORD(LoadDesignsRequest)
DEFINE_RECORD(LoadDesignsResponse)

std::string LoadDesignsRequest::ToUrlParameters() const {
    return designSummary ? base::ToUrlParameters(*designSummary) : "";
}

}  // namespace game
