// The whole game against the practice server, on a line that fails.
#include "api/account/general_service.h"
#include "api/account/quorbit_account_service.h"
#include "api/property/division_service.h"
#include "base/files.h"
#include "client/app/local_server.h"
#include "client/app/script/scripted_player.h"
#include "client/net/api_controller.h"
#include "client/net/channels/pusher_manager.h"
#include "client/net/device_identity.h"
#include "client/net/sign_in_services.h"
#include "client/net/start/loading_scene.h"
#include "client/testing/session_stage.h"
#include "design/config/default_config.h"
#include "design/config/player_defaults.h"
#include "design/names/storage_names.h"
#include "model/division/division.h"
#include "model/map/place.h"
#include "model/user/user_items.h"
#include "tests/faulty_line.h"
#include "tests/test_server.h"

using namespace client;
using namespace game;
namespace fs = std::filesystem;

namespace {

// The instance is looked up at each call, so the tests keep no reference of their own across a
// restart.
DataController& Data() { return *DataController::Instance(); }
APIController& Api() { return *APIController::Instance(); }

// One game on a device folder, talking to a practice server through a line that can spoil or hold
// chosen requests. The tests prepare a fault on the line, let the game run into it and look at the
// alerts and data that follow.
struct Session {
    Session() { TellWhereTheChannelsAre(); }

    // The channels get the server's own address, so faults on the line do not touch them. The
    // settings sit in the game object, which is why RestartGame has to give them again.
    void TellWhereTheChannelsAre() {
        player.GetGame().services.remoteConfig.offered = {
            {"pusher_url", server.Url()}, {"show_eula", "false"}, {"show_gps_prompt", "false"}};
    }
    void RestartGame() {
        player.RestartGame();
        TellWhereTheChannelsAre();
    }
    // The line and the channels keep the address they were given at the beginning, so the server
    // has to come back under the same one.
    void RestartServer(double skippedSeconds = 0) {
        server.Start(skippedSeconds);
        server.Url();
    }

    // The player's own clock would stand still for a request that the line holds.
    void StepUntil(const std::function<bool()>& condition) {
        // The limit is real time, not the game's. Each round advances the game by one frame and
        // then sleeps briefly, so that the server and the line get their turn.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!condition()) {
            REQUIRE(std::chrono::steady_clock::now() < end);
            player.GetGame().Step(ScriptedPlayer::kFrame);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
    }

    void Arrive() {
        // The manager may not exist yet during the start, so it is checked first; the user's id is
        // read only once loading is done.
        player.WaitUntil("the map, and the player's own channel", [] {
            return ConnectionManager::Instance() && ConnectionManager::Instance()->IsLoaded() &&
                   PusherManager::Instance()->IsSubscribed(
                       PusherHelper::PrivateUserChannelName(Data().CurrentUser()->userId));
        });
        // A start that reached the map but left an alert or the loading panel behind fails here.
        CHECK(Alerts().empty());
        CHECK_FALSE(LoadingPanelController::Instance()->GetObject().IsActive());
    }

    std::vector<std::string> Alerts() { return AlertsShown(player.GetGame()); }

    // One alert comes, stays the only one, and says `text`.
    void ExpectAlert(const std::string& text, double secondsToStay = 1) {
        player.WaitUntil("an alert", [&] { return !Alerts().empty(); });
        // The wait gives a second alert from the same failure time to appear, which the count then
        // catches.
        player.Wait(secondsToStay);
        REQUIRE(Alerts().size() == 1);
        CHECK_MESSAGE(Contains(Alerts()[0], text), Alerts()[0]);
        seen += Alerts()[0];
        // Collected at each alert because key, password and token can change between starts; the
        // set keeps the earlier values, so they are searched for as well.
        secrets.insert({DeviceKeyHelper::GetDeviceKey(), DataController::DevicePassword(), Data().JWT});
    }
    void Dismiss() { player.Tap("\"Ok\""); }

    // Every file but the settings and their twin, which only the player can read, and the server's own store.
    void CheckSecretsStayedSecret() {
        for (const auto& file : fs::recursive_directory_iterator(folder.path)) {
            // The stem of "settings.copy" is "settings" too, so both files are kept out of the
            // search and must instead be closed to group and others.
            if (file.path().stem() == "settings")
                CHECK((file.status().permissions() & (fs::perms::group_all | fs::perms::others_all)) ==
                      fs::perms::none);
            else if (file.is_regular_file()) seen += ReadFile(file.path()).value_or("");
        }
        // Guards against a search that passes because it looked at nothing: the gathered text must
        // at least contain the login event.
        REQUIRE(Contains(seen, "event login"));
        // An empty secret, such as a token not yet received, is skipped, since every text contains
        // the empty string.
        for (const std::string& secret : secrets)
            if (!secret.empty()) CHECK_MESSAGE(!Contains(seen, secret), secret);
    }

    // The order of these members matters: the server needs the folder, the line needs the server's
    // address, and the player needs the line's. They are torn down the other way round.
    server::TestFolder folder;
    LocalServer server{folder.path, 1};
    FaultyLine line{server.Url()};
    ScriptedPlayer player{{.data = folder.path / "device", .server = line.Url(), .isFast = true}};
    // CheckSecretsStayedSecret adds the text of the files to this.
    std::string seen;  // in alerts
    std::set<std::string> secrets;
};

// An odd size is rounded down. Cutting a JSON object this way leaves it without its closing brace,
// so it cannot be parsed.
std::string FirstHalf(const std::string& text) { return text.substr(0, text.size() / 2); }

FaultyLine::Fault Saying(int status, const std::string& body) {
    // The request is not passed on, since `ask` goes unused, so the server knows nothing of it.
    // Status and body are captured by copy, because the fault runs after the caller's arguments
    // are gone.
    return [=](const auto&) { return FaultyLine::Http(status, body); };
}

// A fault for one request, and a part of the alert that the game must show for it.
struct Accident {
    const char* name;
    FaultyLine::Fault fault;
    const char* alert;
};

// The alert depends on how far the answer got: a broken line is a network error, a 200 whose body
// cannot be read a critical one, a refusal shows the server's own words, and the other statuses
// appear by number. A test below picks the second entry by its index, so keep the order.
const Accident kAccidents[] = {
    {"the answer breaks off",
     [](const auto& ask) {
         // `ask` lets the server do its work, so only the answer suffers. The headers stay whole
         // and half of the body is cut, rounded up: of 7 bytes (7 + 1) / 2 = 4 go and 3 arrive,
         // and a body of 1 byte loses it.
         const std::string whole = ask();
         return whole.substr(0, whole.size() - (FaultyLine::BodyOf(whole).size() + 1) / 2);
     },
     "A network error occurred"},
    {"half an answer passes for a whole one",
     [](const auto& ask) { return FaultyLine::Http(200, FirstHalf(FaultyLine::BodyOf(ask()))); },
     "Critical Error (200)"},
    {"a page of a hotel's network", Saying(200, "<html>Welcome!</html>"), "Critical Error (200)"},
    {"a refusal", Saying(200, R"({"status":{"code":99999,"info":"Not today."}})"), "Not today."},
    {"a refusal that asks for a reload", Saying(200, R"({"status":{"code":1000,"info":"Again.","reload":true}})"),
     "Again."},
    {"the session is lost", Saying(401, ""), "Oops (401)"},
    {"the server is overloaded", Saying(503, ""), "Oops (503)"},
};

// All that the player owns, as the game knows it.
std::string Possessions() {
    // The set sorts the lines, so two texts are equal whatever order the game lists things in.
    // Empty stacks are left out. Cash is not included; the tests compare it separately.
    std::set<std::string> all{Data().CurrentUser()->userId.str()};
    for (const auto& [id, stack] : Data().CurrentUser()->userItems)
        if (stack->count() != 0) all.insert(Fill("{0} {1}", stack->itemDesignId, stack->count()));
    for (const auto& room : Data().CurrentUserDivisions())
        all.insert(Fill("{0} {1} {2}", room->divisionId, room->buildingDesignId, room->tenantDesignId));
    std::string text;
    for (const std::string& thing : all) text += thing + '\n';
    return text;
}

// Of the cheapest free rooms around, the one with that rank.
void BuyRoom(std::size_t rank, engine::Object& asker, std::optional<bool>& outcome) {
    // Compared member by member from the top: price decides, and place, floor and room settle
    // ties, so a rank always means the same room for the same data.
    struct Offer {
        int64_t price;
        std::string placeId;
        int32_t floor, room;
        auto operator<=>(const Offer&) const = default;
    };
    std::set<Offer> offers;
    for (const auto& place : Data().AllPlaces()) {
        // Each place offers one room, the cheapest on its cheapest floor, so the rank counts
        // places. A place with nothing unsold there is passed over.
        const int32_t floor = place->CheapestAvailableFloor(Data());
        if (place->DoesFloorHaveUnsoldRooms(floor) == 0) continue;
        const int32_t room = place->GetCheapestRoomNumberAvailableInFloor(floor);
        // Filled in by PriceForUser, which requires them; only the returned price is used.
        int64_t distanceDuty, stampDuty;
        offers.insert({place->PriceForUser(Data(), floor, room, distanceDuty, stampDuty), place->googlePlaceId.str(),
                       floor, room});
    }
    REQUIRE(offers.size() > rank);
    const Offer offer = *std::next(offers.begin(), static_cast<long>(rank));
    // A result left from an earlier purchase would end the caller's next wait at once. The
    // callback writes through the reference, so the caller's variable must live until the answer
    // comes.
    outcome.reset();
    Api().PurchasePlace(offer.placeId, offer.floor, offer.room,
                        {asker, [&outcome](const auto&, const std::string&, bool success, int) { outcome = success; }});
}

}  // namespace

TEST_CASE("a failure at any step of the start ends in one alert, and the way on leads to the map") {
    Session session;
    const std::string_view steps[] = {api::deviceLogin.path, api::loadDesigns.path, api::preJwtLogin.path,
                                      api::approveEula.path, api::jwtLogin.path,    api::queryRegionDataRequest.path};
    // The practice server remembers the first one.
    const auto askForAgreement = [&](std::string_view step) {
        // The agreement is asked for only when the answer before it lacks the approval, so that
        // answer is replaced by an empty one. Otherwise the fault on approveEula would never be
        // met.
        if (step == api::approveEula.path) session.line.SpoilNext(api::preJwtLogin.path, Saying(200, "{}"));
    };

    // Each accident is prepared while the alert of the one before is still there.
    bool isFirst = true;
    // Six steps with seven accidents each make 42 alerts in one session.
    for (const std::string_view step : steps)
        for (const Accident& accident : kAccidents) {
            INFO(step, ": ", std::string(accident.name));
            // The faults must be in place before Dismiss, which sends the game on to its next
            // attempt. The first round has no alert to dismiss, as the game is only starting.
            session.line.SpoilNext(step, accident.fault);
            askForAgreement(step);
            if (!std::exchange(isFirst, false)) session.Dismiss();
            // Without this wait, ExpectAlert could take the old alert for the new one.
            session.player.WaitUntil("the alert to go", [&] { return session.Alerts().empty(); });
            session.ExpectAlert(accident.alert);
        }
    session.Dismiss();
    session.Arrive();
    // The alerts do quote the login request, with the key masked. So the search for secrets below
    // has something to find if the masking fails.
    CHECK(Contains(session.seen, R"("deviceKey":"***")"));
    session.CheckSecretsStayedSecret();
}

TEST_CASE("a reload in the middle of any step begins anew, without an alert") {
    Session session;
    for (const std::string_view step : {api::deviceLogin.path, api::loadDesigns.path, api::preJwtLogin.path,
                                        api::jwtLogin.path, api::queryRegionDataRequest.path}) {
        INFO(step);
        // With true, the request reaches the server and its answer is what waits.
        session.line.HoldNext(step, true);
        // After the first round the game is already on the map and must connect anew to pass
        // through the steps again.
        if (const auto connection = ConnectionManager::Instance()) connection->Restart();
        session.StepUntil([&] { return session.line.IsHolding(); });
        GameSceneController::CurrentSceneController().ReloadGame();
        // One frame lets the reload begin before the held answer is released. That answer then
        // reaches a game that has moved on, and Arrive shows that it caused no alert and did not
        // stop the loading.
        session.player.GetGame().Step(ScriptedPlayer::kFrame);
        session.line.Release();
        session.Arrive();
    }
}

TEST_CASE("without a server, with an old game, or with answers that lack their core, the player is told") {
    Session session;
    // The server goes before the game has taken its first step, so the very first request fails.
    // The alert then has to stay the only one for 30 seconds of the game's time.
    session.server.Kill();
    session.ExpectAlert("A network error occurred", 30);
    session.RestartServer();

    const std::tuple<std::string_view, std::string, std::string> answers[] = {
        {api::loadDesigns.path, "{}", "Oops"},
        {api::preJwtLogin.path, R"({"isGameVersionTooOld":true})", "New Update Available"},
        {api::jwtLogin.path, "{}", "The server has not sent your account."},
    };
    // The answers follow the order of the start, and each is put on the line while the alert of
    // the one before is still open.
    for (const auto& [step, answer, alert] : answers) {
        session.line.SpoilNext(step, Saying(200, answer));
        session.Dismiss();
        session.ExpectAlert(alert);
    }
    session.Dismiss();
    session.Arrive();
}

TEST_CASE(
    "a new player plays, restarts the game, loses the server in the middle of an action, and finds all as it was") {
    Session session;
    ScriptedPlayer& player = session.player;
    session.Arrive();
    CHECK(Data().CurrentUser()->userName.empty());
    CHECK(ConnectionManager::Instance()->allCellIds.size() == 9);
    CHECK(Data().CurrentUser()->Cash() == Data().Config().userDefault->initialUserCash);

    std::optional<bool> outcome;
    BuyRoom(0, player.GetGame().world.Root(), outcome);
    player.WaitUntil("the purchase", [&] { return outcome.has_value(); });
    REQUIRE(*outcome);
    player.Wait(3);
    // Taken from the running game. After the restart the same text has to come out of what the
    // server has stored.
    const std::string withOneRoom = Possessions();

    session.RestartGame();
    session.Arrive();
    CHECK(Possessions() == withOneRoom);

    // The two ways to lose an answer: at first the purchase never reaches the server, then the
    // server has carried it out but the game does not learn of it. The failed one comes first
    // because its check still expects one room.
    for (const bool hasReachedServer : {false, true}) {
        CAPTURE(hasReachedServer);
        const int64_t cash = Data().CurrentUser()->Cash();
        session.line.HoldNext(api::buyPlaceById.path, hasReachedServer);
        BuyRoom(1, player.GetGame().world.Root(), outcome);
        session.StepUntil([&] { return session.line.IsHolding(); });
        // The server dies while the request is held, so after the release the game gets no answer
        // in either case.
        session.server.Kill();
        session.line.Release();
        session.ExpectAlert("A network error occurred", 35);  // three more heartbeats fail meanwhile
        // An empty optional is not equal to false, so this also proves that the callback has run.
        // The cash in the game stays as it was, even if the server has already sold the room.
        CHECK(outcome == false);
        CHECK(Data().CurrentUser()->Cash() == cash);

        session.RestartServer();
        session.Dismiss();
        session.Arrive();
        if (!hasReachedServer) CHECK(Possessions() == withOneRoom);
        // Only after loading anew does the game see the truth: still one room and no less cash if
        // the request was lost, two rooms and less cash if it had arrived.
        CHECK(Data().CurrentUserDivisions().size() == (hasReachedServer ? 2 : 1));
        CHECK((Data().CurrentUser()->Cash() < cash) == hasReachedServer);
    }
    session.CheckSecretsStayedSecret();
}

TEST_CASE("the channels mend themselves after the server was away, and what was missed is asked for") {
    Session session;
    session.Arrive();
    int regionAnswers = 0;
    // Connected after the arrival, so the region data of the start does not count.
    ConnectionManager::Instance()->RegionDataLoaded.Connect([&] { ++regionAnswers; });
    // A request still running when the server dies could bring a network alert, and the test
    // expects none.
    session.player.WaitUntil("a quiet line", [] { return Api().RunningAPIs() == 0; });
    session.server.Kill();
    session.RestartServer();
    const auto pusher = PusherManager::Instance();
    // An answer with region data shows that the game asked again for what it missed. all_of is
    // also true for an empty list, so the number of channels is checked afterwards.
    session.player.WaitUntil("all channels", [&] {
        return regionAnswers > 0 &&
               std::ranges::all_of(pusher->Channels(), [&](auto& name) { return pusher->IsSubscribed(name); });
    });
    CHECK(pusher->Channels().size() == 12);  // nine regions, everybody's, the player's own, the chat
    CHECK(session.Alerts().empty());
}

TEST_CASE("a player registers, links a social account, logs out, and comes back by e-mail") {
    Session session;
    ScriptedPlayer& player = session.player;
    session.Arrive();
    const Text userId = Data().CurrentUser()->userId;
    const auto openSettings = [&] {
        player.Do("skip the tutorial\nwait for the map");
        GameSceneController::CurrentUIController().OpenMenuPanel("SettingsMenuPanel");
    };
    // Both the password and its MD5 must stay hidden, as the request carries the latter. Set
    // before typing, so that nothing written later escapes the search.
    session.secrets = {"open sesame", CryptographyHelper::CreateMD5("open sesame")};

    openSettings();
    player.Do(R"(tap "Login/Register"
                 tap registerByEmail
                 tap registerEmailInput
                 type "mira@example.com"
                 tap registerPasswordInput
                 type "open sesame"
                 tap registerPasswordVerifyInput
                 type "open sesame")");
    // The half answer: the server has handled the registration, but the game cannot read the
    // reply. Its alert quotes the request with the password masked, and confirming once more must
    // still succeed.
    session.line.SpoilNext(api::createQuorIdAndBindEmail.path, kAccidents[1].fault);
    player.Tap("confirmButton");
    session.ExpectAlert(R"("md5Password":"***")");
    session.Dismiss();
    player.Do(R"(tap confirmButton
                 wait for "Registration Successful"
                 tap "Ok"
                 tap "Manage Account"
                 wait for emailText contains "mira@example.com"
                 tap facebookLoginButton
                 wait for "Login Successful!"
                 tap "Ok"
                 wait for "Facebook Linked"
                 tap logOutButton
                 tap ZVAlertPanel/"Logout"
                 wait for scene LoadingScene)");
    session.Arrive();
    // Logging out leads back to the map with a different user, so the later login really has to
    // bring the first one back.
    CHECK(Data().CurrentUser()->userId != userId);

    openSettings();
    player.Do(R"(tap "Login/Register"
                 tap loginExistingText
                 tap loginEmailInput
                 type "mira@example.com"
                 tap loginPasswordInput
                 type "open sesam"
                 tap confirmButton)");
    session.ExpectAlert("the password is wrong");
    session.Dismiss();
    // The field still holds "open sesam", so typing the missing letter completes the password.
    player.Do("tap loginPasswordInput\ntype \"e\"\ntap confirmButton\nwait for scene LoadingScene");
    session.Arrive();
    CHECK(Data().CurrentUser()->userId == userId);
    CHECK(AuthController::IsLoggedIntoFacebook());
    session.CheckSecretsStayedSecret();
}

TEST_CASE("a player's game outlasts a visit to another server and the loss of the settings") {
    const server::TestFolder home, elsewhere;
    // One run of the game from start to end. The player is destroyed on return, so the next run
    // knows only what the files in home hold. It yields the user's id and the device key.
    const auto play = [&](const std::string& server, const std::function<void(ScriptedPlayer&)>& action) {
        const std::map<std::string, std::string> asksNothing{{"show_eula", "false"}, {"show_gps_prompt", "false"}};
        ScriptedPlayer player({.data = home.path, .server = server, .switches = asksNothing, .isFast = true});
        // The action comes before the wait for the map because it may have to answer an alert of
        // the start, or may itself end in a reload.
        action(player);
        player.Do("wait for scene MainScene");
        return std::pair(Data().CurrentUser()->userId.str(), DeviceKeyHelper::GetDeviceKey());
    };
    const auto openLogin = [](ScriptedPlayer& player) {
        player.Do("skip the tutorial\nwait for the map");
        GameSceneController::CurrentUIController().OpenMenuPanel("SettingsMenuPanel");
        player.Tap("\"Login/Register\"");
    };
    const auto own = play("", [&](ScriptedPlayer& player) {
        openLogin(player);
        player.Do("tap registerSocial\nwait for \"Login Successful!\"");
    });
    CHECK_FALSE(fs::exists(home.path / "practice.db-wal"));  // a copy of the one file is the whole game

    LocalServer other(elsewhere.path, 1);
    // The same device folder gets another key for the other server, and the run after it finds the
    // old user and key unchanged.
    CHECK(play(other.Url(), [](auto&) {}).second != own.second);
    CHECK(play("", [](auto&) {}) == own);

    // Both copies go, so neither can supply the old key. The game then starts with a new account
    // until the social login brings the old one back.
    for (const char* file : {"settings", "settings.copy"}) fs::remove(home.path / file);
    const auto afterLoss = play("", [&](ScriptedPlayer& player) {
        player.Do("wait for \"Account Not Recognised\"\ntap \"New Account\"");
        openLogin(player);
        CHECK(Data().CurrentUser()->userId.str() != own.first);
        player.Do("tap loginExistingText\ntap loginSocial\nwait for scene LoadingScene");
    });
    // Only the id is compared, since the device key was lost with the settings.
    CHECK(afterLoss.first == own.first);
}

TEST_CASE("a drop with a date that is none does not hold up the loading") {
    Session session;
    session.player.Allow("not a date");
    // The region answer is replaced by one whose drop expires "soon". Arrive needs the loading to
    // finish and no alert to be shown, so the unreadable date must not stop either.
    session.line.SpoilNext(api::queryRegionDataRequest.path,
                           Saying(200, R"({"droppingItems":[{"droppingId":"a","expiredDate":"soon",
                                           "location":{"lat":51.1759,"lng":71.4386}}]})"));
    session.Arrive();
}
