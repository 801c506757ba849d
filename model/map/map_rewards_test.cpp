/*
 * Draws rewards for the cut-tree and tap-tree games from fixed keys and holds claims against the
 * same draws. The first case covers which random key a claim may rest on and what is handed out,
 * the second a player's queue with its daily limit. Rates of 1 and -1 make a draw sure to win or
 * to lose, so those checks do not hang on luck.
 */
#include "model/map/map_rewards.h"

#include "design/config/default_config.h"
#include "design/config/player_defaults.h"
#include "design/tables/item_design.h"
#include "design/tables/spirit_design.h"
#include "model/map/droppings.h"
#include "model/testing/test_context.h"
#include "model/user/user_audits.h"

using namespace game;

namespace {

// The spirit with the weight lacks the tag, and the one with the tag has weight 0. A win at rate 1
// thus shows that the tag admits a spirit and that a sole candidate is drawn even at weight 0.
const auto kSpirits =
    TableOf<ZVSpiritDesign>({R"({"spiritDesignId":"free","droppingWeight":5})",
                             R"({"spiritDesignId":"of a tree","droppingWeight":0,"tags":["forcuttree"]})"});
const Rows<ZVSpiritDesign> kAllSpirits = kSpirits.FindAll([](const auto&) { return true; });

}  // namespace

TEST_CASE("a claim is good with the current random key or the one before, and may be for nothing") {
    const struct {
        int32_t previous, current;
        const char* claimed;
        double rate;
        bool isValid, isPaid;
    } cases[] = {{-1, 7, "of a tree", 1, true, true},
                 {-1, 7, "free", 1, false, false},
                 {3, 7, "", 1, false, false},
                 {-1, 7, "of a tree", -1, false, false},
                 {-1, 7, "", -1, true, false}};
    for (const auto& [previous, current, claimed, rate, isValid, isPaid] : cases) {
        // Starts as a spirit, not null, so that the check below proves that a refused claim and a
        // claim of nothing both clear it.
        Ref<const ZVSpiritDesign> spirit = kAllSpirits.front();
        CHECK(CutTreeMiniGame::IsCutTreeRewardValid(previous, current, 40, claimed, kAllSpirits, rate, spirit) ==
              isValid);
        CHECK((spirit != nullptr) == isPaid);
    }
    // At an even chance, some moment wins with the one key and not with the other.
    const auto wins = [](int32_t key, int64_t moment) {
        return CutTreeMiniGame::GenerateCutTreeReward(key, moment, kAllSpirits, .5) != nullptr;
    };
    // The draw is fixed by key and moment, so the moment found here gives the same results below.
    // The search can end only because the two keys draw differently.
    int64_t moment = 0;
    while (!wins(3, moment) || wins(7, moment)) ++moment;
    Ref<const ZVSpiritDesign> spirit;
    CHECK(CutTreeMiniGame::IsCutTreeRewardValid(3, 7, moment, "of a tree", kAllSpirits, .5, spirit));
    // With -1 for the key before, only key 7 is tried, and it loses at this moment.
    CHECK_FALSE(CutTreeMiniGame::IsCutTreeRewardValid(-1, 7, moment, "of a tree", kAllSpirits, .5, spirit));
}

TEST_CASE("a queue of rewards pays its first one, so many times a day") {
    TestContext context;
    context.designs.items = TableOf<ZVItemDesign>({R"({"itemDesignId":"apple"})", R"({"itemDesignId":"kite"})"});
    const auto config = std::make_shared<ZVDefaultConfig>();
    config->userDefault = std::make_shared<ZVUserDefault>();
    config->userDefault->tapTreeRewardCountPerDay = 2;
    context.designs.config = config;
    ZVUser player;
    player.dailyResetData = std::make_shared<ZVDailyResetData>();
    List<Text> queue = Empty;
    queue.Edit() = {"kite", "apple"};
    const auto tree = std::make_shared<ZVLocation>(50, 10);
    for (const int32_t tapped : {1, 2}) {
        // The limit is 2: a count of 1 still pays, a count of 2 does not.
        player.dailyResetData->tapTreeRewardCount = tapped;
        const auto drop = TapTreeMiniGame::GenerateTapTreeDropping(context, 7, 40, queue, tree, player, 1);
        REQUIRE((drop != nullptr) == (tapped == 1));
        if (drop) {
            CHECK(drop->additionalObjectJson == R"({"itemDesignId":"kite","countPerPickup":1})");
            CHECK(drop->droppingId.str().size() == 36);
        }
        Ref<const ZVItemDesign> item;
        CHECK(TapTreeMiniGame::IsTapTreeDroppingValid(context, -1, 7, 40, "kite", queue, 1, player, item) ==
              (tapped == 1));
        // Refused at both counts, as apple is second in the queue.
        CHECK_FALSE(TapTreeMiniGame::IsTapTreeDroppingValid(context, -1, 7, 40, "apple", queue, 1, player, item));
    }
    CHECK_FALSE(TapTreeMiniGame::GenerateTapTreeDropping(context, 7, 40, queue, nullptr, ZVUser(), 1));
    CHECK(context.reports.size() == 1);
}
