#include "api/messages.h"

#include "api/envelope.h"
#include "api/tasks/mini_game_service.h"
#include "base/record_table.h"
#include "design/costs/cost_reward.h"
#include "design/tables/calendar_news.h"
#include "model/division/division.h"
#include "model/map/droppings.h"
#include "model/map/location.h"
#include "model/map/place.h"
#include "model/others/market.h"
#include "model/others/shared_user.h"
#include "model/others/social.h"
#include "model/user/impacted_user_data.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

namespace game {

DEFINE_RECORD(PusherMessage)
DEFINE_RECORD(PusherMessageBase)
DEFINE_RECORD(ChatMessageBase)
DEFINE_RECORD(RegionChannelPeriodicallyMessage)
DEFINE_RECORD(NewCalendarNewsMessage)
DEFINE_RECORD(ChatToChannelMessage)
DEFINE_RECORD(ChatToPlayerMessage)
DEFINE_RECORD(NewDroppingItemMessage)
DEFINE_RECORD(ItemDroppingDeletedMessage)
DEFINE_RECORD(UserMovingMessage)
DEFINE_RECORD(UserJumpInMessage)
DEFINE_RECORD(PlaceVerifyMessage)
DEFINE_RECORD(PlaceUpdateMessage)
DEFINE_RECORD(DivisionUpdateMessage)
DEFINE_RECORD(DivisionBuildingDesignChangedMessage)
DEFINE_RECORD(DivisionSubLevelChangedMessage)
DEFINE_RECORD(ItemBeingUsedOnPlayerMessage)
DEFINE_RECORD(UsingItemOnPlayerTriggeredMessage)
DEFINE_RECORD(UsingItemDefendedMessage)
DEFINE_RECORD(NewMarketPlaceItemMessage)
DEFINE_RECORD(AuctionUpdateMessage)
DEFINE_RECORD(AdRewardMessage)
DEFINE_RECORD(OtherDeviceLoginToAccountMessage)
DEFINE_RECORD(ConvenienceStoreItemCountUpdateMessage)
DEFINE_RECORD(ApprovalFriendApplicationMessage)
DEFINE_RECORD(FollowedByOthersMessage)
DEFINE_RECORD(ChangeChatChannelMessage)
DEFINE_RECORD(InfluenceCodeAddedByPlayerMessage)
DEFINE_RECORD(JoinConglomerateMessage)
DEFINE_RECORD(UserQuitConglomerateMessage)
DEFINE_RECORD(UserKickedOffFromConglomerateMessage)
DEFINE_RECORD(RequestJoinConglomerateMessage)
DEFINE_RECORD(JoinRequestApprovedMessage)
DEFINE_RECORD(JoinRequestRejectedMessage)
DEFINE_RECORD(NewInBoxMessage)
DEFINE_RECORD(NewPropertyOnAuctionMessage)
DEFINE_RECORD(MiniDravikGameStateMessage)
DEFINE_RECORD(PusherErrorMessage)

}  // namespace game
