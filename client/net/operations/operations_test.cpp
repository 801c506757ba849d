// What the practice server cannot show: the tutorial's detours, and operations that it does not answer yet.
#include "api/account/quorbit_account_service.h"
#include "api/economy/daily_reward_service.h"
#include "api/economy/iap_service.h"
#include "api/economy/market_service.h"
#include "api/property/property_auction_service.h"
#include "api/social/chat_service.h"
#include "api/social/conglomerate_service.h"
#include "api/social/friendship_service.h"
#include "api/social/leader_board_service.h"
#include "api/tasks/mini_game_service.h"
#include "base/random.h"
#include "client/net/api_controller.h"
#include "client/net/channels/message_manager.h"
#include "client/testing/fake_tutorial.h"
#include "client/testing/session_stage.h"
#include "design/config/default_config.h"
#include "design/costs/cost_reward.h"
#include "design/tables/item_design.h"
#include "design/tables/sales.h"
#include "design/tables/spirit_design.h"
#include "model/division/division.h"
#include "model/map/droppings.h"
#include "model/map/map_rewards.h"
#include "model/others/market.h"
#include "model/user/user_audits.h"
#include "model/user/user_items.h"
#include "model/user/user_look.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

using namespace client;
using namespace game;

namespace {

// Calls the API operations against a replaced transport or a test server, then checks the request
// that leaves, what the player and the shared data hold afterwards, and what the caller's handler
// hears. The cases share `done`, which turns into the handler type an operation takes and appends
// each result to `outcomes`. It writes through a reference to the fixture, so its handlers must
// not run once the fixture is gone. Where a case waits with Frames(), checks before it see a
// request still under way, and checks after it see the answered state. Two cases add a fake
// tutorial to the scene.
struct Operations : SessionStage {
    // A handler of any kind; `outcomes` gets what it hears.
    struct AnyHandler {
        Operations& test;
        // `done` is passed as it is, and the parameter type of the operation picks one of the
        // three conversions. This one keeps the success flag and drops the message and the code,
        // so cases that use it say nothing about those two.
        operator PlainHandler() const {
            return {test.scene, [&t = test](auto, bool success, int) { t.outcomes.push_back(success); }};
        }
        template <class T> operator ValueHandler<T>() const {
            // This kind of handler has no success flag, so the value stands in for it: a null
            // reference counts as false, a bool counts as itself.
            return {test.scene, [&t = test](T value) { t.outcomes.push_back(bool(value)); }};
        }
        template <class T> operator HandlerRef<DownloadObjectCompletionHandler<T>>() const {
            return {test.scene, [&t = test](auto, auto, bool success, int) { t.outcomes.push_back(success); }};
        }
    };
    // It keeps a reference to the fixture and reads `outcomes` only when a handler runs. That is
    // why it may be declared, and so initialised, before `outcomes`.
    const AnyHandler done{*this};
    std::vector<bool> outcomes;

    // The const covers the reference and not the room, so a case can change the room through it.
    // The test framework builds a new fixture for each case, so such changes do not reach the next
    // one.
    const Ref<ZVDivision> room =
        FromJson<ZVDivision>(R"({"divisionId":"room","ownerId":"player-1","tenantDesignId":"student"})");
    const Ref<ZVMarketPlaceItem> listing = FromJson<ZVMarketPlaceItem>(R"({"marketSaleId":"sale"})");
};

}  // namespace

// One refusal goes through each entry of the table. An operation passes if it asks at the right
// address, sends the expected text, tells its caller exactly once that it failed, and leaves the
// player as he was.
TEST_CASE_FIXTURE(Operations, "each operation asks for the right thing, and tells its caller of a refusal") {
    // It runs inside the calls of the table, so the 9 cash are reserved just before the request
    // that carries them and not while the table is built. The comparison of the player below
    // therefore covers a refused request with a reservation too.
    const auto hold = [&] {
        return Player().ReserveClientResource(CurrencyType::Cash, "held", 9, ReleaseMode::OnAPISuccess, true);
    };
    const auto bundle = data.Config().FindSaleBundleByBundleID("builderscrate");
    // With this recipe and a count of 3 the body must name the target "sofa", then send
    // `combineFormula` under the name "formula", then the count.
    const auto recipe = FromJson<CombineDetail>(R"({"combineFormula":"f","targetItemDesignId":"sofa"})");
    const auto task = FromJson<ZVUserTask>(R"({"taskDesignId":"walk"})");
    // The expected text often spans neighbouring fields, so that swapped arguments show. For the
    // amount 9, a deposit must give withdraw 0 and deposit 9, and a withdrawal the reverse.
    const struct {
        std::function<void()> call;
        std::string path, part;  // of the address or of the body
    } cases[] = {
        // clang-format off
        {[&] { api.QuorIdEmailLogin("a@b.c", "abc", done); }, "QuorIdEmailLogin", "900150983cd24fb0d6963f7d28e17f72"},
        {[&] { api.QuorIdFirebaseAuthTokenLogin("id", done); }, "QuorIdFirebaseTokenLogin", R"("firebaseIdToken":"id")"},
        {[&] { api.FetchUserPortalData("bob", done); }, "FetchUserPortalData", "userId=bob"},
        {[&] { api.FetchDivisionListByUserId("bob", done); }, "FetchDivisionListByUserId", "userId=bob"},
        {[&] { api.AddInfluenceCode("x1", done); }, "AddInfluenceCode", "userInfluenceCode=x1"},
        {[&] { api.SetLocationSharingType(LocationSharingType(2), done); }, "SetLocationSharingType", R"(Type":2)"},
        {[&] { api.MarkItemAsCheckedInInventory("sofa", done); }, "MarkItemAsChecked", R"("itemDesignId":"sofa")"},
        {[&] { api.CollectTask(task, done); }, "CollectTaskReward", R"("taskDesignId":"walk")"},
        {[&] { api.DiscardItem("s", 2, done); }, "DiscardUserItems", R"("userItemId":"s","count":2)"},
        {[&] { api.CombineItems(*recipe, 3, done); }, "CombineItems", R"("sofa","formula":"f","targetItemCount":3)"},
        {[&] { api.SearchItemMarket({}, CurrencyType::Gem, 1, 2, "sofa", 3, done); }, "SearchMarketPlaceItem",
         "CurrencyType=2&MinPrice=1&MaxPrice=2&ItemDesignId=sofa&FetchCount=3"},
        {[&] { api.BuyMarketItem(listing, done); }, "BuyItemFromMarketPlace", R"("marketSaleId":"sale")"},
        {[&] { api.RemoveMarketListing(listing, done); }, "CancelItemOnSale", R"("marketSaleId":"sale")"},
        {[&] { api.PutPropertyOnAuction(room, 24, CurrencyType::Cash, 7, true, done); }, "PutPropertyOnAuction",
         R"(24,"currencyType":1,"basePrice":7,"auctionTitle":"a","forceEvictTenant":true)"},
        {[&] { api.BidForPropertyAuction("a", 8, done); }, "BidForPropertyAuction", R"("a","price":8)"},
        {[&] { api.SearchAuction({}, "KZ", "Astana", 1, 2, "apartment1", 3, done); }, "SearchAuction",
         "Country=KZ&City=Astana&MinArea=1&MaxArea=2&BuildingDesignId=apartment1&FetchCount=3"},
        {[&] { api.PropertyAuctionExpired("a", done); }, "PropertyAuctionExpired", R"("propertyAuctionId":"a")"},
        {[&] { api.QueryStore("p", 5, done); }, "QueryStoreDetail", "s2CellId=5&googlePlaceId=p"},
        {[&] { api.QueryDressingStore("p", 5, done); }, "QueryDressingStoreDetail", "s2CellId=5&googlePlaceId=p"},
        {[&] { api.BuyOutfit("p", 5, {"hat"}, done); }, "BuyCosmeticFromDressingStore", R"(["hat"],"newUserLook":{)"},
        {[&] { api.BankAction("p", 5, PageMode::Deposit, 9, hold(), done); }, "BankOperation", R"("withdraw":0,"deposit":9)"},
        {[&] { api.BankAction("p", 5, PageMode::Withdraw, 9, {}, done); }, "BankOperation", R"("withdraw":9,"deposit":0)"},
        {[&] { api.CollectDailyReward(4, done); }, "CollectDailyReward", R"("dayInMonth":4)"},
        {[&] { api.CreateConglomerate("Owls", "owl", done); }, "CreateConglomerate", R"("Owls","iconAssetDesignId":"owl")"},
        {[&] { api.SearchConglomerate("Ow", done); }, "SearchConglomerate", R"("searchString":"Ow")"},
        {[&] { api.QueryConglomerate("c", done); }, "QueryConglomerateDetail", "conglomerateId=c"},
        {[&] { api.QueryLeaderboard(LeaderBoardType::Suburb, done); }, "QueryLeaderBoard", "leaderBoardType=3"},
        {[&] { api.QueryConglomerateLeaderboard(done); }, "QueryConglomerateLeaderBoard", R"("startFrom":0,"count":50)"},
        {[&] { api.FollowUser("bob", done); }, "Follow", R"("userId":"bob")"},
        {[&] { api.UnFollowUser("bob", done); }, "UnFollow", R"("userId":"bob")"},
        {[&] { api.SearchForUser("bo", done); }, "SearchUserByName", "searchString=bo"},
        {[&] { api.SendMessageToPlayer("bob", "hi", done); }, "SendMessageToPlayer", R"("bob","message":"hi")"},
        {[&] { api.SendGroupMessage("hi", "en@1", done); }, "SendMessageToGroup", R"("en@1","message":"hi")"},
        {[&] { api.QueryChannelList(done); }, "QueryChannelList", "useGemConvert=False"},
        {[&] { api.ChangeChannelManually(std::make_shared<ChatChannel>("de@1"), done); }, "ChangeChannelManually", "de@1"},
        {[&] { api.SendCasterEffectHit("e", done); }, "UseItemHit", R"("eventId":"e")"},
        {[&] { api.SendCasterKilled("e", done); }, "UseItemDefend", R"("eventId":"e")"},
        {[&] { api.GetOffTaxi(0, hold(), done); }, "GetOffTaxi", R"("clientDurationInSeconds":1)"},
        {[&] { api.NewTypeVehicleUnlocked(done); }, "AskForNewUberJobType", ""},
        {[&] { api.EquipVehicle("bike", done); }, "EquipVehicle", R"("userItemId":"bike")"},
        {[&] { api.SearchMiniDravikPlayer(done); }, "SearchBoardGame", ""},
        {[&] { api.NonIAPPurchase(*bundle, done); }, "Purchase", R"("builderscrate","receipt":"{}","deviceType":10)"},
        // clang-format on
    };
    web::Request sent;
    // Replacing the transport catches the requests before they reach the test server, so one
    // refusal serves the whole table and no operation needs an answer of its own.
    api.transport = [&](web::Request request, auto answered) {
        // The status is 200 and the error is in the body: the request itself has worked and the
        // server has said no. This is a different path from a failed connection.
        const web::Answer refusal{.status = 200, .body = ToJson(*ApiResponseBase::ErrorResponse("No."))};
        (sent = request).prepare(refusal);
        // The answer is posted and not given on the spot, so the operation has returned before its
        // handler runs. Both objects are captured by value, because the locals are gone by then.
        world.mainQueue.Post([=] { answered(refusal); });
    };
    Player().GetUserLookConfig();  // the first look at it stores the default
    // Taken once, before the first call. If a refused operation changed the player, its own check
    // would fail, and so would those of the later cases until the change was undone.
    const std::string before = ToJson(Player());
    for (const auto& [call, path, part] : cases) {
        INFO(path);
        // Without this the list would grow from case to case, and the comparison with a single
        // false would fail from the second one on.
        outcomes.clear();
        call();
        Frames(1);
        // The query is cut off first; an address without one is kept whole, since substr accepts
        // npos as a length. The slash matters: without it "Follow" would also match an address
        // that ends in "UnFollow".
        CHECK(sent.url.substr(0, sent.url.find('?')).ends_with('/' + path));
        // Some operations put their arguments into the address and others into the body, so the
        // text is looked for in both joined together.
        CHECK_MESSAGE(Contains(sent.url + sent.body, part), (sent.url + sent.body));
        // Comparing the whole list also catches a handler that is told twice, or not at all.
        CHECK(outcomes == std::vector{false});
        CHECK(ToJson(Player()) == before);
        // Buying marks the listing as being processed before the answer comes, so a refusal has to
        // set it back. Otherwise the listing would stay in that state.
        CHECK(listing->purchaseState == PurchaseState::None);
    }
    // Not each refusal in the table becomes an analytics event; six are expected. An operation
    // that starts or stops counting its failures changes this number.
    CHECK(std::ranges::count(services.analytics.Latest(), "event server_error value=No.") == 6);
    Frames(60);
    // REQUIRE ends the case here if the number is wrong, so the index below is not read from an
    // empty list. The purchase has to stay last in the table: an alert raised by a case after it
    // would add to the count.
    REQUIRE(AlertsShown(*this).size() == 1);  // the purchase has hidden all others, but not its own
    CHECK(Contains(AlertsShown(*this)[0], "No."));
}

// The figures imply 25 gems at the start: with 10 and 5 held back 10 are left, and the refusal of
// the second listing returns its 5, which makes 15. The first 10 stay held back, as their answer
// has not come.
TEST_CASE_FIXTURE(Operations, "each of two listings holds back its items until its own answer") {
    const auto gems = Player().GetUserItemByItemDesignId("gem");
    api.ListItemOnMarket(gems, 10, CurrencyType::Cash, 1);  // stays under way
    // Set between the two calls on purpose: the first listing has already gone out, so only the
    // second gets this refusal.
    server.Refuse(api::putItemOnSale, "No.");
    api.ListItemOnMarket(gems, 5, CurrencyType::Cash, 1);
    CHECK(gems->count() == 10);
    Frames(1);
    CHECK(gems->count() == 15);
}

// Several operations are started in a row and answered together by the single Frames(1). Checks
// above that line look at requests under way, those below it at the results.
TEST_CASE_FIXTURE(Operations, "what an answer brings is there before the caller hears of it") {
    server.Accept(api::createConglomerate, R"({"conglomerate":{"conglomerateId":"owls"}})");
    // Filled in by the handler itself. Reading the player after the frame would show that the id
    // has arrived, but not that it was there when the caller was told.
    Text seen;
    api.CreateConglomerate("Owls", "owl", {scene, [&](bool) { seen = Player().conglomerateId; }});
    server.Accept(api::buyItemFromMarketPlace);
    api.BuyMarketItem(listing);
    // The listing changes its state at once, before the answer, and becomes Sold only with the
    // answer.
    CHECK(listing->purchaseState == PurchaseState::PurchaseProcessing);
    server.Accept(api::collectDailyReward, R"({"userCollectedDailyReward":{"collectedDays":[4]}})");
    api.CollectDailyReward(4, done);
    server.Accept(api::buyCosmeticFromDressingStore, R"({"newUserLook":{"hatDesignId":"hat"}})");
    api.BuyOutfit("p", 5, {"hat"}, done);
    server.Accept(api::markItemAsChecked, R"({"newCheckItemDesignId":"gem"})");
    api.MarkItemAsCheckedInInventory("gem");
    server.Accept(api::sendMessageToPlayer, R"({"friendMessage":{"messageId":"1","message":"hi"}})");
    api.SendMessageToPlayer("bob", "hi", done);
    server.Accept(api::startUberJob, R"({"startedUberJobDesignId":"ride"})");
    api.UberMissionStart({});
    // The job is finished while its start is still unanswered. The request to finish has to wait
    // for that answer, and must then go out exactly once.
    api.UberMissionFinalise(false);
    CHECK(server.Count(api::finishUberJob) == 0);  // the server does not know yet what has ended
    // A refused creation must not overwrite the id that the player already has, nor clear it.
    Player().quorId = "mine";
    server.Refuse(api::createQuorIdAndBindEmail, "Taken.");
    api.CreateAndBindToQuorId("a@b.c", "abc", false, {});
    Frames(1);
    CHECK(seen == "owls");
    CHECK(listing->purchaseState == PurchaseState::Sold);
    CHECK(Player().collectedDailyReward->collectedDays.size() == 1);
    CHECK(Player().GetUserLookConfig()->hatDesignId == "hat");
    CHECK(data.ItemDesignUnlocked()->checkedDesignIds.size() == 1);
    CHECK(MessageManager::Instance()->GetFriendMessages("bob").size() == 1);
    CHECK(Player().ongoingUberJobDesignId == "ride");
    CHECK(server.Count(api::finishUberJob) == 1);
    CHECK(Player().quorId == "mine");
    // Three of the calls above were given `done`: the daily reward, the outfit and the message.
    CHECK(outcomes == std::vector{true, true, true});
}

// Each operation runs twice in its own phase, first with a tutorial that fails and then with one
// that works, and neither run may reach the server. In the following phase the same call must go
// to the server.
TEST_CASE_FIXTURE(Operations,
                  "in its step of the tutorial a request travels in the step's update, whose outcome counts") {
    auto& tutorial = world.Root().AddChild("tutorial").Add<FakeTutorial>();
    Frames(1);
    // The item is described by JSON inside a string of the dropping. The request is expected to
    // carry the inner "vase", so the operation has to unpack that string.
    const auto drop = FromJson<ZVDropping>(R"({"additionalObjectJson":"{\"itemDesignId\":\"vase\"}"})");
    const auto achievement = FromJson<ZVAchievement>(R"({"achievementDesignId":"keys"})");
    const struct {
        std::function<void()> call;
        int phase;  // 0: any
        // The end of what the tutorial has heard: the request and, where the operation tells of
        // one, the action that follows it. Renting out, achievements and research end with the
        // request alone.
        std::string heard;
    } cases[] = {
        {[&] { api.PurchasePlace("p", 2, 1, done); }, 4, R"("roomNumber":1} action 8)"},
        {[&] { api.SendPickupItem(drop, true, done); }, 5, R"("itemDesignId":"vase"} action 9)"},
        {[&] { api.UpdateDivisionItems({}, {}, room, done); }, 10, R"("toInventoryItemList":null} action 11)"},
        {[&] { api.AssignTenantToDivision(room, "aunt", "", done); }, 15, R"("aunt","friendUserId":null})"},
        {[&] { api.CollectRental(nullptr, done); }, 17, R"(2,"divisionId":"","googlePlaceId":null} action 14)"},
        {[&] { api.PlaceTransferBuildingDesign(room, "flat", false, done); }, 0, "false} action 13"},
        {[&] { api.CollectAchievement(achievement, done); }, 0, R"("keys"})"},
        {[&] { api.DoResearch("drone", done, false); }, 0, R"("drone"})"},
    };
    for (const auto& [call, phase, heard] : cases) {
        INFO(heard);
        outcomes.clear();
        server.requests.clear();
        tutorial.phase = TutorialPhase(phase);
        // Failure comes first, so that the action at the end of `heard` comes from the run that
        // has worked.
        for (const bool works : {false, true}) {
            tutorial.works = works;
            call();
        }
        CHECK_MESSAGE(tutorial.heard.ends_with(heard), tutorial.heard);
        // No frame passes before this check: the caller hears the tutorial's outcome within the
        // call.
        CHECK(outcomes == std::vector{false, true});
        CHECK(server.requests.empty());
        // An operation tied to phase 4 is tried again in phase 5. One that is diverted in any
        // phase has no such neighbour, so the tutorial is left without a phase instead.
        tutorial.phase = phase ? std::optional(TutorialPhase(phase + 1)) : std::nullopt;
        call();
        CHECK(server.requests.size() == 1);
    }
}

// The answer holds a null entry, a room that is not known here and the room itself, so one
// collection passes through the skipping as well as the update.
TEST_CASE_FIXTURE(Operations,
                  "a tenant who has left is taken out of the room, and explained until the hint is recorded") {
    auto& tutorial = world.Root().AddChild("tutorial").Add<FakeTutorial>();
    data.NewDataReceived(room);
    // The answer names no gift, and a missing gift must leave this one in place.
    room->giftRewardString = "cash=1";
    server.Accept(api::collectRental, R"({"divisionRentalDetails":[null,{"divisionId":"unknown","isCollected":true},
        {"divisionId":"room","isCollected":true,"collectedDateString":"2020-01-01T00:00:00.000Z",
         "singleUserTenant":{"tenantDesignId":"student","leavingDate":"2020-01-01T00:00:00.000Z"}}]})");
    // The hint is recorded as finished after the first round, so the second collection brings the
    // same departed tenant but must not explain it again.
    for (int time = 0; time < 2; ++time) {
        api.CollectRental("p");
        Frames(2);
        Player().MarkHintAsFinished(UserHintType::TenantLeft);
    }
    CHECK_FALSE(room->HasTenant());
    CHECK(room->giftRewardString == "cash=1");
    CHECK(tutorial.heard == "Oh, your tenant has left your property");
}

TEST_CASE_FIXTURE(Operations, "a reward drawn here is claimed with the key that repeats the draw, and only if won") {
    // The server side repeats the draw from the two keys and must arrive at the claimed item. It
    // reads `data.RandomKey` as it stands, so it has to run before the loop sets the next key.
    server.On(api::getRobTruckReward, [&](const auto& claim, auto&) {
        const auto repeated = RobTruckGame::GenerateRobTruckReward(data.RandomKey, claim.datetimeRandomKey,
                                                                   ZVItemDesign::ForRobTruckItemDesigns(data), 0.6);
        CHECK(repeated->itemDesignId == claim.itemDesignId);
    });
    // `asked` counts the callbacks of the truck and the tree, which come with null when nothing is
    // won: 200 rounds of two make 400.
    int asked = 0, loot = 0, spirits = 0, drops = 0;
    // The fixed seed gives the same row of keys in each run, so a failure can be repeated.
    SeededRandom keys(1);
    for (int i = 0; i < 200; ++i) {
        data.RandomKey = keys.Next(1 << 30);
        api.PlayerRobTruck([&](auto item) {
            ++asked;
            loot += item != nullptr;
        });
        // This callback uses the spirit without a null check, so it may run only on a win and is
        // left out of `asked`. A spirit without the tag adds 0, which would leave the sum below
        // the number of claims.
        api.PlayerCutTreeResult([&](auto spirit) { spirits += spirit->HasDesignTag("forcuttree"); });
        api.TreeDropping(std::make_shared<ZVLocation>(50, 10), [&](auto drop) {
            ++asked;
            drops += drop != nullptr;
        });
    }
    CHECK(asked == 400);
    // A claim sent for a lost draw, or a win that is not claimed, makes these pairs differ.
    CHECK(server.Count(api::getRobTruckReward) == loot);
    CHECK(server.Count(api::getCutTreeReward) == spirits);
    CHECK(server.Count(api::generateTapTreeDropping) == drops);
    // Each draw must have been both won and lost at least once. With no wins at all the
    // comparisons above would hold as 0 == 0 and prove nothing.
    for (const int won : {loot, spirits, drops}) CHECK((won > 0 && won < 200));
}
