#include "api/general_service.h"

#include "base/json.h"
#include "base/record_table.h"
#include "design/asset_design.h"
#include "design/building_design.h"
#include "design/cosmetic_design.h"
#include "design/default_config.h"
#include "design/design_summary.h"
#include "design/improvement_design.h"
#include "design/item_design.h"
#include "design/npc_design.h"
#include "design/research_design.h"
#include "design/spirit_design.h"
#include "design/task_design.h"
#include "design/tenant_design.h"
#include "design/uber_job_design.h"

namespace game {

DEFINE_RECORD(LoadDesignsRequest)
DEFINE_RECORD(LoadDesignsResponse)

std::string LoadDesignsRequest::ToUrlParameters() const {
    return designSummary ? base::ToUrlParameters(*designSummary) : "";
}

}  // namespace game
