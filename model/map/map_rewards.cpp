/*
 * Draws rewards for three map games from a seed made of a random key and a time key, so that the
 * same keys, candidates and rate lead to the same reward again. Each game pairs a generating
 * method with a checking one, which draws anew with the current key, then with the previous one,
 * and compares the result with the claim. Truck and tree-cutting rewards are picked by weight,
 * tapped-tree drops by weight or from the front of a queue. The queue variant also obeys a daily
 * limit, whose count is read here but not raised.
 */
#include "model/map/map_rewards.h"

#include <random>

#include "base/numbers.h"
#include "base/random.h"
#include "base/repeatable_run.h"
#include "design/config/default_config.h"
#include "design/config/player_defaults.h"
#include "design/designs.h"
#include "design/tables/item_design.h"
#include "design/tables/spirit_design.h"
#include "model/lists.h"
#include "model/map/droppings.h"
#include "model/rule_context.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"

namespace game {
namespace {

constexpr int32_t seedMix = 0x2F6B1D47;  // any number, as long as the server has the same
constexpr std::chrono::minutes treeDropLifetime{5};

// Only the low 32 bits of timeKey count: with randomKey 5 and timeKey 4294967298 the cast gives 2,
// and 7 goes into the XOR. Changing any step here changes every reward drawn from the same keys.
int32_t Seed(int32_t randomKey, int64_t timeKey) { return WrapAdd(randomKey, static_cast<int32_t>(timeKey)) ^ seedMix; }

// Takes one number from the generator, so whatever is drawn afterwards depends on this call having
// come first. A rate of 0.3 wins on 0.3 or less.
bool IsLucky(SeededRandom& random, double baseRate) { return baseRate >= random.NextDouble(); }

template <class Row> Ref<const Row> Draw(int32_t seed, const Rows<Row>& candidates, double baseRate) {
    SeededRandom random(seed);
    // Luck is rolled before the weighted pick, from the same generator. Swapping the two would
    // give other rewards for the same seed and break agreement with whoever drew in this order.
    if (!IsLucky(random, baseRate)) return nullptr;
    const auto weight = [](const auto& row) { return row->droppingWeight; };
    const auto* drawn = base::ListExtensions::RandomElementByWeight(candidates, weight, random);
    return drawn ? *drawn : nullptr;
}

// Hands out what `generate` wins with one of the keys, the current one first.
template <class Won, class Generate, class Match>
bool Repeat(int32_t previousRandomKey, int32_t randomKey, const Generate& generate, const Match& isClaimed, Won& won) {
    won = generate(randomKey);
    if (isClaimed(won)) return true;
    // A negative previous key means that there is none, so nothing is generated for it. With keys
    // -1 and 7 only 7 is tried.
    won = previousRandomKey < 0 ? nullptr : generate(previousRandomKey);
    if (previousRandomKey >= 0 && isClaimed(won)) return true;
    // A draw that does not match the claim must not reach the caller, so won is null whenever the
    // result is false.
    won = nullptr;
    return false;
}

template <class Row> auto HasId(const Text& id) {
    // The lambda keeps a reference to id, so it must not outlive the caller's Text. A null row,
    // which an unlucky draw yields, is compared without being dereferenced.
    return [&id](const Ref<const Row>& row) { return (row ? row->ModelId() : "") == id.str(); };
}

Ref<ZVDropping> LieUnderTree(const RuleContext& context, Text id, const ZVItemDesign& item,
                             const Ref<ZVLocation>& treeLocation) {
    DroppingItemInfo info;
    info.itemDesignId = item.itemDesignId;
    info.countPerPickup = 1;
    auto drop = std::make_shared<ZVDropping>();
    drop->droppingId = std::move(id);
    // The payload has to be a DroppingItemInfo, because the type Item makes droppingDeisng read it
    // as one. The weighted check also compares this JSON as text.
    drop->additionalObjectJson = ToJson(info);
    drop->droppingType = DroppingType::Item;
    drop->droppingScopeType = DroppingScopeType::ToIndividual;
    drop->quantity = 1;
    drop->createDate = context.UtcNow();
    drop->expiredDate = context.UtcNow() + treeDropLifetime;
    // Dereferenced without a test: callers must have passed the location through IsLocated.
    drop->regionCellId = treeLocation->GetS2CellId();
    drop->location = treeLocation;
    return drop;
}

bool IsLocated(const RuleContext& context, const Ref<ZVLocation>& treeLocation) {
    if (!treeLocation) context.Report({"tree location must be provided in TapTreeMiniGame.GenerateTapTreeDropping"});
    return treeLocation != nullptr;
}

bool HasEnoughForToday(const RuleContext& context, const ZVUser& player) {
    // Reaching the limit is enough: with 10 a day, a count of 10 stops further drops. A player
    // without dailyResetData counts as having had none.
    return player.dailyResetData &&
           player.dailyResetData->tapTreeRewardCount >= context.Config().userDefault->tapTreeRewardCountPerDay;
}

Text NewGuid() {
    static std::mt19937 random(base::FreshSeed());
    constexpr std::string_view digits = "0123456789abcdef";
    std::string guid = "xxxxxxxx-xxxx-4xxx-8xxx-xxxxxxxxxxxx";
    // Only the 30 x places become random; the fixed 4 and 8 mark a version 4 UUID. The 16 digits
    // divide the generator's 32-bit range evenly, so none is favoured.
    for (char& digit : guid)
        if (digit == 'x') digit = digits[random() % digits.size()];
    return guid;
}

}  // namespace

// ---- Robbing a truck

Ref<const ZVItemDesign> RobTruckGame::GenerateRobTruckReward(int32_t randomKey, int64_t timeKey,
                                                             const Rows<ZVItemDesign>& candidates, double baseRate) {
    return Draw(Seed(randomKey, timeKey), candidates, baseRate);
}

bool RobTruckGame::IsRobTruckRewardValid(int32_t previousRandomKey, int32_t randomKey, int64_t timeKey,
                                         const Text& itemDesignId, const Rows<ZVItemDesign>& candidates,
                                         double baseRate, Ref<const ZVItemDesign>& reward) {
    // The candidates and the rate must be those of the original draw, since other weights can turn
    // the same key into another item.
    const auto generate = [&](int32_t key) { return GenerateRobTruckReward(key, timeKey, candidates, baseRate); };
    return Repeat(previousRandomKey, randomKey, generate, HasId<ZVItemDesign>(itemDesignId), reward);
}

// ---- Chopping a tree

Ref<const ZVSpiritDesign> CutTreeMiniGame::GenerateCutTreeReward(int32_t randomKey, int64_t timeKey,
                                                                 const Rows<ZVSpiritDesign>& spirits, double baseRate) {
    // Filtering comes before the draw, so spirits without the tag add no weight. Select also drops
    // null rows, which the weight function would dereference, and keeps the order.
    const auto inTrees = Select(spirits, [](const auto& spirit) { return spirit.HasDesignTag("forcuttree"); });
    return Draw(Seed(randomKey, timeKey), inTrees, baseRate);
}

bool CutTreeMiniGame::IsCutTreeRewardValid(int32_t previousRandomKey, int32_t randomKey, int64_t timeKey,
                                           const Text& spiritDesignId, const Rows<ZVSpiritDesign>& spirits,
                                           double baseRate, Ref<const ZVSpiritDesign>& reward) {
    const auto generate = [&](int32_t key) { return GenerateCutTreeReward(key, timeKey, spirits, baseRate); };
    return Repeat(previousRandomKey, randomKey, generate, HasId<ZVSpiritDesign>(spiritDesignId), reward);
}

// ---- Tapping a tree

Ref<ZVDropping> TapTreeMiniGame::GenerateTapTreeDropping(const RuleContext& context, int32_t randomKey, int64_t timeKey,
                                                         const Rows<ZVItemDesign>& candidates,
                                                         Ref<ZVLocation> treeLocation, double baseRate) {
    if (!IsLocated(context, treeLocation)) return nullptr;
    const int32_t seed = Seed(randomKey, timeKey);
    const auto item = Draw(seed, candidates, baseRate);
    // The seed itself becomes the id, so a repeated draw with the same keys gives the same
    // droppingId, which the check relies on.
    return item ? LieUnderTree(context, std::to_string(seed), *item, treeLocation) : nullptr;
}

bool TapTreeMiniGame::IsTapTreeDroppingValid(const RuleContext& context, int32_t previousRandomKey, int32_t randomKey,
                                             int64_t timeKey, const ZVDropping& clientDropping,
                                             const Rows<ZVItemDesign>& candidates, double baseRate,
                                             Ref<ZVDropping>& dropping) {
    const auto generate = [&](int32_t key) {
        return GenerateTapTreeDropping(context, key, timeKey, candidates, clientDropping.location, baseRate);
    };
    // The id stands for the seed and the JSON for the item, so both must agree. Dates are not
    // compared: each redraw reads the clock anew, and the dropping handed back lives five minutes
    // from the check.
    const auto isClaimed = [&](const Ref<ZVDropping>& drop) {
        return drop && drop->droppingId == clientDropping.droppingId &&
               drop->additionalObjectJson == clientDropping.additionalObjectJson;
    };
    return Repeat(previousRandomKey, randomKey, generate, isClaimed, dropping);
}

// ---- Tapping a tree, with a queue

Ref<const ZVItemDesign> TapTreeMiniGame::GenerateTapTreeRewardItemDesign(const RuleContext& context, int32_t randomKey,
                                                                         int64_t timeKey, const List<Text>& queue,
                                                                         double baseRate) {
    SeededRandom random(Seed(randomKey, timeKey));
    // The seed decides only whether the player wins; what is won is the front of the queue. The
    // queue is left as it is, so a second win gives the same item until the caller advances it.
    if (queue.empty() || !IsLucky(random, baseRate)) return nullptr;
    return context.GetDesigns().items.FindById(queue.Get().front());
}

Ref<ZVDropping> TapTreeMiniGame::GenerateTapTreeDropping(const RuleContext& context, int32_t randomKey, int64_t timeKey,
                                                         const List<Text>& queue, Ref<ZVLocation> treeLocation,
                                                         const ZVUser& player, double baseRate) {
    // The daily limit is tested first, so a player who has reached it gets null without a report
    // about a missing location.
    if (HasEnoughForToday(context, player) || !IsLocated(context, treeLocation)) return nullptr;
    const auto item = GenerateTapTreeRewardItemDesign(context, randomKey, timeKey, queue, baseRate);
    // This id is new on every call and cannot be redrawn, which is why the matching check compares
    // item ids instead.
    return item ? LieUnderTree(context, NewGuid(), *item, treeLocation) : nullptr;
}

bool TapTreeMiniGame::IsTapTreeDroppingValid(const RuleContext& context, int32_t previousRandomKey, int32_t randomKey,
                                             int64_t timeKey, const Text& itemDesignId, const List<Text>& queue,
                                             double baseRate, const ZVUser& player, Ref<const ZVItemDesign>& reward) {
    reward = nullptr;
    // The check must run before the claimed reward is counted: with a limit of 10, raising the
    // count from 9 to 10 first would refuse the tenth.
    if (HasEnoughForToday(context, player)) return false;
    // Both keys can win only the same front item, so the previous one merely gives the luck roll a
    // second chance.
    for (const int32_t key : {randomKey, previousRandomKey}) {  // here a previous one counts whatever its sign
        reward = GenerateTapTreeRewardItemDesign(context, key, timeKey, queue, baseRate);
        if (HasId<ZVItemDesign>(itemDesignId)(reward)) return true;
    }
    // The last round may have won an item other than the claimed one, which must not be handed out
    // with false.
    reward = nullptr;
    return false;
}

}  // namespace game
