/*
 * Tests the practice server through real requests: logins, purchases, channels, its clock and
 * files, and what is left after it is killed. Player sends an operation and runs its own main
 * queue until the answer arrives, so a test reads like a plain sequence of calls. Balances do not
 * come from the answers but through the merge hook, which sets money. Most tests hold a TestServer
 * within this process; the last one starts the server as a program, because only that can be
 * killed at any moment.
 */
#include <doctest/doctest.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

#include <fstream>
#include <optional>
#include <random>

#include "api/division_service.h"
#include "api/place_service.h"
#include "api/quorbit_account_service.h"
#include "api/user_service.h"
#include "base/folders.h"
#include "engine/channels/client.h"
#include "client/net/game_server.h"
#include "model/division.h"
#include "model/impacted_user_data.h"
#include "model/user_items.h"
#include "tests/test_server.h"

namespace {

using client::ApiState;
using server::RunUntil;

// A player's client: login, token and money.
class Player {
public:
    // The hook keeps a pointer to this player, who must therefore stay where it was made. Each
    // changed item overwrites money with its count, whatever the item is, so the last one wins.
    explicit Player(std::string url, std::string deviceKey = "device") : key_(std::move(deviceKey)) {
        game.url = std::move(url);
        game.merge = [this](const game::ImpactedUserData& changes) {
            for (const auto& item : changes.impactedUserItems) money = item->count();
        };
    }

    // Turns the callback into a return value. The callback writes to a local variable, so the
    // function must not return before it has run; if it does not come, REQUIRE ends the test.
    template <class Operation> auto Ask(const Operation& operation, const typename Operation::Request& request) {
        std::optional<std::pair<ApiState, game::Ref<typename Operation::Response>>> result;
        game.Ask(operation, request, [&](ApiState state, auto response) { result.emplace(state, response); });
        REQUIRE(RunUntil(mainQueue, [&] { return result.has_value(); }));
        return *result;
    }

    // The first login sends no password; the server hands one out, which is kept for the next. A
    // failed login leaves token and password as they were.
    ApiState Login() {
        game::DeviceLoginRequest request;
        request.deviceKey = key_;
        if (!password.empty()) request.devicePassword = password;
        const auto [state, answer] = Ask(api::deviceLogin, request);
        if (state != ApiState::Success) return state;
        game.token = answer->jwt.str();
        password = answer->devicePassword.str();
        return state;
    }

    ApiState Buy(int room, const std::string& place = "tower") {
        game::BuyPlaceRequest request;
        request.googlePlaceId = place;
        request.floor = 1;
        request.roomNumber = room;
        return Ask(api::buyPlaceById, request).first;
    }

    // Takes the room by its place in the list, so it is right only if rooms were bought in order
    // from 1. A room beyond the list throws.
    game::Ref<game::ZVDivision> Room(int room) {
        game::QueryByGooglePlaceIdRequest query;
        query.googlePlaceId = "tower";
        return Ask(api::queryPlaceByGooglePlaceId, query).second->divisions.Get().at(room - 1);
    }

    std::size_t RoomsIn(const std::string& place) {
        game::QueryByGooglePlaceIdRequest query;
        query.googlePlaceId = place;
        return Ask(api::queryPlaceByGooglePlaceId, query).second->divisions.size();
    }

    // Must be declared before the game, which is constructed with it.
    engine::MainQueue mainQueue;
    client::GameServer game{mainQueue};
    std::string password;
    // No balance is negative, so -1 means that no change has been reported yet.
    std::int64_t money = -1;

private:
    const std::string key_;
};

// The practice server as a program of its own, to be killed.
class ServerProcess {
public:
    ServerProcess(const std::filesystem::path& data, int port) {
        // posix_spawn wants an array of changeable strings that ends with null, hence the named
        // copies and the casts.
        std::string program = base::ProgramFolder() / "practice_server", dataOption = data, portOption = std::to_string(port);
        char* arguments[] = {program.data(),    const_cast<char*>("--data"),
                             dataOption.data(), const_cast<char*>("--port"),
                             portOption.data(), nullptr};
        REQUIRE(posix_spawn(&process_, program.c_str(), nullptr, nullptr, arguments, environ) == 0);
    }
    ~ServerProcess() {
        // SIGKILL leaves the server no time to tidy up. Waiting for its end makes sure that port
        // and database are free for the next one.
        kill(process_, SIGKILL);
        waitpid(process_, nullptr, 0);
    }

private:
    pid_t process_ = 0;
};

// The server picks a port and is gone on return, so another can listen there. The last test needs
// one fixed port for all its servers.
int FreePort() {
    server::TestFolder folder;
    return server::TestServer(folder)->Port();
}

}  // namespace

TEST_CASE("Login, heartbeat and a purchase") {
    server::TestFolder folder;
    server::TestServer server(folder);
    Player player(server.Url());
    // A request without a login fails as HTTP, whereas a purchase that is turned down, as below,
    // is answered with Error.
    CHECK(player.Ask(api::heartBeat, {}).first == ApiState::HttpError);  // not logged in
    CHECK(player.Login() == ApiState::Success);
    CHECK(player.Ask(api::heartBeat, {}).first == ApiState::Success);
    CHECK(player.Buy(1) == ApiState::Success);
    // A player starts with 10'000 and a room costs 100.
    CHECK(player.money == 9'900);

    Player other(server.Url(), "other device");
    CHECK(other.Login() == ApiState::Success);
    CHECK(other.Buy(1) == ApiState::Error);
    CHECK(other.RoomsIn("tower") == 1);
    CHECK(other.RoomsIn("elsewhere") == 0);
}

TEST_CASE("Players hear of each other on private channels, but not on those of others") {
    server::TestFolder folder;
    server::TestServer server(folder);
    Player listener(server.Url(), "listener"), buyer(server.Url(), "buyer");
    REQUIRE(listener.Login() == ApiState::Success);
    REQUIRE(buyer.Login() == ApiState::Success);
    // Bought before the subscriptions, because the buyer's own channel is named after the owner of
    // room 1.
    REQUIRE(buyer.Buy(1) == ApiState::Success);

    channels::Settings settings{.address = {"127.0.0.1", server->Port(), false}, .key = "practice"};
    // The channel client asks for leave with the listener's login, so the buyer's private channel
    // has to be denied.
    settings.authorise = [&](const auto&... question) { listener.game.AuthoriseChannel(question...); };
    channels::Client client(settings, listener.mainQueue);
    std::string heard, complaint;
    client.onError = [&](const std::string& message) { complaint = message; };
    client.Subscribe("private-GlobalBroadcastChannel", [&](const std::string& event) { heard = event; });
    client.Subscribe("private-" + buyer.Room(1)->ownerId.str(), [](const auto&) { FAIL("heard"); });
    client.Connect();
    REQUIRE(RunUntil(listener.mainQueue, [&] { return client.IsSubscribed("private-GlobalBroadcastChannel"); }));
    // The denial is awaited before the next purchase; otherwise silence on that channel would
    // prove nothing.
    REQUIRE(RunUntil(listener.mainQueue, [&] { return !complaint.empty(); }));
    buyer.Buy(2);
    // The event names place, floor and room.
    CHECK(RunUntil(listener.mainQueue, [&] { return heard.find("tower/1/2") != heard.npos; }));
}

TEST_CASE("A purchase repeated after a lost answer costs once") {
    server::TestFolder folder;
    server::TestServer server(folder);
    Player player(server.Url());
    player.Login();
    game::BuyPlaceRequest request;
    request.googlePlaceId = "tower";
    // Ask on the game itself does not run the main queue, so the answer is never handed over, and
    // AbortAll must drop the callback without calling it.
    player.game.Ask(api::buyPlaceById, request, [](auto, auto) { FAIL("aborted"); });
    std::this_thread::sleep_for(std::chrono::milliseconds(100));  // the server has carried it out
    player.game.AbortAll();
    CHECK(player.money == -1);
    CHECK(player.Ask(api::buyPlaceById, request).first == ApiState::Success);
    // Charged twice, it would be 9'800.
    CHECK(player.money == 9'900);
}

TEST_CASE("A login whose answer got lost does not lock the player out") {
    server::TestFolder folder;
    server::TestServer server(folder);
    Player player(server.Url());
    player.Login();
    // Stands for the lost answer: the server has given out a password that the client does not
    // know.
    player.password.clear();
    CHECK(player.Login() == ApiState::Success);
    // This login uses the new password. From then on the server knows that it has arrived, and a
    // login without one is refused, as the thief finds, who has the same device key.
    CHECK(player.Login() == ApiState::Success);
    Player thief(server.Url());
    CHECK(thief.Login() == ApiState::Error);
}

TEST_CASE("A refused operation leaves nothing behind") {
    server::TestFolder folder;
    server::TestServer server(folder);
    Player player(server.Url());
    player.Login();
    // 100 rooms at 100 each use up the 10'000 exactly, so the next purchase fails for want of
    // money.
    for (int room = 1; room <= 100; ++room) REQUIRE(player.Buy(room) == ApiState::Success);
    CHECK(player.money == 0);
    CHECK(player.Buy(101) == ApiState::Error);
    CHECK(player.RoomsIn("tower") == 100);
}

TEST_CASE("Game time runs at its speed and never goes back") {
    server::TestFolder folder;
    server::Store store(folder.path / "clock.db");
    const auto start = server::GameClock(store, 1).Now();
    // At this speed the 0.1 seconds below make 3'600 seconds, one hour of game time.
    server::GameClock fast(store, 36'000);
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    const auto later = fast.Now();
    CHECK(later - start >= std::chrono::hours(1));
    // A new clock on the same store, though slow, must go on from where the fast one was.
    CHECK(server::GameClock(store, 1).Now() >= later);
}

TEST_CASE("Files are sent again only when they have changed") {
    server::TestFolder folder;
    // The stream is a temporary and closes at the end of the statement, so the file is complete
    // before it is read.
    std::ofstream(folder.path / "en.json") << "{}";
    const server::Files files(folder.path);
    const auto first = files.Get({.method = "GET", .path = "/en.json"});
    CHECK(first.body == "{}");
    CHECK(files.Get({.method = "GET", .path = "/en.json", .knownVersion = first.version}).status == 304);
    std::ofstream(folder.path / "en.json") << "{ }";
    CHECK(files.Get({.method = "GET", .path = "/en.json", .knownVersion = first.version}).status == 200);
    // A path that leads out of the folder is answered like a missing file.
    CHECK(files.Get({.method = "GET", .path = "/../data.db"}).status == 404);
    CHECK(files.Get({.method = "GET", .path = "/"}).status == 404);
}

TEST_CASE("Whenever the server is killed, money and rooms agree") {
    server::TestFolder folder;
    const int port = FreePort();
    Player player("http://127.0.0.1:" + std::to_string(port));
    // The fixed seed gives the same waits in each run, though not the same moments within a
    // purchase.
    std::minstd_rand random(7);
    int room = 1;
    for (int life = 0; life < 30; ++life) {
        auto server = std::make_unique<ServerProcess>(folder.path / "data.db", port);
        while (player.Login() != ApiState::Success) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        // The wait is under a millisecond, so that the kill can fall into the midst of a purchase.
        // The thread destroys the server itself, and must be joined before the next life begins.
        std::thread killer([&, wait = random() % 1'000] {
            std::this_thread::sleep_for(std::chrono::microseconds(wait));
            server.reset();
        });
        while (room <= 100 && player.Buy(room) == ApiState::Success) ++room;  // the one that fails is tried again
        killer.join();
    }
    const ServerProcess server(folder.path / "data.db", port);
    while (player.Login() != ApiState::Success) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    // Room 1 is the player's already, so this costs nothing, but it makes the server report the
    // balance, which a lost answer may have left out of date.
    CHECK(player.Buy(1) == ApiState::Success);
    const auto rooms = static_cast<std::int64_t>(player.RoomsIn("tower"));
    // room is the next one to buy, so room - 1 purchases were confirmed. One more may have been
    // carried out without its answer getting through.
    CHECK(rooms >= room - 1);
    // With 41 rooms, for instance, 5'900 must be left; a room without payment or a payment without
    // a room would show here.
    CHECK(player.money == 10'000 - 100 * rooms);
}
