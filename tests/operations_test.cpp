// The client's operations against the practice server. No channel is open: the answers alone have to keep both alike.
#include <random>

#include "api/account/quorbit_account_service.h"
#include "api/property/place_service.h"
#include "api/property/property_auction_service.h"
#include "base/game_time.h"
#include "client/app/local_server.h"
#include "client/frame/feature_manager.h"
#include "client/net/api_controller.h"
#include "client/testing/session_stage.h"
#include "design/config/default_config.h"
#include "design/costs/cost_reward.h"
#include "design/designs.h"
#include "design/formulas/formulas.h"
#include "design/tables/sales.h"
#include "design/tables/tenant_design.h"
#include "engine/ui/canvas/sprite.h"
#include "model/division/division.h"
#include "model/division/tenants.h"
#include "model/lists.h"
#include "model/map/delivery_truck.h"
#include "model/map/droppings.h"
#include "model/map/place.h"
#include "model/user/daily_rewards.h"
#include "model/user/user_audits.h"
#include "model/user/user_items.h"
#include "model/user/user_look.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"
#include "server/records.h"
#include "server/store.h"
#include "tests/test_server.h"

using namespace client;
using namespace game;
using namespace std::chrono_literals;

namespace {

const APIController::MapPlace kTower{"tower", PlaceUsageType::Unspecified, 1, 15.9, 20.2, 20.7, 50, 10};

// A client that has logged in beside the tower.
struct Online : ClientStage {
    // The sample data is already in place when this body runs, so the user's part is cleared and
    // filled from the server. The location is set before logging in, as FreshLogin sends it along.
    explicit Online(const std::string& url) {
        api.transport = nullptr;
        FeatureManager::ApiUrl = url;
        data.ClearUserData();
        ConnectionManager::Instance()->LatLngChanged(kTower.lat, kTower.lng);
        api.QuorDeviceLogin(Done());
        REQUIRE(Worked());
        data.PopulateUserData(*FreshLogin());
    }

    // A handler of any kind, for Worked to wait for.
    struct AnyHandler {
        // The handlers capture the Online and not this object, which is a temporary and is gone
        // before the answer comes. Which conversion is used follows from the parameter type of the
        // operation called.
        Online& test;
        operator PlainHandler() const {
            return {test.scene, [&t = test](auto, bool success, int) { t.outcome = success; }};
        }
        operator FlagHandler() const {
            return {test.scene, [&t = test](bool success) { t.outcome = success; }};
        }
        template <class T> operator HandlerRef<DownloadObjectCompletionHandler<T>>() const {
            return {test.scene, [&t = test](auto, auto, bool success, int) { t.outcome = success; }};
        }
    };
    // Forgets the last outcome, so that Worked cannot take an earlier answer for the new one.
    AnyHandler Done() {
        outcome.reset();
        return AnyHandler{*this};
    }
    // Runs the main queue until neither an operation nor a raw request is under way. Callbacks run
    // in here, on the test's thread.
    void Wait() {
        REQUIRE(server::RunUntil(world.mainQueue, [&] { return api.RunningAPIs() + requests.UnderWay() == 0; }, 60));
    }
    // Throws if no handler was called, so an operation that stays silent fails the test too.
    bool Worked() {
        Wait();
        return outcome.value();
    }

    // Asks for a new login and hands it back without putting it into data. The constructor and
    // Skip fill the client with it, and Agree uses it as the measure for what the client holds.
    Ref<JwtLoginResponse> FreshLogin() {
        JwtLoginRequest request;
        request.currentLocation = Clone(*data.PlayerLocation());
        request.clientTimeEpoch = DateTimeHelper::ToEpoch(DateTimeHelper::UtcNow(0));
        Ref<JwtLoginResponse> login;
        api.PrivateApiRoutine(api::jwtLogin, request, [&](const auto& answer, ApiState) { login = Clone(answer); });
        Wait();
        REQUIRE(login->IsSuccess());
        return login;
    }

    ZVUser& Me() { return *data.CurrentUser(); }

    DataController& data = UseSampleData();
    APIController& api = *APIController::Instance();
    TestScene& scene = TestScene::In(screen);
    std::optional<bool> outcome;
};

// What a player can see of the own possessions, a line each.
std::string Possessions(const ZVUser& user, const std::vector<Ref<ZVDivision>>& rooms, const ZVUserTenant& tenants,
                        const ZVUserResearch& research, size_t trucks) {
    // A set sorts the lines, so the order in which items, tenants and rooms are kept makes no
    // difference. Equal lines become one.
    std::set<std::string> lines{
        user.userName.str(), ToJson(*user.userAbility), ToJson(*user.userDrone), ToJson(research),
        Fill("{0} trucks, {1} rooms, score {2}, hints {3}, seed {4}", trucks, user.ownedDivisionCount,
             user.userDivisionScore, user.hintFlag, user.dailyResetData->tenantSeed)};
    // Names the design and not the stack's id, so the two sides may number their stacks
    // differently.
    for (const auto& [id, stack] : user.userItems) lines.insert(Fill("{0} {1}", stack->count(), stack->itemDesignId));
    // Just tenants with a leaving date are compared; the others leave no line.
    for (const auto& [id, tenant] : tenants.tenants)
        if (!tenant->leavingDate.empty()) lines.insert(ToJson(*tenant));
    for (const auto& room : rooms)
        lines.insert(Fill("{0}: {1} {2}, boost {3}, {4} stacks, {5} improvements, {6} paid to {7}, gift {8}",
                          room->divisionId, room->buildingDesignId, room->divisionSubLevel, room->boostedModifier,
                          room->buildingItems.size(), room->improvementDesignIds.size(), room->tenantDesignId,
                          Text(room->lastCollectionDate), room->giftRewardString));
    std::string all;
    for (const std::string& line : lines) all += line + '\n';
    return all;
}

struct Practice {
    server::TestFolder folder;
    server::TestServer server{folder};

    // To the start of a day, so that no test runs into the next day's applicants or the next hour's drops.
    Practice() {
        const auto now = std::chrono::floor<std::chrono::seconds>(std::chrono::system_clock::now());
        // At 22:30:00 this skips 1 hour 31 minutes, to one minute past midnight UTC. If it is
        // midnight already, it skips the one minute.
        server->Skip(std::chrono::ceil<std::chrono::days>(now) + 1min - now);
    }
};

// Practice has to stay the first base: bases are built in this order, and Online logs in to the
// server while it is being built.
struct Playing : Practice, Online {
    Playing() : Online(Practice::server.Url()) {}

    // After an operation that has to work, the client holds what a new login would bring.
    void Agree(const std::string& step) {
        INFO(step);
        Wait();
        // Any alert fails the test, so one that is expected has to be hidden before this is
        // called.
        for (const std::string& alert : AlertsShown(*this)) FAIL(alert);
        // Steps without a handler leave the outcome empty, and that counts as success.
        REQUIRE(outcome.value_or(true));
        const auto login = FreshLogin();
        CHECK(Possessions(Me(), data.CurrentUserDivisions(), *data.UserTenant(), *data.UserResearch(),
                          data.AllTrucks().size()) == Possessions(*login->user, login->divisions.Get(),
                                                                  *login->userTenant, *login->userResearch,
                                                                  login->trucks.size()));
    }
    void Skip(std::chrono::seconds time) {
        Practice::server->Skip(time);
        // The server's time has moved without the client's doing, so the client starts again from
        // what the server holds now.
        data.PopulateUserData(*FreshLogin());
    }
    // Behind the server's back.
    void Get(const std::string& itemDesignId, int64_t count) {
        server::Store store(folder.path / "data.db");
        const auto saved = store.Find<server::SavedPlayer>(Me().userId);
        const auto stack = std::make_shared<ZVUserItem>();
        stack->userItemId = Me().userId.str() + '-' + itemDesignId;
        stack->itemDesignId = itemDesignId;
        stack->storedCount = count;
        saved->user->NewUserItemDataReceieve(List<ZVUserItem>{stack});
        store.Put(*saved);
        // A copy, so that the client does not share the object with the player saved above.
        Me().NewUserItemDataReceieve(List<ZVUserItem>{Clone(*stack)});
    }
    // Explores the tower first, since the price is asked of the place in the client's data. The
    // sum is worked out before buying and then has to match the cash afterwards, which checks the
    // client's price against the server's.
    Ref<ZVDivision> Buy(int floor) {
        api.ExplorePlace(kTower, Done());
        Agree("explore");
        int64_t duty = 0;
        const int64_t cashAfter = Me().Cash() - data.FindPlace("tower")->PriceForUser(data, floor, 1, duty, duty);
        api.PurchasePlace("tower", floor, 1, Done());
        Agree("buy");
        CHECK(Me().Cash() == cashAfter);
        return data.FindPlace("tower")->DivisionForFloor(data, floor, 1);
    }
    void LetToFirstApplicant(const Ref<ZVDivision>& room) {
        // The client works out the applicants itself from the day's seed, without asking the
        // server for a list. The assignment can then show whether the server accepts the same
        // tenant.
        const auto applicants = room->GenerateNewNpcApplicants(data, Me().dailyResetData->tenantSeed,
                                                               data.UserTenant()->InUseTenantDesignIds(data),
                                                               ZVTenantDesign::NpcTenantDesigns(data));
        api.AssignTenantToDivision(room, applicants.at(0)->tenantDesignId.str(), "", Done());
        Agree("let");
    }
    // One piece out of a stack, in the form that moving furniture needs.
    List<MovingItemWithCount> One(const ZVUserItem& stack) {
        const auto moving = std::make_shared<MovingItemWithCount>();
        moving->userItemId = stack.userItemId;
        moving->count = 1;
        return {moving};
    }
};

}  // namespace

TEST_CASE_FIXTURE(Playing, "buying, letting, collecting and selling: the client foresees every sum") {
    // The first room is kept to the end, and the second is emptied and sold.
    const auto room = Buy(2), other = Buy(3);
    // The 15.9 of kTower is cut to 15 and not rounded to 16.
    CHECK(room->placeSize->width == 15);
    CHECK(room->HasBoost());
    api.RefreshTenants(Done());
    Agree("new applicants");
    LetToFirstApplicant(room);
    LetToFirstApplicant(other);

    Skip(2h);
    // Worked out before collecting, when the rent is still due, so that the sum is a prediction
    // and not a reading of the result.
    const int64_t withRent = Me().Cash() + ZVDivisionExtensions::TotalRent(data, {room})->Cash();
    CHECK(withRent > Me().Cash());
    api.CollectRental(room, Done());
    Agree("rent of a room");
    CHECK(Me().Cash() == withRent);
    api.CollectRental("tower", Done());
    Agree("rent of a building");
    // Empties the second room, so the rent of all rooms below comes from the first one, and the
    // second is without a tenant when it is sold.
    api.EvictTenant(other->divisionId.str(), Done());
    Agree("evict");

    Skip(72h);  // beyond the lease and its extension
    // This answer brings a reward and no flag, so the handler makes its own outcome: there must be
    // a reward, with cash in it.
    api.CollectDailyRentalSummaryReward({scene, [&](auto reward) { outcome = reward && reward->Cash() > 0; }});
    Agree("all rent");
    // The date has to be the present one; the minute leaves room for the time the test takes.
    CHECK(data.UtcNow() - Me().lastInterestCollectDate.Time() < 1min);
    CHECK_FALSE(room->HasTenant());
    api.FetchDataAfterCollectRewardsFromLogin();
    api.CollectDivisionGift(room, Done());
    Agree("gift");

    // Priced before the sale, while the room still belongs to the player.
    const int64_t afterSale = Me().Cash() + Formulas::SellToSystemPrice(data, *other);
    api.SellToDuzurover(*other, false, Done());
    Agree("sell");
    CHECK(Me().Cash() == afterSale);
    // The boost seen after buying depended on owning both rooms, and goes with the second.
    CHECK_FALSE(room->HasBoost());
    api.QueryPlace(kTower, Done());
    Agree("look again");
    CHECK(data.FindPlace("tower")->IsRoomDuzurover(3, 1));
    // The same object as before the sale, not merely one with the same id.
    CHECK(data.FindDivision(other->divisionId) == other);
}

TEST_CASE_FIXTURE(Playing, "furnishing, building and research") {
    const auto room = Buy(2);
    Get("armchair", 2);
    Get("gem", 100);
    Get("xp", 30);
    api.UpdateDivisionItems(One(*Me().GetUserItemByItemDesignId("armchair")), {}, room, Done());
    Agree("furnish");
    // The 3000 are held back on the client at once and let go when the operation succeeds, as the
    // real payment has then arrived. Were both to count, the cash would be too low in the
    // comparison.
    api.DivisionUpgradeSubLevel(
        room, 5, Me().ReserveClientResource(CurrencyType::Cash, "steps", 3000, ReleaseMode::OnAPISuccess, true),
        Done());
    Agree("steps");
    api.PlaceTransferBuildingDesign(room, "onebedflat", false, Done());
    Agree("rebuild");
    api.MakeImprovement(*room, "brassplate", true, Done());
    Agree("improve");
    api.UpdateDivisionItems(One(*Me().GetUserItemByItemDesignId("armchair")), {}, room, Done());
    Agree("more furniture than the design needs");

    // A tenth of a degree of latitude is about 11 km. The heartbeat tells the server of the move,
    // so that both sides know the player is away from the tower and the furniture travels by
    // truck.
    ConnectionManager::Instance()->LatLngChanged(50.1, 10);
    api.SendHeartBeat();
    Wait();
    api.UpdateDivisionItems({}, One(*room->buildingItems.Get().at(0)), room, Done());
    Agree("clear out from afar");
    api.RushDelivery(data.AllTrucks().All().at(0), Done());
    Agree("rush the truck");
    // Not waited for, so the research below starts while this is still under way; Agree waits for
    // both.
    api.UpdateDivisionItems(One(*Me().GetUserItemByItemDesignId("armchair")), {}, room, Done());
    api.DoResearch("dronebattery1", Done(), false);
    Agree("research");
    Skip(1h);
    // Called by hand, because nothing in this test runs the game's own loop that would notice what
    // has ended.
    data.ProcessActionableUserData();
    Agree("truck and research end by themselves");
    CHECK(room->buildingItems.size() == 1);
    CHECK(Me().userAbility->droneBatteryCapacity == 7);
    api.DoResearch("dronebattery2", Done(), true);
    Agree("research for gems");
    api.RushResearch("dronebattery2", Done());
    Agree("rush the research");
}

TEST_CASE_FIXTURE(Playing, "name, portrait, hints, achievements and drops") {
    Buy(2);
    // Asked for once before the change, so that the check after it would show a look kept from
    // earlier.
    Me().GetUserLookConfig();
    api.OneStepSetAccount(GenderType::Female, "Annabel", "Esil", std::make_shared<UserLookConfig>(), Done());
    Agree("name");
    CHECK(Me().GetUserLookConfig()->hairDesignId == "hair_bob");
    api.HintRecord(UserHintType::TenantLeft, Done());
    Agree("hint");
    api.ListAchievements(Done());
    Agree("achievements");
    // The client's own object, which collecting the reward has to change: the check below looks at
    // the same one.
    const auto firstKeys = *data.UserAchievement()->achievements.Find("firstkeys1");
    api.CollectAchievement(firstKeys, Done());
    Agree("achievement's reward");
    CHECK_FALSE(firstKeys->IsCollectable(data));

    // Without a channel nobody announces the drops, so the tower's region is asked for them.
    QueryRegionDataRequest region;
    region.regionCellIds = {data.FindPlace("tower")->regionCellId};
    api.PrivateApiRoutine(api::queryRegionDataRequest, region,
                          [&](auto& answer, auto) { data.NewDataReceived(answer.droppingItems); });
    Wait();
    // One unit used in this flight is what leaves 4 in the check below.
    Me().userDrone->batteryUsedInCurrentFlight = 1;
    api.SendPickupItem(data.AllDroppingItems().All().at(0), true, Done());
    Agree("pick up");
    CHECK(Me().userDrone->lastUsageRemainingBattery == 4);
    CHECK(data.PickupHistory().size() == 1);

    std::string served;
    const auto fetchPortrait = [&] {
        api.SendRaw({.url = FeatureManager::ApiUrl + "/assets/AvatarFolder/" + Me().userId.str()},
                    [&](const auto& answer) { served = answer.body; });
    };
    fetchPortrait();
    Wait();
    CHECK(engine::DecodePicture(served));  // as everybody begins
    // A single pixel is enough for a valid picture.
    const std::string png = engine::EncodePng({1, 1, {9, 9, 9, 255}});
    api.UploadAvatar(png);
    api.AbortAll();  // a restart does not hold it up
    Agree("portrait");
    fetchPortrait();
    // Blank, so it packs into a small file, but it unpacks to 4096 x 4096 x 4 bytes, which is 64
    // MiB.
    const engine::Bitmap huge{4096, 4096, std::vector<std::uint8_t>(4096 * 4096 * 4)};
    // Four ways to be wrong: plain text, a PNG's eight opening bytes followed by junk, a PNG that
    // breaks off early, and one with too many pixels.
    for (const std::string& bad :
         {std::string("no picture"), png.substr(0, 8) + "junk", png.substr(0, 45), EncodePng(huge)})
        api.UploadAvatar(bad);
    Wait();
    CHECK(served == png);
    const auto alerts = AlertsShown(*this);
    // One alert for each of the four bad pictures.
    CHECK(std::ranges::count_if(alerts, [](const auto& text) { return Contains(text, "Upload Portrait Error"); }) == 4);
}

TEST_CASE_FIXTURE(Playing, "a present from the online store and today's page of the calendar reach the client whole") {
    api.NonIAPPurchase(*data.Config().FindSaleBundleByBundleID("welcomegift"), Done());
    Wait();
    CHECK(Contains(AlertsShown(*this).back(), "Rewards!"));
    // The alert was expected, but Agree would fail on it.
    AlertController::Instance().HideAllAlerts();
    Agree("present");
    // The present can be had once, so it must be gone from the offers now.
    CHECK(std::ranges::none_of(data.Config().GetAvailablePromotion(data),
                               [](const auto& offer) { return offer->bundleId == "welcomegift"; }));

    // Taken from the game's time, which the fixture has moved into the next day; the system's date
    // would give the wrong page. On the 14th, page 14 is collected.
    const auto today = std::chrono::floor<std::chrono::days>(data.UtcNow());
    api.CollectDailyReward(int32_t(unsigned(std::chrono::year_month_day(today).day())), Done());
    Agree("today");
    CHECK(HasCollected(Me().collectedDailyReward.get(), today));
}

TEST_CASE_FIXTURE(Playing, "a refusal shows one alert and gives back what was held back") {
    const auto room = Buy(2);
    // Leaves the player with exactly the sum that the next lines hold back.
    Get("cash", 100);
    api.DivisionUpgradeSubLevel(
        room, 1, Me().ReserveClientResource(CurrencyType::Cash, "step", 100, ReleaseMode::OnAPISuccess, true), Done());
    // The money is already set aside, though no answer has come.
    CHECK(Me().Cash() == 0);
    CHECK_FALSE(Worked());
    // The refusal has to give back what was held, even though the release was meant for success.
    CHECK(Me().Cash() == 100);
    CHECK(AlertsShown(*this).size() == 1);
    // A path that the server does not know. The leading colons are needed because the member api
    // hides the namespace.
    constexpr ::api::Operation<ApiRequestBase, ApiResponseBase> kUnknown{"/v1/NoService/Nothing"};
    api.PrivateApiRoutine(kUnknown, {});
    Wait();
    CHECK(Contains(AlertsShown(*this).back(), "does not offer this yet"));
    CHECK(scene.reloads == 0);
}

// Buys and sells one room in turn and kills the server in the middle of an operation, twenty times
// over. The cash alone tells how many operations were kept, and this has to fit the count that the
// client saw confirmed.
TEST_CASE("whenever the server is killed, what it has confirmed is kept, and money, rooms and place agree") {
    // Buying costs 800 and selling brings back 560.
    constexpr int64_t kPrice = 800, kLoss = 240;  // of the hut, and from buying it and selling it back
    server::TestFolder folder;
    LocalServer process(folder.path, 1);
    Online game(process.Url());
    const APIController::MapPlace hut{"hut", PlaceUsageType::Unspecified, 1, 2, 3, 2, kTower.lat, kTower.lng};
    // A fixed seed gives the same series of delays in every run.
    std::minstd_rand random(7);
    // The number of operations done so far. When it is even the player has no room, and when it is
    // odd the room is owned.
    int64_t confirmed = 0;
    for (int life = 0; life < 20; ++life) {
        const auto login = game.FreshLogin();
        game.api.QueryPlace(hut, game.Done());
        REQUIRE(game.Worked());
        // Starting from 300,000, a purchase, a sale and a purchase leave 298,960. With one room
        // owned, lost is 300,000 - 298,960 - 800 = 240, and kept becomes 2 * 240 / 240 + 1 = 3.
        const int64_t owned = std::ssize(login->divisions), lost = 300'000 - login->user->Cash() - owned * kPrice;
        REQUIRE(lost % kLoss == 0);
        REQUIRE(std::ssize(game.data.FindPlace("hut")->soldRooms) == owned);
        const int64_t kept = 2 * lost / kLoss + owned;
        REQUIRE((kept == confirmed || kept == confirmed + 1));  // the last answer may have been lost
        // Goes on from what the server has, or the next step would buy a room that is already
        // owned.
        confirmed = kept;

        const auto act = [&] {
            if (confirmed % 2 == 0) game.api.PurchasePlace("hut", 1, 1, game.Done());
            else game.api.SellToDuzurover(*game.data.FindDivision("hut-1-1"), false, game.Done());
        };
        // Two operations in peace bring the count back to the same parity, so over the lives both
        // buying and selling can meet the kill.
        for (int i = 0; i < 2; ++i, ++confirmed) {
            act();
            REQUIRE(game.Worked());
        }
        act();
        // Up to about 1.5 milliseconds, so the kill can fall before, during or after the work on
        // the request.
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 1500));
        process.Kill();
        // Adds 1 if the answer came before the end, and 0 if the operation failed. In the second
        // case the server may have saved it all the same, which the next round allows for.
        confirmed += game.Worked();
        // The client keeps the address it was given at the start, so the server has to come back
        // on the same port.
        process.Start();
        process.Url();
    }
}
