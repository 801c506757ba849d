#include "base/game_time.h"
#include "client/app/samples.h"
#include "client/net/sample_data.h"
#include "client/property/sample_building.h"
#include "client/social/chat/chat_list.h"
#include "client/social/chat/chat_menu_panel.h"

using namespace game;
using namespace std::chrono_literals;

namespace client {

namespace {

void Say(const std::string& from, const std::string& name, const std::string& text, std::chrono::seconds ago) {
    static int count = 0;
    const auto message = std::make_shared<ChatToChannelMessage>();
    message->messageId = std::to_string(++count);
    message->senderUserId = from;
    message->senderUserName = name;
    message->message = text;
    message->sendingDateString = DataController::Instance()->UtcNow() - ago;
    MessageManager::Instance()->NewGroupChatMessageReceived(message);
}

// More than enough, so that no history is asked for.
void FillChat(const SampleTexts& texts) {
    MessageManager& messages = *MessageManager::Instance();
    messages.ClearUserData();
    for (int i = 0; i < 16; ++i) Say("player-3", "Timur", "Brick for sale!", 9h);
    Say("player-2", texts.person, texts.message, 50min);
    Say(kSampleUserId, "", "Yes!", 48min);
    Say("player-2", texts.person, "<b>" + texts.message + "</b> " + texts.message + ' ' + texts.message, 12min);
    Say("player-4", "Uma", std::string(200, 'w'), 3min);
    Say(kSampleUserId, "", texts.message + ' ' + texts.message + ' ' + texts.message, 90s);
    Say("player-4", "Uma", "Ha", 20s);
}

}  // namespace

void AddChatSamples(Samples& samples) {
    samples.Add("ChatMenuPanel", [](ChatMenuPanel& panel, const SampleTexts& texts) {
        UseSampleData();
        FillChat(texts);
        ShowWithoutScene(panel);
    });
    samples.Add("ChatMessageCell", [](ChatMessageCellController& cell, const SampleTexts& texts) {
        UseSampleData();
        const auto message = std::make_shared<ChatMessageBase>();
        message->senderUserId = "player-2";
        message->senderUserName = texts.person;
        message->message = texts.message;
        message->sendingDateString = DataController::Instance()->UtcNow() - 3min;
        cell.SetData(std::make_shared<ChatMessageCellController::CellData>(0.f, message));
    });
    samples.Add("ChatChannelCell", [](ChatChannelCellController& cell, const SampleTexts&) {
        cell.UpdateCell(std::make_shared<ChatChannel>("Kazakhstan-=D0=90=D1=81=D1=82=D0=B0=D0=BD=D0=B0@1", 24), 0);
    });
}

}  // namespace client
