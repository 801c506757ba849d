/*
 * Expands DEFINE_RECORD once for each of the design records below, gathered in a single source
 * file.
 */
#include "base/record_table.h"
#include "design/asset_design.h"
#include "design/building_design.h"
#include "design/cosmetic_design.h"
#include "design/drop_design.h"
#include "design/formulas/tiers.h"
#include "design/improvement_design.h"
#include "design/item_design.h"
#include "design/research_design.h"
#include "design/spirit_design.h"
#include "design/uber_job_design.h"
#include "model/market.h"

namespace game {

// Each type named here has to be declared by the headers above, so a new record needs its header
// included as well as its own line.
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
