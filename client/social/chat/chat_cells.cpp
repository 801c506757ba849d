#include "client/social/chat/chat_cells.h"

#include "base/game_time.h"
#include "base/letter_case.h"
#include "base/texts.h"
#include "client/cells/portrait.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/text/formatting.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "model/user/user.h"

using namespace engine;

namespace client {

namespace {

// Beside the text, on the side of the face and on the other one.
constexpr int kNear = 5, kFar = 58;

int32_t SecondsSince(const base::Date& date) try {
    return base::Saturate<int32_t>(-base::DateTimeHelper::ToSeconds(date.Time(), DataController::Instance()->UtcNow()));
} catch (const std::invalid_argument&) {
    return 0;
}

// What the server has written as "=D0=90", since the names of channels know no other letters.
std::string Decoded(std::string_view key) {
    std::string text;
    for (size_t i = 0; i < key.size(); ++i) {
        unsigned byte = 0;
        const char* digits = key.data() + i + 1;
        if (key[i] == '=' && i + 2 < key.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
            text += static_cast<char>(byte);
            i += 2;
        } else {
            text += key[i];
        }
    }
    return text;
}

// A word that is all capitals stays so.
std::string TitleCase(std::string_view word) {
    if (word.empty() || word == base::Uppered(word)) return std::string(word);
    const std::string_view first = base::FirstUnits(word, 1);
    return base::Uppered(first) + base::Lowered(word.substr(first.size()));
}

}  // namespace

std::string ToString(const ChatChannel& channel) {
    std::string text = Decoded(channel.channelKey);
    std::ranges::replace_if(text, [](char c) { return c == '-' || c == '_'; }, ' ');
    std::string title;
    for (const std::string_view word : base::Split(text, " ")) title += (title.empty() ? "" : " ") + TitleCase(word);
    return title;
}

// ---- Messages

void ChatMessageCellController::Bind(Binder& binder) {
    EnhancedScrollCellController::Bind(binder);
    BIND(binder, chatCellLayoutGroup, chatContentLayoutGroup, profileImageContainer, caption_, chatContainerImage,
         LHSArrowContainer, RHSArrowContainer, chatContainer, profileImage, chatMessage, usernameText, timeText,
         ownBubble_, othersBubble_);
}

void ChatMessageCellController::UpdateUI() {
    const game::ChatMessageBase& message = *cellData->modelData;
    const game::ZVUser* player = CurrentPlayer();
    ShowAs(player && message.senderUserId == player->userId);
    usernameText->SetText(message.senderUserName.str());
    timeText->SetText(SecondsToShortDateTimeString(SecondsSince(message.sendingDateString), true));
    profileImage->ShowPlayer(message.senderUserId.str());
    chatMessage->SetText(message.message.str());
}

void ChatMessageCellController::ShowAs(bool isOwn) {
    LHSArrowContainer->SetActive(!isOwn);
    RHSArrowContainer->SetActive(isOwn);
    caption_->SetActive(!isOwn);
    chatContainerImage->GetRect()->look = isOwn ? ownBubble_ : othersBubble_;
    chatContainer->SetInteractable(!isOwn);
    profileImageContainer->SetParent(*chatCellLayoutGroup, isOwn ? 1 : 0);
    chatCellLayoutGroup->GetRect()->EditLayout().padding =
        isOwn ? Padding{kFar, kNear, 0, 0} : Padding{kNear, kFar, 13, 0};
    chatContentLayoutGroup->GetRect()->EditLayout().align.x = isOwn;
}

void ChatMessageCellController::CellClicked() {
    const game::ChatMessageBase& message = *cellData->modelData;
    AlertController::ShowReportUserAlert(message.senderUserName.str(), message.senderUserId.str());
}

// ---- Channels

void ChatChannelCellController::UpdateCell(const base::Ref<ChatChannel>& channel, int) {
    channel_ = channel;
    channelText_->SetText(base::Fill("{0} ({1})", ToString(*channel), channel->channelUserCount));
}

}  // namespace client
