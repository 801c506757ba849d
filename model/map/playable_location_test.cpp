/*
 * Checks how playable locations are linked into groups, how a photo's address is built and which
 * cosmetics a store offers a player. The grouping cases build locations with Shop and hand them to
 * Links, which arranges them and writes the outcome as one text, in the order of the list. The
 * store case reads a store from JSON and compares the joined ids, so it checks the order as well
 * as the choice.
 */
#include "model/map/playable_location.h"

#include <doctest/doctest.h>

#include "design/tables/cosmetic_design.h"
#include "model/testing/test_context.h"
#include "model/user/user.h"

using namespace game;

namespace {

// Cell and longitude are the same for all, so latitude alone sets the distance between two shops
// unless a test changes the cell.
Ref<ZVPlayableLocation> Shop(const char* id, double lat, List<PlayableType> types = {PlayableType::SHOPPING}) {
    auto shop = std::make_shared<ZVPlayableLocation>();
    shop->googlePlaceId = id;
    shop->s2CellId = 7;
    shop->centerPoint = std::make_shared<ZVLocation>(lat, 0);
    shop->types = types;
    return shop;
}

// "a>b" for each, in the given order.
std::string Links(const List<ZVPlayableLocation>& shops) {
    // The list is const but holds references, so the links are written into the shops themselves
    // and can be read back below.
    ZVPlayableLocation::ArrangePlaybleLinks(shops);
    std::string links;
    for (const auto& shop : shops) links += shop->googlePlaceId.str() + '>' + shop->linkedToPlaceId.str() + ' ';
    return links;
}

}  // namespace

TEST_CASE("crowded cells are split into groups of five") {
    // Five are not yet too many for a cell, so each one heads itself.
    CHECK(Links({Shop("b", 0), Shop("a", 0), Shop("c", 0), Shop("d", 0), Shop("e", 0)}) == "b>b a>a c>c d>d e>e ");
    // Groups fill in the order of ids, not of the list or of distance: a takes b to e, although d
    // lies some 445 m off, and f is left over at a's very spot.
    CHECK(Links({Shop("f", 0), Shop("e", 0), Shop("d", 0.004), Shop("c", 0), Shop("b", 0), Shop("a", 0)}) ==
          "f>f e>a d>a c>a b>a a>a ");
    // One degree of latitude is about 111 km, so a stays alone. b takes c to f, which makes five
    // with itself, and g begins the next group.
    CHECK(Links({Shop("a", 1), Shop("b", 0), Shop("c", 0), Shop("d", 0), Shop("e", 0), Shop("f", 0), Shop("g", 0)}) ==
          "a>a b>b c>b d>b e>b f>b g>g ");
}

TEST_CASE("locations that are linked already, and other cells, do not count") {
    auto linked = Shop("a", 0), elsewhere = Shop("b", 0);
    linked->linkedToPlaceId = "z";
    elsewhere->s2CellId = 8;
    // Of the six, four are unlinked and in cell 7, too few to be split. The link to z must
    // survive.
    CHECK(Links({linked, elsewhere, Shop("c", 0), Shop("d", 0), Shop("e", 0), Shop("f", 0)}) ==
          "a>z b>b c>c d>d e>e f>f ");
    // An empty list must be accepted.
    ZVPlayableLocation::ArrangePlaybleLinks({});
}

TEST_CASE("a shop that also sells groceries belongs to the grocery stores") {
    const List<PlayableType> both{PlayableType::GROCERY_STORE, PlayableType::SHOPPING};
    // f still counts towards the crowd of shops: five alone would each head themselves, as in the
    // first case, but here a heads four others.
    CHECK(Links({Shop("a", 0), Shop("b", 0), Shop("c", 0), Shop("d", 0), Shop("e", 0), Shop("f", 0, both)}) ==
          "a>a b>a c>a d>a e>a f>f ");
    // Neither a shop nor a grocery store, so it gets no link at all.
    CHECK(Links({Shop("a", 0, {PlayableType::ATM})}) == "a> ");
}

TEST_CASE("a photo's address holds any id") {
    // The slashes are escaped so that the id stays a single segment of the path.
    CHECK(Shop("a/../b", 0)->PhotoUrl("https://files/") == "https://files/PlayableLocationPhoto/a%2F..%2Fb");
}

TEST_CASE("the dressing store shows what fits the player") {
    TestContext context;
    context.user = std::make_shared<ZVUser>();
    context.user->genderType = GenderType::Female;
    context.designs.cosmetics = TableOf<ZVCosmeticDesign>({
        R"({"cosmeticDesignId":"a","cosmeticType":2,"tags":["female"]})",
        R"({"cosmeticDesignId":"b","cosmeticType":2,"tags":["male"]})",
        R"({"cosmeticDesignId":"c","cosmeticType":2,"tags":["male","female"]})",
        R"({"cosmeticDesignId":"d","cosmeticType":5,"tags":["male","lipstick"]})",
    });
    // Deliberately out of order and with an id that has no design, to show the sorting and the
    // skipping.
    const auto store = FromJson<ZVPlayableStore>(R"({"sellingCosmeticDesigns":[{"cosmeticDesignId":"d"},
        {"cosmeticDesignId":"c"},{"cosmeticDesignId":"unknown"},{"cosmeticDesignId":"b"},{"cosmeticDesignId":"a"}]})");
    const auto ids = [](const std::vector<Ref<ZVStoreCosmetic>>& cosmetics) {
        std::string joined;
        for (const auto& cosmetic : cosmetics) joined += cosmetic->cosmeticDesignId.str();
        return joined;
    };
    // b is dropped for its gender tag, while c fits because one matching tag is enough.
    CHECK(ids(store->FindStoreCosmeticsByType(context, CosmeticType::Shirt)) == "ac");
    // d is tagged male and is still found for a female player, because the search by subtype does
    // not look at gender.
    CHECK(ids(store->FindStoreCosmeticsBySubType(context, CosmeticType::Makeup, SubCosmeticType::Lipstick)) == "d");
}
