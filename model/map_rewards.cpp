/*
 * Draws what the small games on the map pay, so that the same keys, candidates and rate give the
 * same result wherever the draw is made. Each game turns its two keys into a seed and passes it to
 * Draw, which first decides whether anything is won and then picks by weight. The tree-cutting
 * game narrows the candidates beforehand, and the tree-tapping game wraps the drawn item in a
 * dropping.
 */
#include "model/map_rewards.h"

#include "base/numbers.h"
#include "base/random.h"
#include "design/item_design.h"
#include "design/spirit_design.h"
#include "model/droppings.h"
#include "model/lists.h"
#include "model/rule_context.h"

namespace game {
namespace {

constexpr int32_t seedMix = 0x2F6B1D47;  // any number, as long as the server has the same
constexpr std::chrono::minutes treeDropLifetime{5};

// Only the low 32 bits of the time count: 4294967297 enters as 1. WrapAdd does the sum because
// signed overflow is undefined with a plain plus.
int32_t Seed(int32_t randomKey, int64_t timeKey) { return WrapAdd(randomKey, static_cast<int32_t>(timeKey)) ^ seedMix; }

template <class Row> Ref<const Row> Draw(int32_t seed, const Rows<Row>& candidates, double baseRate) {
    SeededRandom random(seed);
    // This roll must stay ahead of the weighted draw, since both take from the same random
    // sequence and swapping them would change the results. A rate of 0.3 wins on rolls up to and
    // including 0.3.
    if (baseRate < random.NextDouble()) return nullptr;
    const auto weight = [](const auto& row) { return row->droppingWeight; };
    const auto* drawn = base::ListExtensions::RandomElementByWeight(candidates, weight, random);
    // Drawing no row is treated like losing the roll.
    return drawn ? *drawn : nullptr;
}

}  // namespace

Ref<const ZVItemDesign> RobTruckGame::GenerateRobTruckReward(int32_t randomKey, int64_t timeKey,
                                                             const Rows<ZVItemDesign>& candidates, double baseRate) {
    return Draw(Seed(randomKey, timeKey), candidates, baseRate);
}

Ref<const ZVSpiritDesign> CutTreeMiniGame::GenerateCutTreeReward(int32_t randomKey, int64_t timeKey,
                                                                 const Rows<ZVSpiritDesign>& spirits, double baseRate) {
    // Filtered before the draw, so the weights of other spirits do not lower the chances of these.
    const auto inTrees = Select(spirits, [](const auto& spirit) { return spirit.HasDesignTag("forcuttree"); });
    return Draw(Seed(randomKey, timeKey), inTrees, baseRate);
}

Ref<ZVDropping> TapTreeMiniGame::GenerateTapTreeDropping(const RuleContext& context, int32_t randomKey, int64_t timeKey,
                                                         const Rows<ZVItemDesign>& candidates,
                                                         Ref<ZVLocation> treeLocation, double baseRate) {
    // Checked before anything is drawn, because the cell id below is read through this reference.
    if (!treeLocation) {
        context.Report({"tree location must be provided in TapTreeMiniGame.GenerateTapTreeDropping"});
        return nullptr;
    }
    const int32_t seed = Seed(randomKey, timeKey);
    const auto item = Draw(seed, candidates, baseRate);
    if (!item) return nullptr;
    DroppingItemInfo info;
    info.itemDesignId = item->itemDesignId;
    info.countPerPickup = 1;
    auto drop = std::make_shared<ZVDropping>();
    // The id is the seed itself, so a repeat of the draw with the same keys names the drop
    // identically.
    drop->droppingId = std::to_string(seed);
    drop->additionalObjectJson = ToJson(info);
    drop->droppingType = DroppingType::Item;
    drop->droppingScopeType = DroppingScopeType::ToIndividual;
    drop->quantity = 1;
    drop->createDate = context.UtcNow();
    drop->expiredDate = context.UtcNow() + treeDropLifetime;
    // The cell must be read before the next line moves the location away and leaves treeLocation
    // null.
    drop->regionCellId = treeLocation->GetS2CellId();
    drop->location = std::move(treeLocation);
    return drop;
}

}  // namespace game
