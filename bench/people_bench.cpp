// Chats, lists of players and their profiles. Pictures are not drawn unless it is said.
#include <benchmark/benchmark.h>

#include "bench/map_frames.h"
#include "client/net/sample_data.h"
#include "client/social/chat/chat_list.h"
#include "client/social/friends/follow_list.h"
#include "client/social/profile/public_profile_menu_panel.h"
#include "client/testing/test_scene.h"
#include "model/others/social.h"

using namespace client;
using namespace engine;

namespace {

constexpr double kFrame = 1. / 60;

base::Ref<game::ChatToChannelMessage> Line(int number) {
    auto message = std::make_shared<game::ChatToChannelMessage>();
    message->messageId = std::to_string(number);
    message->senderUserId = number % 3 ? "player-2" : kSampleUserId;
    message->senderUserName = "Timur";
    for (int word = 0; word <= number % 20; ++word) message->message = message->message.str() + "sofa for sale ";
    return message;
}

struct Social : Game {
    Social() : Game({}) {
        UseSampleData();
        TestScene::In(screen);
        Step(kFrame);
    }
    template <class List> List& Open(const std::string& name) {
        return *templates.Create(name, screen.Root())->template Find<List>();
    }
    ChatScrollPanelController& OpenChat(int64_t lines) {
        for (int i = 0; i < lines; ++i) MessageManager::Instance()->NewGroupChatMessageReceived(Line(i));
        auto& chat = Open<ChatScrollPanelController>("ChatList");
        Step(kFrame);
        chat.LoadPublicChatMessages();
        for (int i = 0; i < 5; ++i) Step(kFrame);
        return chat;
    }
};

void Flick(benchmark::State& state, Social& game, List& list) {
    list.SetPosition(0);
    for (auto _ : state) {
        list.SetPosition(list.NormalPosition() < 1 ? list.Position() + 25 : 0);
        game.Step(kFrame);
    }
}

// Aim: under 50 us, however many lines of mixed height there are; the reference is a chat of 30.
void FlickChat(benchmark::State& state) {
    Social game;
    Flick(state, game, *game.OpenChat(state.range(0)).scroller);
}
BENCHMARK(FlickChat)->Arg(30)->Arg(5000)->Unit(benchmark::kMicrosecond);

// Aim: under 50 us; the reference is a list of 20.
void FlickFollowers(benchmark::State& state) {
    Social game;
    game::List<game::ZVFriendship> all = base::Empty;
    for (int i = 0; i < state.range(0); ++i) {
        const auto& one = all.Edit().emplace_back(std::make_shared<game::ZVFriendship>());
        one->friendshipId = one->user1Id = one->user1Name = "player-" + std::to_string(i + 2);
        one->user2Id = kSampleUserId;
        one->user1FriendStatus = game::FriendshipStatus::FollowingTheOther;
    }
    DataController::Instance()->NewDataReceived(all);
    auto& list = game.Open<FollowScrollPanelController>("FollowList");
    game.Step(kFrame);
    list.PopulateFollowList(FollowScrollPanelController::FollowMode::Followers);
    for (int i = 0; i < 5; ++i) game.Step(kFrame);
    if (std::ssize(list.GetData()) != state.range(0)) state.SkipWithError("the list is not complete");
    Flick(state, game, *list.scroller);
}
BENCHMARK(FlickFollowers)->Arg(20)->Arg(2000)->Unit(benchmark::kMicrosecond);

// Aim: under 300 us, however long the chat is. Each comes and goes, so that the chat keeps its length.
void NewChatLine(benchmark::State& state) {
    Social game;
    auto& chat = game.OpenChat(state.range(0));
    int number = 1'000'000;
    for (auto _ : state) {
        MessageManager::Instance()->ChatToChannelMessageAnalise(Line(++number));
        state.PauseTiming();
        chat.modelData.pop_back();
        state.ResumeTiming();
    }
}
BENCHMARK(NewChatLine)->Arg(30)->Arg(5000)->Unit(benchmark::kMicrosecond);

// With its pixels. Aim: under 8 ms; the reference is a frame of the map.
void FrameOfPublicProfile(benchmark::State& state) {
    ScriptedPlayer player({.player = PlayerFile("settled"), .isFast = true}, true);
    player.Do("arrive on the map\nwait 2");
    Game& game = player.GetGame();
    game.painter->drawsFrames = true;
    Frames map{game}, frames{game};
    for (int frame = 0; frame < 60; ++frame) map.Step(kFrame);
    ShowPublicProfile("resident-5");
    player.Do("watch the figure move in characterImage\nwait 2");
    for (auto _ : state) frames.Step(kFrame);
    state.counters["frame_ms"] = Quantile(frames.cpu, .5);  // the main thread's own time
    state.counters["reference_ms"] = Quantile(map.cpu, .5);
}
BENCHMARK(FrameOfPublicProfile)->Iterations(200)->Unit(benchmark::kMillisecond);

}  // namespace
