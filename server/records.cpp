#include "server/records.h"

#include "base/record_table.h"
#include "design/costs/cost_reward.h"
#include "model/map/delivery_truck.h"
#include "model/map/droppings.h"
#include "model/map/place.h"
#include "model/others/market.h"
#include "model/others/shared_user.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"
#include "model/user/user_items.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

namespace server {

DEFINE_RECORD(Device)
DEFINE_RECORD(Session)
DEFINE_RECORD(Credential)
DEFINE_RECORD(SavedPlayer)
DEFINE_RECORD(Presence)
DEFINE_RECORD(Throw)
DEFINE_RECORD(Listing)
DEFINE_RECORD(Auction)
DEFINE_RECORD(ResidentOffers)
DEFINE_RECORD(UsedReceipt)
DEFINE_RECORD(SavedPlace)
DEFINE_RECORD(TakenDrops)
DEFINE_RECORD(ClockSetting)
DEFINE_RECORD(CopyMark)
DEFINE_RECORD(ChannelChoice)
DEFINE_RECORD(ChannelRequest)
DEFINE_RECORD(ChannelEvent)

}  // namespace server
