#include "api/economy/item_service.h"
#include "api/property/playable_location_service.h"
#include "server/testing/test_city.h"

using namespace server;

namespace {

struct HighStreet {
    Ref<ZVPlayableStore> Offer(Visitor& who) { return who.Do(api::queryStoreDetail, store + "'x':0}")->playableStore; }

    TestCity city;
    Visitor ann{city, "ann"}, bob{city, "bob"};
    const std::string store = city.At(PlayableType::GROCERY_STORE), bank = city.At(PlayableType::ATM);
};

std::string Buying(const std::string& at, const Text& itemDesignId) {
    return at + "'itemDesignId':'" + itemDesignId.str() + "','count':1}";
}

}  // namespace

TEST_CASE_FIXTURE(HighStreet, "a store's stock is everybody's, and a new one comes with the next offer") {
    ann.Get("cash", 100'000'000);
    bob.Get("cash", 100'000'000);
    const auto first = Offer(ann);
    REQUIRE(first->sellingItems.size() >= 7);
    CHECK(first->sellingItems.Get().back()->costString.str().starts_with("gem="));
    const auto item = first->sellingItems.Get()[0];
    const int64_t cash = ann.Cash();
    for (int32_t left = item->quantity - 1; left >= 0; --left) {
        Visitor& buyer = left % 2 ? ann : bob;
        CHECK(buyer.Do(api::buyItemFromMapStore, Buying(store, item->itemDesignId))->storeItem->quantity == left);
        CHECK(city.Announced().size() == 1);
        CHECK(city.Announced()[0].starts_with("1300 private-playableLocation-"));
    }
    CHECK(ann.Cash() + bob.Cash() < 2 * cash);
    CHECK(ann.Try(api::buyItemFromMapStore, Buying(store, item->itemDesignId))->status->info == "Sold Out");
    CHECK(Offer(bob)->sellingItems.Get()[0]->quantity == 0);

    city.now = first->expiredDate.Time() + 1s;
    ann.LogIn();
    const auto next = Offer(ann);
    CHECK(ToJson(*next) != ToJson(*first));
    for (const auto& fresh : next->sellingItems) CHECK(fresh->quantity > 0);
}

TEST_CASE_FIXTURE(HighStreet, "savings earn interest for the time that they were there, and no more") {
    ann.Get("cash", 1'000'000);
    const auto move = [&](const char* way, int64_t amount) {
        return ann.Do(api::bankOperation, bank + '\'' + way + "':" + std::to_string(amount) + '}');
    };
    const int64_t cash = ann.Cash();
    city.now += 24h;  // of which the deposit must earn nothing
    move("deposit", 1'000'000);
    CHECK(std::pair(ann.Cash(), ann.Count("savings")) == std::pair<int64_t, int64_t>(cash - 1'000'000, 1'000'000));
    city.now += 12h;
    move("withdraw", 1'000'000);
    const int64_t interest = ann.Count("savings");
    CHECK(interest > 0);
    CHECK(interest < 1'000'000 / 10);
    CHECK(ann.Cash() == cash);
}

TEST_CASE_FIXTURE(HighStreet, "a store sells no blueprint to who knows its design") {
    ann.Get("cash", 1'000'000);
    const auto blueprint = [&] {
        const auto offer = Offer(ann);
        for (const auto& item : offer->sellingItems)
            if (item->itemDesignId.str().starts_with("blueprint")) return item->itemDesignId;
        return Text();
    };
    while (blueprint().empty()) city.now += 4h;
    ann.Get(blueprint().str(), 1);
    ann.Do(api::openGiftBox, "{'userItemId':'" + ann.StackOf(blueprint().str()) + "'}");
    CHECK(ann.Try(api::buyItemFromMapStore, Buying(store, blueprint()))->status->info ==
          "You know this design already.");
}

TEST_CASE_FIXTURE(HighStreet, "a member can have one sports car, and nobody more than the bag holds") {
    ann.Get("gem", 10'000);
    ann.Get("cash", 100'000'000);
    city.As(ann.userId, [&](Player& player) { player.user.vipExpiredDate = city.now + 24h * 365; });
    const auto precious = [&] { return Offer(ann)->sellingItems.Get().back()->itemDesignId; };
    while (precious() != "sportscar") city.now += 4h;
    ann.Do(api::buyItemFromMapStore, Buying(store, "sportscar"));
    city.now += 24h * 30;
    while (precious() != "sportscar") city.now += 4h;
    CHECK(ann.Try(api::buyItemFromMapStore, Buying(store, "sportscar"))->status->info ==
          "You can only have one of these.");

    city.As(ann.userId, [](Player& player) { player.user.userAbility->inventoryCapacity = 0; });
    const auto thing = Offer(ann)->sellingItems.Get().front();
    CHECK(ann.Try(api::buyItemFromMapStore, Buying(store, thing->itemDesignId))->status->code ==
          ApiStatusCode::NoEnoughInventorySpace);
}
