#include "api/social/chat_service.h"

#include "api/checks.h"
#include "api/messages.h"
#include "base/record_table.h"
#include "base/texts.h"
#include "base/translate.h"
#include "design/config/default_config.h"
#include "design/config/feature_settings.h"
#include "model/rule_context.h"

namespace game {

DEFINE_RECORD(ChangeChannelRequest)
DEFINE_RECORD(ChangeChannelResponse)
DEFINE_RECORD(GetRecentMessagesRequest)
DEFINE_RECORD(GetRecentMessagesResponse)
DEFINE_RECORD(QueryChatChannelListRequest)
DEFINE_RECORD(QueryChatChannelListResponse)
DEFINE_RECORD(SendMessageToGroupRequest)
DEFINE_RECORD(SendMessageToGroupResponse)

bool SendMessageToGroupRequest::IsValid(const RuleContext& context, std::string& error) {
    const auto& chat = *context.Config().chatSetting;
    const int32_t least = chat.chatMessageMinLength, most = chat.chatMessageMaxLength;
    const auto length = static_cast<int64_t>(ToUtf16(message).size());
    return AreMet({{!channelName.empty(), "Channel name must be provided."},
                   {!message.empty(), "Message content must be provided."},
                   {length >= least, Fill("Message too short (message must be {0}-{1} characters).", least, most)},
                   {length <= most, Fill("Message too long (message must be {0}-{1} characters).", least, most)}},
                  error);
}

}  // namespace game
