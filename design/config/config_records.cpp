#include "base/record_table.h"
#include "design/config/feature_settings.h"
#include "design/config/player_defaults.h"
#include "design/design_summary.h"
#include "design/formulas/tiers.h"
#include "design/tables/calendar_news.h"
#include "design/tables/sales.h"

namespace game {

DEFINE_RECORD(ZVCalendarNews)
DEFINE_RECORD(ZVChatSetting)
DEFINE_RECORD(ZVConglomerateConfig)
DEFINE_RECORD(ZVDesignSummary)
DEFINE_RECORD(ZVDivisionSqmPriceTier)
DEFINE_RECORD(ZVDroneConfig)
DEFINE_RECORD(ZVInAppSale)
DEFINE_RECORD(ZVMiniGameConfig)
DEFINE_RECORD(ZVPlayableLocationDefaultPhoto)
DEFINE_RECORD(ZVPlayableStoreConfig)
DEFINE_RECORD(ZVRentalCalculator)
DEFINE_RECORD(ZVSaleBundle)
DEFINE_RECORD(ZVSaleSession)
DEFINE_RECORD(ZVStampDutyRate)
DEFINE_RECORD(ZVTiered)
DEFINE_RECORD(ZVTotalCountObjectProgress)
DEFINE_RECORD(ZVTutorialItemBuildingDesignMapping)
DEFINE_RECORD(ZVUniqueCheck)
DEFINE_RECORD(ZVUserDefault)
DEFINE_RECORD(ZVUserXpRewardsSetting)
DEFINE_RECORD(ZVWeather)

}  // namespace game
