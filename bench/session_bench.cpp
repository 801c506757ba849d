// The client's session against a practice server on this machine.
#include <benchmark/benchmark.h>

#include "api/property/place_service.h"
#include "client/app/game.h"
#include "client/app/local_server.h"
#include "client/frame/feature_manager.h"
#include "client/net/api_controller.h"
#include "client/net/connection_manager.h"
#include "client/net/sample_data.h"
#include "design/names/place_helper.h"
#include "model/division/division.h"
#include "model/map/place.h"
#include "model/user/user.h"
#include "tests/test_server.h"

using namespace client;
using namespace game;
using Clock = std::chrono::steady_clock;

namespace {

constexpr double kLat = 51.1759, kLng = 71.4386;

DataController& Data() { return *DataController::Instance(); }

// The folder is declared before the server because the server is built from its path. Members are
// destroyed in reverse order, so the folder also outlives the server.
struct Surroundings {
    server::TestFolder folder;
    LocalServer server{folder.path, 1};

    // At 60 frames a second, as in a window, to the end of the token login. The map is left unbuilt.
    std::unique_ptr<Game> LogIn() {
        auto game = std::make_unique<Game>(Game::Options{{folder.path}, server.Url()});
        game->location.PutAt(kLat, kLng);
        game->scenes.Load("LoadingScene");
        // The instance is tested before the user, since Data() dereferences it. Each wake-up is
        // counted from the previous target and not from the present: after a step of 30 ms the
        // next target has already passed, so the next step starts at once and the delay is caught
        // up.
        for (auto next = Clock::now(); !DataController::Instance() || !Data().CurrentUser();) {
            std::this_thread::sleep_until(next += std::chrono::microseconds(16'667));
            game->Step(1. / 60);
        }
        return game;
    }
};

// Blocks until the answer has come. The callback holds references to isAnswered and use, which
// stay valid because the function does not return before the callback has run. Any state but
// Success ends the program, so nothing is measured on a failed preparation.
template <class Operation> void AskAndWait(Game& game, const Operation& operation,
                                           const typename Operation::Request& request,
                                           std::function<void(const typename Operation::Response&)> use = {}) {
    bool isAnswered = false;
    APIController::Instance()->PrivateApiRoutine(operation, request, [&](const auto& answer, ApiState state) {
        if (state != ApiState::Success) std::abort();
        // An empty std::function throws when called, and the default is empty.
        if (use) use(answer);
        isAnswered = true;
    });
    // Runs the queue without stepping the game, so the wait is not rounded up to whole frames.
    while (!isAnswered) {
        game.world.mainQueue.Run();
        std::this_thread::yield();
    }
}

// Asks about the same point where LogIn puts the player.
Ref<QueryRegionDataRequest> RegionsAround() {
    const auto request = std::make_shared<QueryRegionDataRequest>();
    request->regionCellIds.Edit() = PlaceHelper::AllNeighbourRegionIds(kLat, kLng);
    return request;
}

// The reference: a request that the server turns away unread.
void BareLoopbackRequest(benchmark::State& state) {
    Surroundings surroundings;
    // A queue of its own and no Game, so neither login nor merging is in the time.
    engine::MainQueue queue;
    web::Requests requests(queue);
    const std::string url = surroundings.server.Url() + "/nothing";
    for (auto _ : state) {
        bool isAnswered = false;
        requests.Send({.url = url}, [&](const web::Answer&) { isAnswered = true; });
        while (!isAnswered) {
            queue.Run();
            std::this_thread::yield();
        }
    }
}
BENCHMARK(BareLoopbackRequest)->UseRealTime()->Unit(benchmark::kMicrosecond);

// Aim: under 2 ms. A purchase: rules, the server's store, and cash, room and place merged into the client's.
// Each room is sold again, at a loss: a new player can afford only a few rounds.
void PurchaseAnsweredAndMerged(benchmark::State& state) {
    Surroundings surroundings;
    const auto game = surroundings.LogIn();
    AskAndWait(*game, api::queryRegionDataRequest, *RegionsAround(),
               [](auto& answer) { Data().NewDataReceived(answer.places); });
    // Sorted by price with the cheapest first, and a multimap so that places of equal price are
    // all kept. The duty is not used afterwards.
    std::multimap<int64_t, Ref<ZVPlace>> byPrice;
    for (const auto& place : Data().AllPlaces())
        if (int64_t duty; place->DoesFloorHaveUnsoldRooms(1) > 0)
            byPrice.emplace(place->PriceForUser(Data(), 1, place->GetCheapestRoomNumberAvailableInFloor(1), duty, duty),
                            place);

    // An empty outcome means not answered yet, false means refused. The exchange empties it again;
    // otherwise the wait for the sale would end at once on the result of the purchase.
    const auto wait = [&](std::optional<bool>& outcome) {
        while (!outcome) {
            game->world.mainQueue.Run();
            std::this_thread::yield();
        }
        if (!*std::exchange(outcome, {})) state.SkipWithError("refused");
    };
    std::optional<bool> outcome;
    auto offer = byPrice.begin();
    for (auto _ : state) {
        // Every round takes the next place, so the eight iterations need at least eight places in
        // the map.
        const ZVPlace& place = *(offer++)->second;
        const auto start = Clock::now();
        APIController::Instance()->PurchasePlace(
            place.googlePlaceId.str(), 1, place.GetCheapestRoomNumberAvailableInFloor(1),
            {game->world.Root(), [&](auto, auto, bool success, int) { outcome = success; }});
        wait(outcome);
        // The time is set before the sale, so only the purchase and its merge count.
        state.SetIterationTime(std::chrono::duration<double>(Clock::now() - start).count());
        // A refused purchase can leave the player without property, and front() of an empty list
        // is undefined.
        if (Data().CurrentUserDivisions().empty()) break;
        APIController::Instance()->SellToDuzurover(
            *Data().CurrentUserDivisions().front(), true,
            {game->world.Root(), [&](auto, bool success, int) { outcome = success; }});
        wait(outcome);
    }
}
BENCHMARK(PurchaseAnsweredAndMerged)->UseManualTime()->Iterations(8)->Unit(benchmark::kMicrosecond);

// Aim: under 1 s, with all designs.
void StartToLogin(benchmark::State& state) {
    Surroundings surroundings;
    // Called once ahead of the loop, so that whatever the first call has to do is not counted in
    // the first start.
    surroundings.server.Url();
    // The returned game is a temporary that dies within the iteration: its destruction is timed,
    // and the next game starts after it is gone.
    for (auto _ : state) surroundings.LogIn();
}
BENCHMARK(StartToLogin)->UseRealTime()->Iterations(5)->Unit(benchmark::kMillisecond);

// The main thread's share of the nine regions around the player, beside that of the network's thread.
void RegionAnswer(benchmark::State& state, bool isMainThreadsShare) {
    Surroundings surroundings;
    const auto game = surroundings.LogIn();
    std::string json;
    // The answer is kept as text, so that each iteration reads the same bytes without the network.
    AskAndWait(*game, api::queryRegionDataRequest, *RegionsAround(), [&](auto& answer) { json = ToJson(answer); });
    for (auto _ : state) {
        // Emptied before the clock starts; otherwise later rounds would merge into places that are
        // already there.
        Data().ClearMapData();
        const auto start = Clock::now();
        const auto answer = FromJson<QueryRegionDataResponse>(json);
        const auto read = Clock::now();
        Data().NewDataReceived(answer->places);
        // Both halves run in either variant and only one is reported: with 12 ms of reading and 5
        // ms of merging, "read" gives 12 and "merged" 5.
        state.SetIterationTime(
            std::chrono::duration<double>(isMainThreadsShare ? Clock::now() - read : read - start).count());
    }
    // Nothing is cleared after the last merge, so this counts the places of one answer.
    state.counters["places"] = static_cast<double>(Data().AllPlaces().size());
    // The division is in whole numbers: 2,499 bytes give 2.
    state.counters["kB"] = static_cast<double>(json.size() / 1000);
}
BENCHMARK_CAPTURE(RegionAnswer, read, false)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(RegionAnswer, merged, true)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);

}  // namespace
