// Players see each other, throw things at each other, and check each other's buildings.
#include "api/economy/item_service.h"
#include "design/names/place_helper.h"
#include "model/others/shared_user.h"
#include "server/testing/test_city.h"

using namespace server;

namespace {

using Lines = std::vector<std::string>;

const std::string kHome = "region-" + std::to_string(PlaceHelper::ToRegionId(50, 10));
const std::string kFarAway = "{'location':{'lat':51,'lng':10}}";

void Show(Visitor& player) {
    player.Do(api::setLocationSharingType, "{'locationSharingType':2}");
    player.Do(api::heartBeat);
}

std::string To(const char* type, const Visitor& player) { return type + (" private-" + player.userId.str()); }

struct Duel {
    Duel() {
        Show(ann);
        Show(bob);
        ann.Get("trainedpigeon", 2);
    }
    auto TryThrow() {
        return ann.Try(api::useItemOnPlayer, "{'userItemId':'" + ann.StackOf("trainedpigeon") + "','targetUserId':'" +
                                                 bob.userId.str() + "'}");
    }
    std::string Throw() { return "{'eventId':'" + TryThrow()->eventId.str() + "'}"; }
    template <class Message> Ref<Message> Said(std::size_t i) {
        return FromJson<Message>(FromJson<PusherMessage>(city.announcements.at(i).json)->pusherMessageData);
    }

    TestCity city;
    Visitor ann{city, "ann"}, bob{city, "bob"};
};

}  // namespace

TEST_CASE("a region hears of a player who shares the location: who it is, twice when that is news, and always where") {
    TestCity city;
    Visitor ann(city, "ann");
    const auto beat = [&](const std::string& json = "{}") {
        ann.Do(api::heartBeat, json);
        return city.Announced();
    };
    const Lines arrives{"501 " + kHome, "500 " + kHome};
    ann.Do(api::setLocationSharingType, "{'locationSharingType':0}");
    CHECK(beat().empty());
    ann.Do(api::setLocationSharingType, "{'locationSharingType':2}");
    for (int i = 0; i < 2; ++i) CHECK(beat() == arrives);
    CHECK(beat() == Lines{"500 " + kHome});
    city.now += 2min;
    CHECK(beat() == arrives);
    ann.Do(api::registerSetName, "{'username':'Annabel','suburb':'Esil'}");
    CHECK(beat() == arrives);
    CHECK(beat(kFarAway).front() == "501 region-" + std::to_string(PlaceHelper::ToRegionId(51, 10)));
}

TEST_CASE_FIXTURE(Duel, "a thrown item hits once, when it is due and its thrower says so") {
    int64_t cash = 0, loot = 0;
    std::string told = " no cash";
    SUBCASE("a share") {
        cash = 30'000;
        loot = 1500;
        told = " 1,500 ";
    }
    SUBCASE("up to a limit") {
        cash = 900'000;
        loot = 5000;
        told = " 5,000 ";
    }
    SUBCASE("of nothing") {}
    bob.Get("cash", cash - bob.Cash());
    const int64_t before = ann.Cash();
    const std::string event = Throw();
    CHECK(city.Announced() == Lines{To("800", bob)});
    CHECK(ann.Count("trainedpigeon") == 1);
    CHECK_FALSE(ann.Try(api::useItemDefend, event)->IsSuccess());
    city.now += 9s;
    CHECK_FALSE(ann.Try(api::useItemHit, event)->IsSuccess());
    city.now += 1s;
    CHECK_FALSE(bob.Try(api::useItemHit, event)->IsSuccess());

    ann.Do(api::useItemHit, event);
    REQUIRE(city.Announced() == Lines{To("801", bob), To("801", ann)});
    CHECK(Said<UsingItemOnPlayerTriggeredMessage>(0)->user->Cash() == cash - loot);
    CHECK_FALSE(Said<UsingItemOnPlayerTriggeredMessage>(1)->user);  // his record is not for her
    ann.Do(api::useItemHit, event);
    CHECK_FALSE(bob.Try(api::useItemDefend, event)->IsSuccess());
    CHECK(ann.Cash() == before + loot);
    CHECK(bob.Cash() == cash - loot);
    for (Visitor* player : {&ann, &bob}) CHECK(player->LastJournalLine().find(told) != std::string::npos);
}

TEST_CASE_FIXTURE(Duel, "an item that is warded off, or whose thrower has gone, takes nothing") {
    const int64_t cash = bob.Cash();
    const std::string event = Throw();
    SUBCASE("warded off") { bob.Do(api::useItemDefend, event); }
    SUBCASE("overdue") {
        city.now += 41s;
        bob.Do(api::heartBeat);
    }
    for (const Visitor* player : {&ann, &bob}) CHECK(std::ranges::count(city.Announced(), To("810", *player)) == 1);
    city.now += 1min;
    ann.Do(api::useItemHit, event);
    CHECK(city.Announced() == Lines{To("810", ann)});
    CHECK(bob.Cash() == cash);
    bob.Do(api::heartBeat);
    CHECK(city.store.All<server::Throw>().empty());
}

TEST_CASE_FIXTURE(Duel, "only those who see each other can throw at each other") {
    SUBCASE("far") { bob.Do(api::heartBeat, kFarAway); }
    SUBCASE("gone") {
        city.now += 2min;
        ann.Do(api::heartBeat);
    }
    SUBCASE("from hiding") { ann.Do(api::setLocationSharingType, "{'locationSharingType':0}"); }
    CHECK_FALSE(TryThrow()->IsSuccess());
    CHECK(ann.Count("trainedpigeon") == 2);
}

TEST_CASE_FIXTURE(Duel, "a new building is checked by those who are seen nearby, each once") {
    Visitor hidden(city, "hidden");
    ann.Do(api::explorePlace,
           "{'googlePlaceId':'hut','length':9,'width':8,'height':7,'sameIdCount':2,'location':{'lat':50,'lng':10}}");
    REQUIRE(city.Announced() == Lines{To("600", bob), "700 " + kHome});
    CHECK(Said<PlaceVerifyMessage>(0)->placeSize->width == 8);
    CHECK(Said<PlaceVerifyMessage>(0)->sameIdCount == 2);
    CHECK_FALSE(ann.Try(api::placeVerify, "{'googlePlaceId':'hut','verifyStatus':1}")->IsSuccess());
    bob.Do(api::placeVerify, "{'googlePlaceId':'hut','verifyStatus':2}");
    bob.Do(api::placeVerify, "{'googlePlaceId':'hut','verifyStatus':1}");
    const auto verifiers = city.store.Find<SavedPlace>("hut")->place->verifiers.Get();
    REQUIRE(verifiers.size() == 1);
    CHECK(verifiers[0]->verifyStatus == VerifyStatus::Denied);
}
