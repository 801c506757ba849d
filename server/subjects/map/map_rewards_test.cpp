/*
 * Plays the client's side of the three street games against the server. Streets takes the random
 * key from a heartbeat and searches for a moment at which the game pays, using the same generator
 * functions, tables and rates as the real draw. The result is a claim in JSON that the cases send
 * once, send again, or send after the key has changed. Comparing the whole state of the city
 * before and after shows whether a claim was paid.
 */
#include "model/map/map_rewards.h"

#include "api/property/droppings_service.h"
#include "api/tasks/mini_game_service.h"
#include "base/repeatable_run.h"
#include "design/config/feature_settings.h"
#include "design/tables/item_design.h"
#include "design/tables/spirit_design.h"
#include "model/map/droppings.h"
#include "server/testing/test_city.h"

using namespace server;

namespace {

// Draws as the client does: from the key that the server has told, at the first moment that wins.
struct Streets {
    // The members depend on their order: the folder gives the path for the run below, and the key
    // at the end needs both the city and Ann to exist.
    TempFolder folder;
    base::RepeatableRun chance{1, folder.path / "clock"};  // else an old claim might win again with a new key
    TestCity city;
    Visitor ann{city, "ann"};
    int32_t key = Beat();

    // Each call may bring a new key, which the server shows in the answer. The member key keeps
    // the first one, so claims made later are still drawn from that.
    int32_t Beat() { return ann.Do(api::heartBeat, "{'location':{'lat':50,'lng':10}}")->randomKey; }

    // Tries moment 0, 1, 2 and so on until the draw returns text, then wraps that text and the
    // moment into a request. It runs inside the city because the draws need a Player, and it would
    // not end if nothing could ever win.
    template <class Draw> std::string Win(const Draw& draw) {
        std::string claim;
        city.As(ann.userId, [&](Player& player) {
            for (int32_t moment = 0; claim.empty(); ++moment)
                if (const std::string won = draw(player, moment); !won.empty())
                    claim = "{'datetimeRandomKey':" + std::to_string(moment) + "," + won + "}";
        });
        return claim;
    }
    std::string Loot() {
        return Win([&](Player& player, int32_t moment) {
            const auto loot =
                RobTruckGame::GenerateRobTruckReward(key, moment, ZVItemDesign::ForRobTruckItemDesigns(player),
                                                     player.Config().miniGameConfig->robTruckBaseRate);
            return loot ? "'itemDesignId':'" + loot->itemDesignId.str() + "'" : "";
        });
    }
    std::string Spirit() {
        return Win([&](Player& player, int32_t moment) {
            const auto all = player.GetDesigns().spirits.FindAll([](const auto&) { return true; });
            const auto spirit = CutTreeMiniGame::GenerateCutTreeReward(key, moment, all,
                                                                       player.Config().miniGameConfig->tapTreeBaseRate);
            return spirit ? "'spiritDesignId':'" + spirit->spiritDesignId.str() + "'" : "";
        });
    }
    // The tree stands at 50.0005, about 56 m north of Ann, so the spot is near enough for the
    // server to accept.
    std::string Drop() {
        return Win([&](Player& player, int32_t moment) {
            const auto items =
                player.GetDesigns().items.FindAll([](const auto& item) { return item.HasDesignTag("fortaptree"); });
            const auto drop = TapTreeMiniGame::GenerateTapTreeDropping(player, key, moment, items,
                                                                       std::make_shared<ZVLocation>(50.0005, 10),
                                                                       player.Config().miniGameConfig->tapTreeBaseRate);
            return drop ? "'clientDropping':" + ToJson(*drop) : "";
        });
    }
};

}  // namespace

TEST_CASE_FIXTURE(Streets, "each draw is paid once, also when a heartbeat has just changed the key") {
    // Both claims are drawn before the next beat. Their key is then the previous one, which the
    // server must still honour.
    const std::string loot = Loot(), spirit = Spirit();
    Beat();
    // In the first round each claim changes the city, in the second neither does. The snapshot
    // between the two requests checks each game by itself.
    for (int time = 0; time < 2; ++time) {
        const std::string before = city.Everything();
        ann.Do(api::getRobTruckReward, loot);
        const std::string between = city.Everything();
        ann.Do(api::getCutTreeReward, spirit);
        CHECK((between != before) == (time == 0));
        CHECK((city.Everything() != between) == (time == 0));
    }
    city.As(ann.userId, [](Player& player) {
        // The deed is counted once as well, since CutTree returns before Did when the draw was
        // already paid.
        CHECK(player.saved->deeds.Get().at(std::to_string(int64_t(ObjectiveFlag::PickupSpirit))) == 1);
    });
    // A second beat pushes the claims' key out of both places, so even a draw that once won is now
    // refused.
    Beat();
    CHECK_FALSE(ann.Try(api::getRobTruckReward, loot)->IsSuccess());
    CHECK_FALSE(ann.Try(api::getCutTreeReward, spirit)->IsSuccess());
}

TEST_CASE_FIXTURE(Streets, "what falls from a tree lies there for this player alone, and can be picked up once") {
    const std::string claim = Drop();
    const auto drop = ann.Do(api::generateTapTreeDropping, claim)->dropping;
    // The same claim again must not lay a second drop.
    ann.Do(api::generateTapTreeDropping, claim);
    CHECK(city.announcements.empty());

    const std::string item = drop->GetAdditionalObject<DroppingItemInfo>()->itemDesignId.str();
    // The region sent is the drop's own cell, which PickUp turns into the region around it before
    // searching.
    const std::string pickUp = "{'isSuccess':true,'regionId':" + std::to_string(drop->regionCellId) +
                               ",'droppingItemId':'" + drop->droppingId.str() + "'}";
    CHECK_FALSE(Visitor(city, "bob").Try(api::pickupPrivateDropping, pickUp)->IsSuccess());
    // The second round is a repeat that succeeds but gives nothing, so the count stays at one.
    for (int time = 0; time < 2; ++time) {
        ann.Do(api::pickupPrivateDropping, pickUp);
        CHECK(ann.Count(item) == 1);
    }
}
