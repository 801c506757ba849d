#include "api/social/friendship_service.h"

#include "api/messages.h"
#include "base/record_table.h"
#include "model/others/social.h"
#include "model/user/user.h"

namespace game {

DEFINE_RECORD(FollowFriendRequest)
DEFINE_RECORD(FollowFriendResponse)
DEFINE_RECORD(QueryFriendshipMessagesRequest)
DEFINE_RECORD(QueryFriendshipMessagesResponse)
DEFINE_RECORD(SearchUserByNameRequest)
DEFINE_RECORD(SearchUserByNameResponse)
DEFINE_RECORD(SendMessageToPlayerRequest)
DEFINE_RECORD(SendMessageToPlayerResponse)
DEFINE_RECORD(UnFollowFriendRequest)
DEFINE_RECORD(UnFollowFriendResponse)

}  // namespace game
