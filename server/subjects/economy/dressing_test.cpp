/*
 * Checks the daily offers of dressing stores and what buying and wearing their goods costs. The
 * fixture registers one visitor in a test city and finds a selling store by asking for offers, so
 * the tests name designs but no places. Both tests go through the public operations and compare
 * offers or the visitor's cash before and after. The purchases build on one another, since what
 * was bought or changed earlier decides the next price.
 */
#include <set>

#include "api/property/playable_location_service.h"
#include "design/names/place_helper.h"
#include "model/map/playable_location.h"
#include "model/user/look_parts.h"
#include "server/testing/test_city.h"

using namespace server;

namespace {

struct Shopping {
    Shopping() { ann.Do(api::oneStepSetAccount, "{'gender':2,'username':'Annabel','suburb':'x','userLookConfig':{}}"); }

    // Leaves the JSON object open, so that Offer can close it at once and Buy can append its own
    // fields first.
    static std::string At(const std::string& place) {
        return "{'s2CellId':" + std::to_string(PlaceHelper::ToRegionId(50, 10)) + ",'googlePlaceId':'" + place + "'";
    }
    std::set<std::string> Offer(const std::string& place) {
        std::set<std::string> ids;
        const auto store = ann.Do(api::queryDressingStoreDetail, At(place) + "}")->playableStore;
        for (const auto& cosmetic : store->sellingCosmeticDesigns) ids.insert(cosmetic->cosmeticDesignId.str());
        return ids;
    }
    // What it has cost at a store that sells the design.
    int64_t Buy(const std::string& designId, const std::string& look) {
        const auto selling = std::ranges::find_if(stores, [&](const auto& id) { return Offer(id).contains(designId); });
        REQUIRE(selling != stores.end());
        const std::string& place = *selling;
        const int64_t before = ann.Cash();
        // The design is sent twice on purpose: the price has to be charged once even within a
        // single cart.
        ann.Do(api::buyCosmeticFromDressingStore, At(place) + ",'cosmeticDesignIds':['" + designId + "','" + designId +
                                                      "'],'newUserLook':{" + look + "}}");
        return before - ann.Cash();
    }

    // The order of these members matters: the visitor and the list of stores are both made from
    // the city, so it has to be constructed first.
    TestCity city;
    Visitor ann{city, "ann"};
    const std::vector<std::string> stores = city.Venues();
};

}  // namespace

TEST_CASE_FIXTURE(Shopping,
                  "a dressing store has its own offer for a day, with something for each of its lists alone") {
    std::set<std::string> today;
    city.As(ann.userId, [&](Player& player) {
        for (const std::string& store : stores) {
            const auto offer = Offer(store);
            CHECK(Offer(store) == offer);
            // Holds the offer of the store before. In the first round it is still empty, so the
            // check also proves that the first offer is not.
            CHECK(today != offer);
            today = offer;
            const auto hasFor = [&](const LookPart& part) {
                return std::ranges::any_of(
                    offer, [&](const auto& id) { return part.Takes(*player.GetDesigns().cosmetics.FindById(id)); });
            };
            // One list is enough to tell the kind of store; the loop below then demands that
            // clothing parts and all others never mix.
            const bool sellsClothing = hasFor(*FindLookPart(CosmeticType::Shirt));
            for (const LookPart& part : LookParts())
                CHECK(hasFor(part) ==
                      (sellsClothing == (part.type == CosmeticType::Shirt || part.type == CosmeticType::Pant ||
                                         part.type == CosmeticType::Shoes)));
        }
    });
    // A full day later the seed differs. The set still holds the last store's offer, so the same
    // store is compared with itself.
    city.now += 24h;
    CHECK(Offer(stores.back()) != today);
}

TEST_CASE_FIXTURE(Shopping, "a cosmetic is paid for once, and the fee is for skin and sliders alone") {
    const std::string berry = "'blusherColor':'blush_berry'";
    CHECK(Buy("blush_berry", berry) == 3000);
    // Design owned and face unchanged, so nothing is left to pay.
    CHECK(Buy("blush_berry", berry) == 0);
    // 9000 for the shoes and 5000 because the jaw moves to 1; the blusher is owned and adds
    // nothing.
    CHECK(Buy("shoes_running", berry + ",'shoesDesignId':'shoes_running','jawValue':1") == 9000 + 5000);
    // The jaw keeps its value here, so the 5000 come from the new skin colour alone.
    CHECK(Buy("blush_berry", "'jawValue':1,'skinColorRGBString':'0.5,0.4,0.3'") == 5000);
    CHECK(ann.LogIn()->user->GetUserLookConfig()->skinColorRGBString == "0.5,0.4,0.3");
}
