/*
 * Links newly arrived locations into small groups and picks the cosmetics that a store shows. For
 * the links, locations are split by S2 cell and type, and each group takes the place id of its
 * first member as linkedToPlaceId. The links are written into the shared location objects
 * themselves, so nothing is returned. The store searches filter by cosmetic type and design tag
 * and sort what they find by id.
 */
#include "model/map/playable_location.h"

#include <algorithm>

#include "base/texts.h"
#include "base/url_parameters.h"
#include "design/costs/cost_reward.h"
#include "design/costs/cost_reward_string.h"
#include "design/tables/cosmetic_design.h"
#include "model/rule_context.h"
#include "model/user/user.h"

namespace game {
namespace {

using Locations = std::vector<Ref<ZVPlayableLocation>>;

constexpr size_t largestGroup = 5;
// About 550 metres from north to south.
constexpr double groupRadius = 0.005;  // degrees

// A location without a centre point is near nothing.
bool IsNear(const ZVPlayableLocation& a, const ZVPlayableLocation& b) {
    return a.centerPoint && b.centerPoint && a.centerPoint->DistanceTo(*b.centerPoint) < groupRadius;
}

// Takes the first location and those near it out of the list and links them to it.
void LinkFirstGroup(Locations& left) {
    // A copy, not a reference, as erase_if moves the elements while it runs. The head matches
    // itself even without a centre point, so each call takes out at least one location and the
    // loop in Link ends. Of seven that lie close together, five go now and two are left for the
    // next group.
    const auto head = left.front();
    size_t linked = 0;
    std::erase_if(left, [&](const auto& location) {
        if (linked == largestGroup || (location != head && !IsNear(*head, *location))) return false;
        location->linkedToPlaceId = head->googlePlaceId;
        return bool(++linked);
    });
}

// Those of one cell and one type.
void Link(Locations locations) {
    // Up to five stay single, each linked to itself, however close they are.
    if (locations.size() <= largestGroup)
        for (const auto& location : locations) location->linkedToPlaceId = location->googlePlaceId;
    else
        while (!locations.empty()) LinkFirstGroup(locations);
}

Locations Select(const Locations& all, uint64_t s2CellId, PlayableType type) {
    Locations selected;
    std::copy_if(all.begin(), all.end(), std::back_inserter(selected), [&](const auto& location) {
        const auto& types = location->types;
        return location->s2CellId == s2CellId && std::find(types.begin(), types.end(), type) != types.end();
    });
    return selected;
}

std::string_view TagOf(GenderType gender) {
    switch (gender) {
        case GenderType::Male: return "male";
        case GenderType::Female: return "female";
        default: return "unknown";
    }
}

std::string_view TagOf(SubCosmeticType type) {
    switch (type) {
        case SubCosmeticType::Eyeshadow: return "eyeshadow";
        case SubCosmeticType::Blush: return "blush";
        case SubCosmeticType::Lipstick: return "lipstick";
        case SubCosmeticType::HairColor: return "haircolor";
        case SubCosmeticType::EyeColor: return "eyecolor";
        case SubCosmeticType::BeardStyle: return "beardstyle";
        case SubCosmeticType::BeardColor: return "beardcolor";
    }
    return {};
}

std::vector<Ref<ZVStoreCosmetic>> Select(const RuleContext& context, const List<ZVStoreCosmetic>& cosmetics,
                                         CosmeticType type, std::string_view tag) {
    std::vector<Ref<ZVStoreCosmetic>> selected;
    for (const auto& cosmetic : cosmetics) {
        const auto design = cosmetic ? cosmetic->zvCosmeticDesign(context) : nullptr;
        if (design && design->cosmeticType == type && design->HasDesignTag(tag)) selected.push_back(cosmetic);
    }
    std::stable_sort(selected.begin(), selected.end(), [](const auto& a, const auto& b) {
        return a->cosmeticDesignId.str() < b->cosmeticDesignId.str();
    });
    return selected;
}

}  // namespace

std::string ZVPlayableLocation::PhotoUrl(std::string_view assetUrl) const {
    // No slash is put in between, so assetUrl has to end with one.
    return std::string(assetUrl) + "PlayableLocationPhoto/" + PercentEncoded(googlePlaceId);
}

void ZVPlayableLocation::ArrangePlaybleLinks(const List<ZVPlayableLocation>& newLocations) {
    Locations unlinked;
    std::vector<uint64_t> cells;  // each once, in order of appearance
    for (const auto& location : newLocations) {
        // A location that already has a link keeps it and takes no place in the new groups.
        if (!location || !location->linkedToPlaceId.empty()) continue;
        unlinked.push_back(location);
        if (std::find(cells.begin(), cells.end(), location->s2CellId) == cells.end())
            cells.push_back(location->s2CellId);
    }
    // The first in the list becomes a group's head, so sorting by id keeps the groups independent
    // of the order of arrival.
    std::stable_sort(unlinked.begin(), unlinked.end(),
                     [](const auto& a, const auto& b) { return a->googlePlaceId.str() < b->googlePlaceId.str(); });
    for (const uint64_t cell : cells) {
        // Shopping goes first, as the second call overwrites the links of the first.
        Link(Select(unlinked, cell, PlayableType::SHOPPING));
        Link(Select(unlinked, cell, PlayableType::GROCERY_STORE));  // who is both belongs to this group
    }
}

void ZVStoreItem::UpdateQuantity(int32_t count) {
    quantity = count;
    // Raised here and not by the field itself, so a direct write to quantity leaves the version as
    // it was.
    ++ModelVersion;
}

Ref<CostRewardObject> ZVStoreCosmetic::Cost(const RuleContext& context) const {
    return CostRewardStringHelper::ExtractFromString(context, costString);
}

std::vector<Ref<ZVStoreCosmetic>> ZVPlayableStore::FindStoreCosmeticsByType(const RuleContext& context,
                                                                            CosmeticType cosmeticType) const {
    const ZVUser* user = context.CurrentUser();
    // Without a user the tag is "unknown", so only designs with that tag are found.
    return Select(context, sellingCosmeticDesigns, cosmeticType, TagOf(user ? user->genderType : GenderType::Unknown));
}

std::vector<Ref<ZVStoreCosmetic>> ZVPlayableStore::FindStoreCosmeticsBySubType(const RuleContext& context,
                                                                               CosmeticType cosmeticType,
                                                                               SubCosmeticType subCosmeticType) const {
    // The tag comes from the sub type here; the player's gender plays no part.
    return Select(context, sellingCosmeticDesigns, cosmeticType, TagOf(subCosmeticType));
}

}  // namespace game
