// The server is killed before it handles a request, or before its answer goes out.
#include "api/economy/daily_reward_service.h"
#include "api/economy/iap_service.h"
#include "api/economy/item_service.h"
#include "api/economy/market_service.h"
#include "api/economy/video_service.h"
#include "api/property/droppings_service.h"
#include "api/property/playable_location_service.h"
#include "api/property/property_auction_service.h"
#include "api/social/in_box_message_service.h"
#include "api/tasks/mini_game_service.h"
#include "api/tasks/task_service.h"
#include "base/translate.h"
#include "model/division/tenants.h"
#include "model/map/droppings.h"
#include "model/others/market.h"
#include "server/testing/test_city.h"

using namespace server;
using base::Fill;

namespace {

using Ask = std::function<bool(Visitor&)>;

template <class Operation> Ask Asking(const Operation& operation, const std::string& json = "{}") {
    return [=](Visitor& player) { return player.Try(operation, json)->IsSuccess(); };
}

// Money, things and rooms.
std::string Possessions(Visitor& player) {
    std::string all;
    player.city.As(player.userId, [&](Player& one) {
        for (const auto& [id, stack] : one.user.userItems)
            if (stack->storedCount > 0) all += Fill("{0} {1}\n", stack->itemDesignId, stack->storedCount);
        for (const auto& room : one.CurrentUserDivisions()) {
            all += Fill("{0} {1} {2} {3} {4} {5}", room->divisionId, room->buildingDesignId, room->divisionSubLevel,
                        room->tenantDesignId, room->improvementDesignIds.size(), room->IsInAuction());
            for (const auto& item : room->buildingItems) all += Fill(" {0} {1}", item->itemDesignId, item->storedCount);
            all += '\n';
        }
        all += Fill("{0} drops, {1} on sale, {2} lessons", one.saved->privateDrops.size(), GoodsOnSale(one).size(),
                    one.UserResearch()->unlockDesignIds.size() + one.UserResearch()->underResearches.size());
    });
    return all;
}

}  // namespace

TEST_CASE("whenever the server is killed, what was paid, bought or earned counts once") {
    TestCity city;
    Visitor ann(city, "ann"), bob(city, "bob");
    for (Visitor* player : {&ann, &bob}) {
        city.As(player->userId, [](Player& one) { one.user.isEmailVerified = true; });
        player->Get("cash", 5'000'000);
        player->Get("influence", 500);
        player->Get("gem", 100);
        player->Get("researchpoint", 10);
        for (const char* thing : {"armchair", "brownparcel", "plank"}) player->Get(thing, 6);
    }
    bob.Buy(6);
    const std::string room = "{'divisionId':'tower-2-1'", store = city.At(PlayableType::GROCERY_STORE);
    const auto stack = [&](const std::string& item) { return "{'userItemId':'" + ann.StackOf(item) + "'"; };
    const auto selling = [&](Visitor& seller, const std::string& price) {
        return "{'userItemId':'" + seller.StackOf("armchair") +
               "','quantity':1,'expiredInHours':24,'currencyType':1,'totalPrice':" + price + '}';
    };
    const auto auctioning = [](const std::string& id) {
        return "{'divisionId':'" + id +
               "','expiredInHours':1,'currencyType':1,'forceEvictTenant':true,'basePrice':9000}";
    };
    const Text cheap =
        ann.Do(api::queryStoreDetail, store + "'x':0}")->playableStore->sellingItems.Get()[0]->itemDesignId;
    std::string sale, lot;

    enum Repeat { Once, Again };  // whether the player may want the same thing twice
    const struct {
        const char* name;
        Repeat repeat;
        std::function<Ask()> prepare;
    } actions[] = {
        {"a room", Once,
         [&] { return Asking(api::buyPlaceById, "{'googlePlaceId':'tower','roomNumber':1,'floor':2}"); }},
        {"furniture", Again,
         [&] {
             return Asking(api::transferUserItems,
                           room + ",'toDivisionItemList':[" + stack("armchair") + ",'count':1}]}");
         }},
        {"a step", Again, [&] { return Asking(api::increaseBuildingSubLevel, room + ",'increaseCount':1}"); }},
        {"a design", Once,
         [&] { return Asking(api::changeDivisionBuildingDesign, room + ",'buildingDesignId':'office1'}"); }},
        {"an improvement", Once,
         [&] { return Asking(api::makeImprovement, room + ",'improvementDesignId':'brassplate'}"); }},
        {"a tenant", Once, [&] { return Asking(api::assignTenantToDivision, room + ",'tenantDesignId':'student'}"); }},
        {"rent", Once,
         [&] {
             city.now += 2h;
             return Asking(api::collectRental, "{'collectionType':2}");
         }},
        {"a gift", Once,
         [&] {
             city.As(ann.userId, [](Player& player) {
                 const auto gifted = player.OwnRoom("tower-2-1");
                 gifted->ChangeTenantGift("cash=500");
                 gifted->lastTenantDesignId = "student";
                 player.call.places.Put(gifted);
             });
             return Asking(api::collectDivisionGift, room + '}');
         }},
        {"an eviction", Once, [&] { return Asking(api::evictTenant, room + '}'); }},
        {"gems for a receipt", Once,
         [&] {
             return Asking(api::purchase, "{'sessionIndex':1,'bundleId':'stones80','receipt':'" +
                                              PracticeReceipt("gems80", "r1") + "'}");
         }},
        {"cash for gems", Again,
         [&] { return Asking(api::purchase, "{'sessionIndex':0,'bundleId':'walletfill','receipt':'{}'}"); }},
        {"a box", Again, [&] { return Asking(api::openGiftBox, stack("brownparcel") + '}'); }},
        {"a combination", Again,
         [&] {
             return Asking(api::combineItems,
                           "{'targetDesignId':'lostkite','formula':'count(useritem:plank)=2','targetItemCount':1}");
         }},
        {"groceries", Again,
         [&] { return Asking(api::buyItemFromMapStore, store + "'itemDesignId':'" + cheap.str() + "','count':1}"); }},
        {"savings", Again, [&] { return Asking(api::bankOperation, city.At(PlayableType::ATM) + "'deposit':1000}"); }},
        {"an offer", Again, [&] { return Asking(api::putItemOnSale, selling(ann, "900000")); }},
        {"goods", Once,
         [&] {
             sale = bob.Do(api::putItemOnSale, selling(bob, "9000"))->marketPlaceItem->marketSaleId.str();
             return Asking(api::buyItemFromMarketPlace, "{'marketSaleId':'" + sale + "'}");
         }},
        {"a withdrawn offer", Once,
         [&] {
             sale = ann.Do(api::putItemOnSale, selling(ann, "900000"))->marketPlaceItem->marketSaleId.str();
             return Asking(api::cancelItemOnSale, "{'marketSaleId':'" + sale + "'}");
         }},
        {"a notice", Once,
         [&] {
             const auto notice = ann.LogIn()->inBoxMessages.Get().back();
             return Asking(api::archiveInBoxMessage, "{'inBoxMessageId':'" + notice->inBoxMessageId.str() + "'}");
         }},
        {"a bid", Once,
         [&] {
             lot = bob.Do(api::putPropertyOnAuction, auctioning("tower-6-1"))->propertyAuction->propertyAuctionId.str();
             return Asking(api::bidForPropertyAuction, "{'propertyAuctionId':'" + lot + "','price':30000}");
         }},
        {"a room at auction", Once, [&] { return Asking(api::putPropertyOnAuction, auctioning("tower-2-1")); }},
        {"the end of an auction", Once,
         [&] {
             city.now += 1h + 1min;
             return Asking(api::propertyAuctionExpired, "{'propertyAuctionId':'" + lot + "'}");
         }},
        {"a room sold back", Once,
         [&] { return Asking(api::sellDivisionBackToSystem, "{'divisionId':'tower-6-1','forceEvictTenant':true}"); }},
        {"a drop", Once,
         [&] {
             Text id;
             city.As(ann.userId, [&](Player& player) {
                 LayAround(player, {"sofa"});
                 id = player.saved->privateDrops.Get().back()->droppingId;
             });
             return Asking(api::pickupDropping,
                           "{'isSuccess':true,'regionId':" + std::to_string(PlaceHelper::ToRegionId(50, 10)) +
                               ",'droppingItemId':'" + id.str() + "'}");
         }},
        {"a taxi ride", Once,
         [&] {
             ann.Do(api::getOnTaxi);
             return Asking(api::getOffTaxi, "{'clientDurationInSeconds':20}");
         }},
        {"a job", Once,
         [&] {
             const auto jobs = ann.Do(api::askForNewUberJobType)->impactedUserData->userUberJobPool->uberJobs;
             ann.Do(api::startUberJob, "{'uberJobDesignId':'" + jobs.Get()[0]->uberJobDesignId.str() + "'}");
             return Asking(api::finishUberJob, "{'isSuccess':true}");
         }},
        {"a task", Once,
         [&] {
             city.As(ann.userId, [](Player& player) { player.Did(ObjectiveFlag::PickupItem, 9); });
             return Asking(api::collectTaskReward, "{'taskDesignId':'dailyfinds'}");
         }},
        {"a day's reward", Once, [&] { return Asking(api::collectDailyReward, "{'dayInMonth':10}"); }},
        {"an achievement", Once,
         [&] { return Asking(api::collectAchievementReward, "{'achievementDesignId':'firstkeys1'}"); }},
        {"research", Once, [&] { return Asking(api::doResearch, "{'researchDesignId':'dronebattery1'}"); }},
        {"a video", Once, [&] { return Asking(api::videoWatched, "{'videoId':'1','purpose':'InstantPigReward'}"); }},
    };
    for (const auto& [name, repeat, prepare] : actions) {
        CAPTURE(std::string(name));
        const Ask ask = prepare();
        const std::string before = Possessions(ann);
        TestCity neverAsked(city);
        Visitor patient(neverAsked, ann);
        CHECK(Possessions(patient) == before);
        CHECK(ask(patient));

        REQUIRE(ask(ann));
        const std::string after = Possessions(ann);
        CHECK(after != before);
        CHECK(Possessions(patient) == after);
        TestCity neverAnswered(city);
        Visitor doubtful(neverAnswered, ann);
        doubtful.LogIn();
        CHECK(Possessions(doubtful) == after);
        ask(doubtful);
        CHECK((Possessions(doubtful) == after) == (repeat == Once));
    }
}
