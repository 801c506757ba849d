// A hundred players on the leaderboard, and their faces.
#include <benchmark/benchmark.h>

#include "api/social/leader_board_service.h"
#include "bench/map_frames.h"
#include "client/frame/open_panel.h"
#include "client/net/api_controller.h"
#include "client/net/sample_data.h"
#include "client/social/leaderboard/leaderboard_menu_panel.h"
#include "client/testing/test_scene.h"

using namespace client;
using namespace engine;

namespace {

constexpr double kFrame = 1. / 60;

std::string Rows(int count) {
    game::QueryLeaderBoardResponse answer;
    for (int i = 0; i < count; ++i) {
        const auto& row = answer.topN.Edit().emplace_back(std::make_shared<game::ZVLeaderBoardUserData>());
        row->userId = "player-" + std::to_string(i);
        row->userName = "Player " + std::to_string(i);
        row->score = 1'000'000 - i;
        row->preRank = i % 5 + i;
    }
    return ToJson(answer);
}

// From the answer to the quads of its first frame. Aim: under 5 ms for 100 rows; 1 row is the reference.
void ShowLeaderboard(benchmark::State& state) {
    Game game({});
    UseSampleData();
    TestScene::In(game.screen);
    std::function<void()> answer;
    APIController::Instance()->transport = [&](const web::Request& request, const auto& done) {
        const web::Answer web{.status = 200, .body = Rows(int(state.range(0)))};
        if (request.prepare) request.prepare(web);
        answer = [done, web] { done(web); };
    };
    const auto frame = [&] {
        game.Step(kFrame);
        game.screen.Draw(game.canvas);
    };
    auto& list = *OpenPanel("LeaderboardMenuPanel")->GetObject().FindInTree<LeaderboardScrollviewController>()[0];
    for (int i = 0; i < 30; ++i) frame();
    for (auto _ : state) {
        state.PauseTiming();
        list.UpdateLeaderboard(game::LeaderBoardType::Global, -1, [](bool, int) {});
        frame();
        state.ResumeTiming();
        answer();
        frame();
    }
    state.counters["quads"] = static_cast<double>(game.canvas.Quads().size());
}
BENCHMARK(ShowLeaderboard)->Arg(100)->Arg(1)->Unit(benchmark::kMillisecond);

// The longest frame while faces that nobody has seen yet arrive, in the running game with its pixels. Aim: under 16 ms;
// the reference is the longest frame of the same list once they are all there. Times are the main thread's own.
void FacesArrive(benchmark::State& state) {
    ScriptedPlayer player({.isFast = true}, true);
    player.Do("arrive on the map\nwait 2");
    Game& game = player.GetGame();
    game.painter->drawsFrames = true;
    Frames arriving{game}, known{game};
    for (auto _ : state) {
        const Object& panel = OpenPanel("LeaderboardMenuPanel")->GetObject();
        player.Wait(1);
        List& list = *panel.FindInTree<List>().front();
        for (Frames* frames : {&arriving, &known}) {
            list.SetPosition(0);
            for (int i = 0; i < 60; ++i) {
                list.SetPosition(list.Position() + 25);
                frames->Step(kFrame);
            }
        }
    }
    state.counters["longest_ms"] = Quantile(arriving.cpu, 1);
    state.counters["reference_ms"] = Quantile(known.cpu, 1);
}
BENCHMARK(FacesArrive)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
