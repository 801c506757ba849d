#include "client/social/chat/chat_list.h"

#include "base/texts.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/net/api_controller.h"
#include "client/net/channels/pusher_manager.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/config/default_config.h"
#include "design/config/feature_settings.h"
#include "model/user/user.h"

using namespace engine;
using game::MessageType;

namespace client {

namespace {

constexpr std::size_t kEnoughHistory = 20;  // messages that make asking for earlier ones needless
constexpr double kAtEnd = 6;                // points from the end that still count as there

int LongestMessage() { return std::max(0, Rules().Config().chatSetting->chatMessageMaxLength); }

}  // namespace

void ChatScrollPanelController::Bind(Binder& binder) {
    EnhancedScrollPanelController::Bind(binder);
    BIND(binder, inputField, updatingIndicator, chatChannelScrollPanelController, chatChannelDropdownController,
         &ChatScrollPanelController::SendChatMessagePressed);
}

void ChatScrollPanelController::OnStart() {
    EnhancedScrollPanelController::OnStart();
    MessageManager& messages = *MessageManager::Instance();
    messages.chatMessageReceivedDelegate.Connect(
        *this, [this](const auto& message) { NewMessage(MessageType::ChatMessageToGroup, message); });
    messages.friendChatMessageReceivedDelegate.Connect(
        *this, [this](const std::string& sender, const auto& message) { NewFriendMessage(sender, message); });
    PusherManager::Instance()->Reconnected.Connect(*this, [this] {
        currentChatType == ChatType::Friend ? LoadFriendChatMessages(friendUserId) : LoadPublicChatMessages();
    });
    updatingIndicator->ErrorString = Translate("Failed to load messages");
    updatingIndicator->EmptyString = Translate("No Messages");
    inputField->SetLimit(LongestMessage());
    if (chatChannelScrollPanelController) SetupChannels();
}

// --- Loading

void ChatScrollPanelController::SetLoading(UpdatingIndicator::State state) {
    using State = UpdatingIndicator::State;
    isLoading = state == State::Loading || state == State::Error;
    updatingIndicator->GetObject().SetActive(state != State::None);
    updatingIndicator->SetState(state);
}

void ChatScrollPanelController::SetErrorState(std::function<void()> retry) {
    updatingIndicator->ReloadPressedAction = std::move(retry);
    SetLoading(UpdatingIndicator::State::Error);
}

void ChatScrollPanelController::LoadPublicChatMessages(EndAction endAction) {
    currentChatType = ChatType::Public;
    MessageManager& messages = *MessageManager::Instance();
    if (messages.AllGroupMessages().size() >= kEnoughHistory) return ShowMessages(std::move(endAction));
    SetLoading(UpdatingIndicator::State::Loading);
    messages.ListHistoryChatMessages(
        {*this, [this, endAction, &messages, channel = messages.CurrentGroupChatChannel()](bool success) {
             const bool isOfAnother = isSwitching_ || channel != messages.CurrentGroupChatChannel();
             if (currentChatType != ChatType::Public || isOfAnother) return;
             HistoryLoaded(success, [this, endAction] { LoadPublicChatMessages(endAction); }, endAction);
         }});
}

void ChatScrollPanelController::LoadFriendChatMessages(const std::string& userId, EndAction endAction) {
    currentChatType = ChatType::Friend;
    friendUserId = userId;
    MessageManager& messages = *MessageManager::Instance();
    if (messages.HasFriendHistory(userId)) return ShowMessages();
    SetLoading(UpdatingIndicator::State::Loading);
    messages.ListFriendChatMessages(
        userId, {*this, [this, userId, endAction](bool success) {
                     if (currentChatType != ChatType::Friend || friendUserId != userId) return;
                     HistoryLoaded(
                         success, [this, userId, endAction] { LoadFriendChatMessages(userId, endAction); }, endAction);
                 }});
}

void ChatScrollPanelController::HistoryLoaded(bool success, std::function<void()> retry, const EndAction& endAction) {
    if (!success) SetErrorState(std::move(retry));
    else ShowMessages();
    if (endAction) endAction(success);
}

// Once the player looks: another tab may have been chosen meanwhile.
void ChatScrollPanelController::ShowMessages(EndAction endAction) {
    isToBeShown_ = true;
    if (GetObject().IsActiveInTree()) Run(ShowAfterFrame(std::move(endAction)));
}

void ChatScrollPanelController::OnEnable() {
    if (isToBeShown_) ShowMessages();
}

// The list has to know its size first.
Routine ChatScrollPanelController::ShowAfterFrame(EndAction endAction) {
    co_await EndOfFrame();
    isToBeShown_ = false;
    const MessageManager& messages = *MessageManager::Instance();
    if (currentChatType == ChatType::Public) {
        const auto& all = messages.AllGroupMessages().All();
        data.assign(all.begin(), all.end());
    } else {
        const auto all = messages.GetFriendMessages(friendUserId);
        data.assign(all.begin(), all.end());
    }
    SetLoading(data.empty() ? UpdatingIndicator::State::EmptyData : UpdatingIndicator::State::None);
    ReloadData(1);
    if (endAction) endAction(true);
}

// --- New messages

void ChatScrollPanelController::NewFriendMessage(const std::string& senderId,
                                                 const base::Ref<game::ChatToPlayerMessage>& message) {
    if (senderId == friendUserId) NewMessage(MessageType::ChatMessageToPlayer, message);
}

bool ChatScrollPanelController::IsWanted(MessageType type, const game::ChatMessageBase& message) const {
    const std::string& sender = message.senderUserId.str();
    if (currentChatType == ChatType::Friend)
        return type == MessageType::ChatMessageToPlayer &&
               (sender == friendUserId || (CurrentPlayer() && CurrentPlayer()->userId == message.senderUserId));
    return type == MessageType::ChatMessageToGroup && !DataController::Instance()->IsUserBlocked(sender);
}

// Who reads earlier messages is left there; who has read them all sees the new one.
void ChatScrollPanelController::NewMessage(MessageType type, const base::Ref<game::ChatMessageBase>& message) {
    if (isLoading || !message || !IsWanted(type, *message)) return;
    if (updatingIndicator->GetState() == UpdatingIndicator::State::EmptyData)
        SetLoading(UpdatingIndicator::State::None);
    const double end = scroller->RowTop(GetNumberOfCells()) - scroller->GetRect().Size().y;
    const bool isAtEnd = scroller->Position() >= end - kAtEnd;
    data.push_back(message);
    AddCell(message, true, true);
    if (isAtEnd) scroller->SetNormalPosition(1);
}

// --- Writing

void ChatScrollPanelController::SendChatMessagePressed() {
    const std::string text = inputField->Text();
    if (text.empty() || std::ssize(base::ToUtf16(text)) > LongestMessage()) return;
    if (!shouldSendMessageDelegate || shouldSendMessageDelegate(text)) Send(text);
    inputField->SetText("");
}

void ChatScrollPanelController::Send(const std::string& text) {
    APIController& api = *APIController::Instance();
    if (currentChatType == ChatType::Friend) {
        const auto stored = [this, to = friendUserId](const auto& message, auto, bool, int) {
            if (message) NewFriendMessage(to, message);
        };
        api.SendMessageToPlayer(friendUserId, text, {*this, stored});
    } else if (const auto& channel = MessageManager::Instance()->CurrentGroupChatChannel()) {
        api.SendGroupMessage(text, channel->channelKey);
    }
    SoundManager::PlaySendMsgSound();
}

// --- Channels

void ChatScrollPanelController::SetupChannels() {
    chatChannelDropdownController->dropDownToggledDelegate.Connect(*this, [this](bool isOpen) {
        if (isOpen) chatChannelScrollPanelController->PopulateChatChannelList();
    });
    chatChannelScrollPanelController->channelClickedDelegate = [this](const auto& channel) {
        SwitchChannelPressed(channel);
    };
    ShowCurrentChannel();
    // Also as the late answer to a choice that was made before this list was opened.
    MessageManager::Instance()->groupChannelSwitched.Connect(*this, [this] {
        ShowCurrentChannel();
        if (!isSwitching_) LoadPublicChatMessages();
    });
}

void ChatScrollPanelController::ShowCurrentChannel() {
    if (const auto& channel = MessageManager::Instance()->CurrentGroupChatChannel())
        chatChannelDropdownController->SetText(ToString(*channel));
}

void ChatScrollPanelController::SwitchChannelPressed(const base::Ref<ChatChannel>& channel) {
    chatChannelDropdownController->SetInteractable(false);
    chatChannelDropdownController->ToggleDropdown(false, true);
    ClearAllCells();
    SetLoading(UpdatingIndicator::State::Loading);
    isSwitching_ = true;
    APIController::Instance()->ChangeChannelManually(
        channel, {*this, [this](auto, bool success, int) {
                      isSwitching_ = false;
                      SetLoading(UpdatingIndicator::State::None);
                      chatChannelDropdownController->SetInteractable(true);
                      if (!success)
                          AlertController::ShowBasicAlert(
                              Translate("Channel Switch"),
                              Translate("We were unable to switch channels at this time. Try again later."));
                      LoadPublicChatMessages();
                  }});
}

void ChatChannelScrollPanelController::Bind(Binder& binder) {
    BaseScrollPanelController::Bind(binder);
    BIND(binder, updatingIndicator);
}

void ChatChannelScrollPanelController::OnStart() {
    updatingIndicator->EmptyString = Translate("No alternative channels");
    updatingIndicator->ErrorString = Translate("Failed to load channels");
    updatingIndicator->LoadingString = Translate("Loading channels...");
    updatingIndicator->ReloadPressedAction = [this] { PopulateChatChannelList(); };
}

void ChatChannelScrollPanelController::PopulateChatChannelList() {
    if (!MessageManager::Instance()->ChatChannels().empty()) return ShowChannels();
    updatingIndicator->GetObject().SetActive(true);
    updatingIndicator->SetState(UpdatingIndicator::State::Loading);
    APIController::Instance()->QueryChannelList({*this, [this](auto, bool success, int) {
                                                     if (success) ShowChannels();
                                                     else updatingIndicator->SetState(UpdatingIndicator::State::Error);
                                                 }});
}

// Closed meanwhile, it shows them when it opens again.
void ChatChannelScrollPanelController::ShowChannels() {
    if (GetObject().IsActiveInTree()) Run(ShowAfterFrame());
}

Routine ChatChannelScrollPanelController::ShowAfterFrame() {
    co_await EndOfFrame();
    const MessageManager& messages = *MessageManager::Instance();
    const auto& current = messages.CurrentGroupChatChannel();
    data.clear();
    for (const auto& [key, channel] : messages.ChatChannels())
        if (!current || key != current->channelKey) data.push_back(channel);
    updatingIndicator->GetObject().SetActive(data.empty());
    updatingIndicator->SetState(data.empty() ? UpdatingIndicator::State::EmptyData : UpdatingIndicator::State::None);
    ReloadData();
}

void ChatChannelScrollPanelController::CellClicked(BaseScrollCellController& cell) {
    BaseScrollPanelController::CellClicked(cell);
    if (const auto* clicked = dynamic_cast<const ChatChannelCellController*>(&cell); clicked && channelClickedDelegate)
        channelClickedDelegate(clicked->Channel());
}

}  // namespace client
