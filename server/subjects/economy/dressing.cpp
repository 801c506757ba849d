// The player's look, and the stores that sell its parts.
#include "api/property/playable_location_service.h"
#include "base/compare.h"
#include "base/game_time.h"
#include "design/config/player_defaults.h"
#include "design/costs/cost_reward_string.h"
#include "design/names/vocabulary.h"
#include "model/map/playable_location.h"
#include "model/user/look_parts.h"
#include "server/city/venues.h"
#include "server/subjects.h"

namespace server {
namespace {

// The look is measured as JSON text, not by its number of parts. The cart limit counts ids as
// sent, including duplicates and designs already owned.
constexpr size_t kLongestLook = 4000, kLargestCart = 20;

// Accessories are recognised by a tag on the design, whereas the parts from LookParts decide
// through Takes. Wear checks both groups with the same function.
constexpr std::pair<Text UserLookConfig::*, std::string_view> kAccessories[] = {
    {&UserLookConfig::hatDesignId, CosmeticSpecialTags::Hat},
    {&UserLookConfig::watchDesignId, CosmeticSpecialTags::Watch},
    {&UserLookConfig::earringsDesignId, CosmeticSpecialTags::Earrings},
};

bool Owns(const Player& player, const Text& designId) {
    return Contains(player.saved->cosmeticUnlocks->unlockDesignIds, designId);
}

// Records the design in the saved unlocks and in the changes reported to the client. It does not
// look for duplicates, so callers ask Owns first.
void Unlock(Player& player, const Text& designId) {
    player.saved->cosmeticUnlocks->unlockDesignIds.Edit().push_back(designId);
    player.changes->newUnlockedCosmeticDesignIds.Edit().push_back(designId);
}

// A new player gets for nothing what the first wardrobe offers. What is worn already may stay on.
template <class Fits>
void RequireWearable(Player& player, const UserLookConfig& look, Text UserLookConfig::* field, Fits fits) {
    const Text& designId = look.*field;
    // An empty field needs no design, and a part that stays on is accepted without a look at
    // ownership or tags.
    if (designId.empty() || designId == (*player.user.GetUserLookConfig()).*field) return;
    const auto design = player.GetDesigns().cosmetics.FindById(designId);
    // Ownership alone is not enough: the design has to fit this very field, or an owned hat could
    // be sent as a watch.
    Require(design && fits(*design), "That cannot be worn there.");
    if (Owns(player, designId)) return;
    Require(player.user.IsNewUser() && design->HasDesignTag(CosmeticSpecialTags::Onboarding),
            "You do not own all of this outfit.");
    // From here on the design counts as owned, so it can be taken off and put on again once the
    // player is no longer new.
    Unlock(player, designId);
}

// Gives what the new face costs.
Ref<CostRewardObject> Wear(Player& player, const Ref<UserLookConfig>& look) {
    Require(look && ToJson(*look).size() <= kLongestLook, "userLookConfig is required");
    Require(HasSoundShape(*look), "There is no such face.");
    Require(look->skinColorRGBString.empty() || ReadSkinText(look->skinColorRGBString), "There is no such skin.");
    for (const LookPart& part : LookParts())
        RequireWearable(player, *look, part.field, [&](const auto& design) { return part.Takes(design); });
    for (const auto& part : kAccessories)
        RequireWearable(player, *look, part.first,
                        [&](const auto& design) { return design.HasDesignTag(part.second); });

    const ZVUserDefault& defaults = *player.Config().userDefault;
    // Must be worked out before the next statement replaces the stored look; afterwards the new
    // look would be compared with itself and no fee would ever be due.
    const bool isDue = !player.user.IsNewUser() && IsReshaped(*look, *player.user.GetUserLookConfig());
    player.user.SetUserLookConfig(look);
    player.user.GiveDefaultForMissiongParts(defaults);
    // An empty cost rather than null, because TakeLook and Buy dereference the result without
    // asking.
    if (!isDue) return std::make_shared<CostRewardObject>();
    return CostRewardStringHelper::ExtractFromString(player, defaults.changeUserLookingCostString);
}

// Splits the lists between the two kinds of store: these three belong to the clothing store, all
// other parts to the hairdresser.
bool IsClothing(CosmeticType type) {
    return type == CosmeticType::Shirt || type == CosmeticType::Pant || type == CosmeticType::Shoes;
}

// Two thirds of each of its lists, the same for everybody who comes to that place on that day.
Rows<ZVCosmeticDesign> OfferOf(const Player& player, uint64_t s2CellId, const Text& googlePlaceId) {
    const atlas::Venue venue = VenueInReach(player, s2CellId, googlePlaceId);
    Require(IsDressingStore(venue), "This is neither a clothing store nor a hairdresser.");
    const bool sellsClothing = PlayableTypeOf(venue) == PlayableType::SHOPPING;
    // The offer is not stored anywhere. QueryStore and Buy each work it out again, and they agree
    // because the seed depends on nothing but the place and the UTC day. Anything else in the
    // seed, such as the player, would let a store refuse what it has just shown.
    SeededRandom random(
        CompareExtension::GetDeterministicHashCode(googlePlaceId.str() + DateTimeHelper::ToUtcDayId(player.call.now)));
    Rows<ZVCosmeticDesign> offer;
    for (const LookPart& part : LookParts()) {
        auto list = ZVCosmeticDesign::FindByType(player, part.type);
        std::erase_if(list, [&](const auto& design) {
            return !part.Takes(*design) || !design->HasDesignTag(CosmeticSpecialTags::StoreSellable);
        });
        ListExtensions::Shuffle(list, random);
        // Keeps the front of the shuffled list, two thirds rounded to the nearest whole: 1 stays
        // 1, 2 becomes 1, 3 becomes 2, 5 becomes 3. A list that is not empty therefore keeps at
        // least one design.
        list.resize((2 * list.size() + 1) / 3);
        // Lists this store does not sell are shuffled all the same and then dropped. Skipping them
        // earlier would leave the shared random sequence at another point and change the lists
        // that follow.
        if (IsClothing(part.type) == sellsClothing) offer.insert(offer.end(), list.begin(), list.end());
    }
    return offer;
}

void QueryStore(Player& player, const QueryStoreDetailRequest& request, QueryStoreDetailResponse& answer) {
    CountVisit(player, VenueInReach(player, request.s2CellId, request.googlePlaceId));
    answer.playableStore = std::make_shared<ZVPlayableStore>();
    // The next UTC midnight, when the day in the seed changes and with it the offer.
    answer.playableStore->expiredDate =
        UtcTime(std::chrono::floor<std::chrono::days>(player.call.now) + std::chrono::days(1));
    for (const auto& design : OfferOf(player, request.s2CellId, request.googlePlaceId)) {
        const auto cosmetic = std::make_shared<ZVStoreCosmetic>();
        cosmetic->cosmeticDesignId = design->cosmeticDesignId;
        cosmetic->costString = design->storePriceCostString;
        answer.playableStore->sellingCosmeticDesigns.Edit().push_back(cosmetic);
    }
}

void Buy(Player& player, const BuyCosmeticAndSaveUserLookingRequest& request,
         BuyCosmeticAndSaveUserLookingResponse& answer) {
    Require(request.cosmeticDesignIds.size() <= kLargestCart, "That is too much at once.");
    const auto offer = OfferOf(player, request.s2CellId, request.googlePlaceId);
    CostRewardObject cost;
    for (const Text& designId : request.cosmeticDesignIds) {
        // Also covers an id that appears twice in the cart: the first pass unlocks it, the second
        // finds it owned and adds no cost.
        if (Owns(player, designId)) continue;
        const auto design = player.GetDesigns().cosmetics.FindById(designId);
        Require(design && std::ranges::count(offer, design), "This store does not sell that today.");
        if (const auto refusal = player.user.VipBuyableCheck(player, *design)) throw Refusal(*refusal);
        cost.Merge(*CostRewardStringHelper::ExtractFromString(player, design->storePriceCostString));
        // Needed before Wear is called below, which refuses parts the player does not own; the new
        // look may contain what is being bought right now.
        Unlock(player, designId);
        player.Did(ObjectiveFlag::UnlockCosmeticDesign);
    }
    // The fee for a changed face joins the price of the goods, so the player pays one sum and must
    // be able to afford both together.
    cost.Merge(*Wear(player, request.newUserLook));
    player.Pay(cost);
    // Read back from the player rather than from the request, because Wear has filled in missing
    // parts by then.
    answer.newUserLook = Clone(*player.user.GetUserLookConfig());
}

void SetLook(Player& player, const SetUserLookingRequest& request, SetUserLookingResponse& answer) {
    TakeLook(player, request.userLookConfig);
    answer.userLookConfig = Clone(*player.user.GetUserLookConfig());
}

}  // namespace

void TakeLook(Player& player, const Ref<UserLookConfig>& look) { player.Pay(*Wear(player, look)); }

void AddDressingOperations(Operations& operations) {
    operations.Add(api::setUserLooking, SetLook);
    // Both requests share one handler, so changing the look in a store follows the same rules and
    // costs the same as elsewhere.
    operations.Add(api::setUserLookingInDressingStore, SetLook);
    operations.Add(api::queryDressingStoreDetail, QueryStore);
    operations.Add(api::buyCosmeticFromDressingStore, Buy);
}

}  // namespace server
