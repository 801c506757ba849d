/*
 * Gathers the record definitions of the design tables: assets, files, tags, buildings,
 * improvements, cosmetics, items, research, spirits, drops and uber jobs. As with the story
 * records, the fields themselves are declared in the headers.
 */
#include "base/record_table.h"
#include "design/formulas/tiers.h"
#include "design/tables/asset_design.h"
#include "design/tables/building_design.h"
#include "design/tables/cosmetic_design.h"
#include "design/tables/drop_design.h"
#include "design/tables/improvement_design.h"
#include "design/tables/item_design.h"
#include "design/tables/research_design.h"
#include "design/tables/spirit_design.h"
#include "design/tables/uber_job_design.h"
#include "model/others/market.h"

namespace game {

// DesignRow is the base that the tables' rows extend; smaller records such as GiftBox stand beside
// them.
DEFINE_RECORD(DesignRow)
DEFINE_RECORD(ZVAssetDesign)
DEFINE_RECORD(ZVBuildingDesign)
DEFINE_RECORD(ZVCosmeticDesign)
DEFINE_RECORD(ZVDeletedDesignIdMappingDesign)
DEFINE_RECORD(ZVDroppingDesign)
DEFINE_RECORD(ZVFileDesign)
DEFINE_RECORD(ZVImprovementDesign)
DEFINE_RECORD(GiftBox)
DEFINE_RECORD(ItemEffectCaster)
DEFINE_RECORD(ZVItemDesign)
DEFINE_RECORD(ZVResearchDesign)
DEFINE_RECORD(ZVSpiritDesign)
DEFINE_RECORD(ZVTagDesign)
DEFINE_RECORD(ZVUberJobDesign)
DEFINE_RECORD(ZVUberJobStop)

}  // namespace game
