#include "api/social/chat_service.h"
#include "api/social/friendship_service.h"
#include "client/app/script/sight.h"
#include "client/frame/open_panel.h"
#include "client/net/channels/pusher_manager.h"
#include "client/property/sample_building.h"
#include "client/social/chat/chat_list.h"
#include "client/social/chat/chat_menu_panel.h"
#include "client/testing/session_stage.h"

using namespace client;
using namespace game;

namespace {

struct ChatStage : SessionStage {
    ChatStage() {
        server.Accept(api::getChannelRecentMessages);
        server.Accept(api::queryFriendshipMessages, R"({"friendMessages":[{"messageId":"old","senderUserId":"bob",
            "message":"Earlier","sendingDateString":"2020-01-02T03:04:05.000Z"}]})");
    }
    ChatScrollPanelController& Open() {
        auto& chat = *screen.templates.Create("ChatList", screen.Root())->Find<ChatScrollPanelController>();
        Frames(2);
        return chat;
    }
    void Hear(MessageType type, const std::string& json) {
        PusherMessage message;
        message.messageType = type;
        message.pusherMessageData = json;
        MessageManager::Instance()->PushMessageReceived(message);
        Frames(2);
    }
    void HearPublic(const std::string& id, const std::string& from) {
        Hear(MessageType::ChatMessageToGroup,
             R"({"messageId":")" + id + R"(","senderUserId":")" + from + R"(","message":"x"})");
    }
    void HearFrom(const std::string& id, const std::string& from) {
        Hear(MessageType::ChatMessageToPlayer,
             R"({"messageId":")" + id + R"(","senderUserId":")" + from + R"(","message":"x"})");
    }
    void Write(const std::string& text) {
        LookFor(screen, "inputField").object->Find<engine::TextInput>()->SetText(text);
        LookFor(screen, "sendButton").object->Find<engine::Button>()->clicked.Raise();
        Frames(4);
    }
};

std::string Ids(ChatScrollPanelController& chat) {
    std::string ids;
    for (const auto& message : chat.GetData()) ids += message->messageId.str() + ' ';
    return ids;
}

}  // namespace

TEST_CASE_FIXTURE(ChatStage, "a public chat shows new messages, but none of ignored players and none twice") {
    auto& chat = Open();
    chat.LoadPublicChatMessages();
    Frames(5);
    data.BlockUser("eve");
    for (const char* id : {"1", "1"}) HearPublic(id, "bob");
    HearPublic("2", "eve");
    HearFrom("3", "bob");
    CHECK(Ids(chat) == "1 ");
    CHECK(chat.GetNumberOfCells() == 1);
}

TEST_CASE_FIXTURE(ChatStage, "a private chat loads its history even after a message has been pushed") {
    HearFrom("new", "bob");
    auto& chat = Open();
    chat.LoadFriendChatMessages("bob");
    Frames(5);
    CHECK(Ids(chat) == "new old ");  // by their dates; the pushed one names none
    HearFrom("other", "eve");
    server.Accept(api::sendMessageToPlayer,
                  R"({"friendMessage":{"messageId":"mine","senderUserId":"player-1","message":"Hi"}})");
    Write("Hi");
    CHECK(Ids(chat) == "new old mine ");
    chat.LoadFriendChatMessages("bob");
    Frames(5);
    CHECK(server.Count(api::queryFriendshipMessages) == 1);
    PusherManager::Instance()->Reconnected.Raise();  // something may have been said meanwhile
    Frames(5);
    CHECK(server.Count(api::queryFriendshipMessages) == 2);
}

TEST_CASE_FIXTURE(ChatStage, "an open chat goes along to the channel that was chosen before it was opened") {
    OpenPanel("ChatMenuPanel");
    Frames(3);
    server.Accept(api::getChannelRecentMessages, R"({"messages":[{"messageId":"1","message":"Salem!"}]})");
    MessageManager::Instance()->SwitchGroupChatChannel(std::make_shared<ChatChannel>("Kazakhstan@1"), true);
    Frames(60);
    const auto texts = TextsInSight(screen.Root());
    for (const char* text : {"Kazakhstan@1", "Salem!"}) CHECK(std::ranges::count(texts, text) == 1);
}

TEST_CASE_FIXTURE(ChatStage, "what is too long is neither sent nor written on, and nothing is not sent") {
    auto& chat = Open();
    chat.LoadPublicChatMessages();
    Frames(5);
    Write("");
    CHECK(server.Count(api::sendMessageToGroup) == 0);
    auto& input = *LookFor(screen, "inputField").object->Find<engine::TextInput>();
    input.OnType(std::string(199, 'x') + "The end.");
    CHECK(input.Text().size() == 200);
    input.OnKey("Home");
    input.OnType("Oh, ");
    CHECK(input.Text() == std::string(199, 'x') + "T");
    Write("/gotoparis");  // from a player who may not command
    CHECK(server.Count(api::sendMessageToGroup) == 1);
    CHECK(input.Text().empty());
}

TEST_CASE_FIXTURE(ChatStage, "who reads earlier messages is left there; who has read all sees the next") {
    auto& chat = Open();
    chat.LoadPublicChatMessages();
    Frames(5);
    for (int i = 0; i < 30; ++i) HearPublic(std::to_string(i), "bob");
    CHECK(chat.scroller->NormalPosition() == doctest::Approx(1));
    chat.scroller->SetPosition(40);
    HearPublic("more", "bob");
    CHECK(chat.scroller->Position() == doctest::Approx(40));
}

TEST_CASE_FIXTURE(ChatStage, "only operators command, and only to places on earth") {
    CHECK_FALSE(SecretCommand("/gotoparis"));
    Player().userType = UserType::Administrator;
    CHECK_FALSE(SecretCommand("hello"));
    CHECK(SecretCommand("/anything"));
    for (const char* nowhere : {"/goto,91,0", "/goto,0,181", "/goto,nan,0", "/goto,1", "/goto,a,b"})
        CHECK(SecretCommand(nowhere));
    CHECK_FALSE(connection.forcedLatLng);
    CHECK(SecretCommand("/GOTO, 10, -20.5"));
    CHECK((connection.forcedLatLng && connection.lat == 10 && connection.lng == -20.5));
}

TEST_CASE("a channel's key is shown as words") {
    const std::pair<const char*, const char*> kKeys[] = {{"united_states-new_york@1", "United States New York@1"},
                                                         {"mcDonald-USA", "Mcdonald USA"},
                                                         {"=D0=90=D1=81=D1=82=D0=B0=D0=BD=D0=B0@2", "Астана@2"},
                                                         {"100=", "100="}};
    for (const auto& [key, shown] : kKeys) CHECK(ToString(ChatChannel{key, 5}) == shown);
}
