/*
 * Lets two visitors use a store and a bank, and compares purses, stock and savings before and
 * after. The fixture tries venues near the tower until one does not refuse the given operation,
 * then hands back the opening of a JSON request, which each test closes with fields of its own.
 * Time is the city's own clock, which the tests move by hand to let an offer run out or interest
 * grow.
 */
#include "api/item_service.h"
#include "api/playable_location_service.h"
#include "design/place_helper.h"
#include "server/testing/test_city.h"

using namespace server;

namespace {

struct HighStreet {
    // The first venue around the tower that does not answer with this.
    std::string At(const auto& operation, const std::string& refusal) {
        for (const std::string& id : city.Venues(false)) {
            const std::string at =
                "{'googlePlaceId':'" + id + "','s2CellId':" + std::to_string(PlaceHelper::ToRegionId(50, 10)) + ',';
            // The probe carries only a dummy field, so it may fail for other reasons; a venue is
            // ruled out by the given refusal text alone.
            const auto answer = ann.Try(operation, at + "'x':0}");
            if (answer->status->info != refusal) return at;
        }
        FAIL("there is none");
        return {};
    }

    TestCity city;
    Visitor ann{city, "ann"}, bob{city, "bob"};
};

std::string Buying(const std::string& at, const Text& itemDesignId) {
    return at + "'itemDesignId':'" + itemDesignId.str() + "','count':1}";
}

}  // namespace

TEST_CASE_FIXTURE(HighStreet, "a store's stock is everybody's, and a new one comes with the next offer") {
    const std::string store = At(api::queryStoreDetail, "This is no grocery store.");
    ann.Get("cash", 100'000'000);
    bob.Get("cash", 100'000'000);
    const auto offer = [&](Visitor& who) { return who.Do(api::queryStoreDetail, store + "'x':0}")->playableStore; };
    const auto first = offer(ann);
    REQUIRE(first->sellingItems.size() >= 7);
    CHECK(first->sellingItems.Get().back()->costString.str().starts_with("gem="));
    const auto item = first->sellingItems.Get()[0];
    const int64_t cash = ann.Cash();
    // The stock that must remain after this purchase: with 3 on sale it runs 2, 1, 0. Ann buys at
    // odd values and bob at even ones, so the count can only fit if both draw on one stock.
    for (int32_t left = item->quantity - 1; left >= 0; --left) {
        Visitor& buyer = left % 2 ? ann : bob;
        CHECK(buyer.Do(api::buyItemFromMapStore, Buying(store, item->itemDesignId))->storeItem->quantity == left);
        CHECK(city.Announced().size() == 1);
        CHECK(city.Announced()[0].starts_with("1300 private-playableLocation-"));
    }
    CHECK(ann.Cash() + bob.Cash() < 2 * cash);
    CHECK(ann.Try(api::buyItemFromMapStore, Buying(store, item->itemDesignId))->status->info == "Sold Out");
    CHECK(offer(bob)->sellingItems.Get()[0]->quantity == 0);

    city.now = first->expiredDate.Time() + 1s;
    ann.LogIn();
    const auto next = offer(ann);
    CHECK(ToJson(*next) != ToJson(*first));
    for (const auto& fresh : next->sellingItems) CHECK(fresh->quantity > 0);
}

TEST_CASE_FIXTURE(HighStreet, "savings earn interest for the time that they were there, and no more") {
    const std::string bank = At(api::bankOperation, "This is no cash point.");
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
    // Twelve hours on 1,000,000 must bring something, but less than 100,000. The principal has
    // gone back to cash, so what is left in savings is interest alone.
    CHECK(interest > 0);
    CHECK(interest < 1'000'000 / 10);
    CHECK(ann.Cash() == cash);
}
