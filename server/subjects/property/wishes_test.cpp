/*
 * Tests how the wishes of tenants come about, are granted, fade away and spread from room to room.
 * Each test starts from a fresh Host: a test city, one player and one let room, which is then
 * shaped directly through its fields. Work that needs game rules runs inside city.As, which hands
 * over the acting Player, while work through requests needs the room put into the store first.
 * Most cases furnish the room, ask which wishes are possible, and compare them with what the
 * stores or the player's level allow.
 */
#include <set>

#include "base/texts.h"
#include "design/formulas/formulas.h"
#include "design/tables/building_design.h"
#include "design/tables/item_design.h"
#include "design/tables/tenant_design.h"
#include "model/division/tenants.h"
#include "model/statements.h"
#include "server/subjects/property/furnishing.h"
#include "server/testing/test_city.h"

using namespace server;

namespace {

// The members are built in this order, and each needs the one before: the visitor needs the city,
// and the room needs the visitor. The test framework makes a new Host for each test case, so
// nothing carries over between them.
struct Host {
    TestCity city;
    Visitor ann{city, "ann"};
    Ref<ZVDivision> room = ann.Buy(2);

    Host() {
        ann.Let(2, "student");
        // Looked up again after Let, so that the tests work on the room as it is with its tenant.
        room = city.store.Find<ZVDivision>("tower-2-1");
        room->placeTotalFloorCount = 3;  // as houses want
        room->roomCard->floor = 3;       // as restaurants do
    }
    // Changes only the design and the size of the object at hand. Furniture, upgrades and wishes
    // stay, and the store hears nothing of it until the test puts the room there.
    void MakeRoom(const Text& design, int32_t space) {
        room->buildingDesignId = design;
        room->divisionSize->length = 15;
        room->divisionSize->width = space;
    }
    // Uses the room's own upgrade level as the loop counter, since the requirement is judged on
    // the room. With mostSteps 2 it tries 0, 1 and 2. The level stays where the search ended: at
    // the first match, or at 3 if there was none, so callers must set it before they rely on it.
    bool MayHappen(const Player& player, const Text& requirement, int32_t mostSteps) {
        for (room->divisionSubLevel = 0; room->divisionSubLevel <= mostSteps; ++room->divisionSubLevel)
            if (room->IsMeetRequirement(player, requirement)) return true;
        return false;
    }
    // Replaces all that stood in the room with one of each piece. The attributes are calculated
    // last because they have to reflect the new furniture.
    void Put(const Player& player, const Furniture& furniture) {
        room->buildingItems = Empty;
        for (const auto& piece : furniture) {
            const auto stack = room->buildingItems.Edit().emplace_back(std::make_shared<ZVUserItem>());
            stack->itemDesignId = piece->itemDesignId;
            stack->storedCount = 1;
        }
        room->CalculateAttributes(player);
    }
};

bool CanBeLet(const ZVBuildingDesign& design) { return design.level > 0 && !design.HasDesignTag("conglomerate"); }

}  // namespace

TEST_CASE_FIXTURE(Host, "stores sell what grants a wish, and the room keeps what its design needs") {
    ann.Get("xp", 5'000);
    city.As(ann.userId, [&](Player& player) {
        const Designs& designs = player.GetDesigns();
        player.user.userAbility->inventoryCapacity = 1'000;
        // Gives the player as many of each sellable item as a store offers at a time, so the
        // furniture chosen below is limited to what can be bought.
        for (const auto& item :
             designs.items.FindAll([](const auto& one) { return one.HasDesignTag("storesellable"); }))
            player.GiveItem(item->itemDesignId, Formulas::PlayableStoreSellCount(item->droppingWeight));
        for (const auto& design : designs.buildings.FindAll(CanBeLet))
            for (const int32_t space : {4, 5, 6, 7, 9, 13, 47}) {
                MakeRoom(design->buildingDesignId, space);
                Put(player, {});
                // An event counts if it may happen at some upgrade level of this design, not just
                // at the present one.
                const auto wishes = designs.tenantEvents.FindAll([&](const auto& event) {
                    return MayHappen(player, event.eventHappenRequirementString, design->maxSubLevel);
                });
                for (const auto& event : wishes) {
                    const Text& wish = event->tenantDivisionEventDesign->divisionTargetRequirementString;
                    const auto furniture = FurnitureFor(player, *room, wish);
                    // No value means that no furniture for this wish was found, which is no
                    // failure here. An empty list is another matter: the wish then needs no
                    // furniture at all.
                    if (!furniture) continue;
                    CAPTURE(design->buildingDesignId.str());
                    CAPTURE(space);
                    CAPTURE(event->tenantEventDesignId.str());
                    Put(player, *furniture);
                    // MayHappen has left the level at some other value, so the room is set to
                    // fully upgraded before the checks.
                    room->divisionSubLevel = design->maxSubLevel;
                    CHECK(room->AvailableSpace(player) >= 0);
                    CHECK(room->IsMeetRequirement(player, wish, &player.user));
                    // With an empty list the room stays bare, and a bare room need not meet what
                    // its design is used for.
                    if (!furniture->empty())
                        CHECK(room->IsMeetRequirement(player, design->usageRequirementString, &player.user));
                }
            }
    });
}

TEST_CASE_FIXTURE(Host, "tenants have something to wish for in the smallest rooms, too") {
    ann.Get("xp", 5'000);
    ann.Get("cash", 100'000);
    city.As(ann.userId, [&](Player& player) {
        for (const auto& design : player.GetDesigns().buildings.FindAll(CanBeLet)) {
            MakeRoom(design->buildingDesignId, 4);
            // If nothing can meet the design's requirement, the room is left empty and must still
            // offer wishes.
            Put(player, FurnitureFor(player, *room, design->usageRequirementString).value_or(Furniture()));
            const auto wishes = PossibleWishes(player, *room);
            CAPTURE(design->buildingDesignId.str());
            // Designs of level 1 and 2 need at least one possible wish, those from level 3 on at
            // least five.
            CHECK(wishes.size() >= (design->level < 3 ? 1 : 5));
        }
    });
}

TEST_CASE_FIXTURE(Host, "a wish that nothing in the stores can grant any more is forgotten, unless it is met") {
    // The same three wishes go into two designs, and a different one survives in each. The id
    // "unheardof" belongs to no survivor in either.
    for (const auto& [design, left] : {std::pair{"loft", "runabout"}, {"museum1", "firesidetales"}}) {
        MakeRoom(design, 4);
        room->ongoingTenantEventDesignIds = {"firesidetales", "runabout", "unheardof"};
        city.store.Put(*room);
        CHECK(ann.LogIn()->divisions.Get()[0]->ongoingTenantEventDesignIds.Get() == std::vector<Text>{left});
    }

    city.As(ann.userId, [&](Player& player) {
        // The other half of the title: with these two pieces in place, the wish "muse" is still
        // there after the login. MakeRoom below leaves the furniture alone.
        Put(player, {player.GetDesigns().items.FindById("crown"), player.GetDesigns().items.FindById("sofa")});
    });
    MakeRoom("loft", 4);
    room->ongoingTenantEventDesignIds = {"muse"};
    city.store.Put(*room);
    CHECK(ann.LogIn()->divisions.Get()[0]->ongoingTenantEventDesignIds.size() == 1);

    MakeRoom("apartment1", 4);
    room->buildingItems = Empty;
    room->ongoingTenantEventDesignIds = {"properoven"};
    room->divisionSubLevel = 5;
    city.store.Put(*room);
    ann.Get("xp", 100);
    ann.Get("armchair", 1);
    // From here on the change comes from the player's own requests rather than from a login: an
    // armchair is moved in, then the design is changed, and the answer to that must no longer list
    // the old wish.
    ann.Do(api::transferUserItems, "{'divisionId':'tower-2-1','toDivisionItemList':[{'userItemId':'" +
                                       ann.StackOf("armchair") + "','count':1}]}");
    const auto flat =
        ann.Do(api::changeDivisionBuildingDesign, "{'divisionId':'tower-2-1','buildingDesignId':'onebedflat'}")
            ->updatedDivision;
    CHECK(flat->ongoingTenantEventDesignIds.empty());
}

TEST_CASE_FIXTURE(Host, "the nearest store sells what tenants wish for by name") {
    const std::string store = city.At(PlayableType::GROCERY_STORE) + "'x':0}";
    // Five visits, at 0, 13, 26, 39 and 52 hours from the start.
    for (int visit = 0; visit < 5; ++visit, city.now += 13h) {
        std::set<std::string, std::less<>> offered;
        // The list is copied out first. Looping over the whole expression could leave the loop
        // with a list whose answer is already gone.
        const auto offer = ann.Do(api::queryStoreDetail, store)->playableStore->sellingItems;
        for (const auto& item : offer) offered.insert(item->itemDesignId.str());
        city.As(ann.userId, [&](Player& player) {
            MakeRoom("loft", 4);
            // Set anew at each visit: a date fixed at the start would have passed by the third
            // visit, at 26 hours.
            room->tenantLeavingDate = city.now + 24h;
            for (const auto& wish : PossibleWishes(player, *room)) {
                const std::string text = wish->tenantDivisionEventDesign->divisionTargetRequirementString.str();
                // Only the "count" statements of a wish name an item. The second part of the body,
                // split at colons, is the design id that the store must have on offer.
                for (const std::string& statement : FindStatements(text, "count")) {
                    const std::string named = StatementBody(statement, "count");
                    CHECK_MESSAGE(offered.contains(Split(named, ":")[1]), named);
                }
            }
        });
    }
}

TEST_CASE_FIXTURE(Host, "upgrades that the player may not make are not wished for") {
    MakeRoom("loft", 4);
    // Both calls use the same room and the same sofa, so experience is the only thing that can
    // change the result.
    const auto hasUpgrade = [&](int64_t xp) {
        ann.Get("xp", xp);
        bool has = false;
        city.As(ann.userId, [&](Player& player) {
            Put(player, {player.GetDesigns().items.FindById("sofa")});
            has = std::ranges::any_of(PossibleWishes(player, *room),
                                      [](const auto& wish) { return wish->tenantEventDesignId == "freshpaint"; });
        });
        return has;
    };
    CHECK(!hasUpgrade(1));
    CHECK(hasUpgrade(5'000));
}

TEST_CASE_FIXTURE(Host, "another tenant joins in when one has a wish, and when one is granted") {
    for (const int floor : {3, 4}) {
        ann.Buy(floor);
        ann.Let(floor, floor == 3 ? "knitter" : "courier");
    }
    // The rooms in the order that players know, with the number of their wishes.
    const auto wishes = [&] {
        const auto rooms = ann.LogIn()->divisions;
        std::string all;
        for (const auto& one : rooms)
            all += one->divisionId.str() + ':' + std::to_string(one->ongoingTenantEventDesignIds.size()) + ' ';
        return all;
    };
    // The asking room gets its wish and one neighbour joins in, but not both: the third room still
    // has none.
    ann.Do(api::tryGetTenantEvent, "{'divisionId':'tower-2-1'}");
    CHECK(wishes() == "tower-2-1:1 tower-3-1:1 tower-4-1:0 ");

    city.now += 11min;
    // The variable now stands for another room, read afresh because the request above has changed
    // what is stored.
    room = city.store.Find<ZVDivision>("tower-3-1");
    room->ongoingTenantEventDesignIds = {"freshpaint"};
    room->divisionSubLevel = 2;
    city.store.Put(*room);
    ann.Do(api::completeTenantEvent, "{'divisionId':'tower-3-1','eventDesignid':'freshpaint'}");
    // The granted wish is gone, the third room has gained one, and the first keeps the one it had.
    CHECK(wishes() == "tower-2-1:1 tower-3-1:0 tower-4-1:1 ");
}
