#include "api/messages.h"

#include "api/envelope.h"
#include "api/mini_game_service.h"
#include "base/record_table.h"
#include "design/calendar_news.h"
#include "design/cost_reward.h"
#include "model/division.h"
#include "model/droppings.h"
#include "model/impacted_user_data.h"
#include "model/location.h"
#include "model/market.h"
#include "model/place.h"
#include "model/shared_user.h"
#include "model/social.h"
#include "model/user.h"
#include "model/user_items.h"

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
