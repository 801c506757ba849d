/*
 * Answers basic questions about a room and applies changes to its owner, tenant, gift and design.
 * The queries take designs, items, trucks and other rooms from the RuleContext, since the room
 * itself keeps little more than ids. The Change methods and ResetTenant raise ModelVersion so that
 * screens can follow, while UpdateToSystemHold, ResetDivision and TryFixDesignIssues leave it as
 * it is. TryFixDesignIssues repairs ids that the design tables no longer know, and its result
 * tells the caller whether the record differs from before.
 */
#include "model/division/division.h"

#include <algorithm>

#include "base/translate.h"
#include "design/costs/cost_reward.h"
#include "design/costs/cost_reward_string.h"
#include "design/formulas/tiers.h"
#include "design/tables/building_design.h"
#include "design/tables/drop_design.h"
#include "design/tables/item_design.h"
#include "design/tables/tenant_design.h"
#include "model/division/tenants.h"
#include "model/lists.h"
#include "model/map/delivery_truck.h"
#include "model/rule_context.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

namespace game {

bool ZVDivision::IsOwnedByUser(const RuleContext& context) const {
    const ZVUser* user = context.CurrentUser();
    // Without a current user no room counts as owned, not even one whose ownerId is empty.
    return user && ownerId == user->userId;
}

// Tells whether the design earns rent at all, not whether the room is vacant: a room that is
// already let passes too.
bool ZVDivision::CanHaveTenant(const RuleContext& context) const {
    const auto design = BuildingDesign(context);
    return design && design->rentalCalculator && !design->rentalCalculator->rentalString.empty();
}

Ref<CostRewardObject> ZVDivision::GiftReward(const RuleContext& context) const {
    // Parsed again at each call and for the current user, who need not be the owner.
    // HasTenantGiftReward is the cheaper test for whether there is a gift.
    return CostRewardStringHelper::ExtractFromString(context, giftRewardString, context.CurrentUser());
}

std::vector<Ref<ZVUserItem>> ZVDivision::GetDivisionInventoryItems(const RuleContext& context) const {
    std::vector<Ref<ZVUserItem>> shown;
    for (const auto& item : buildingItems) {
        const auto design = item ? item->ItemDesign(context) : nullptr;
        // Null items and items without a known design are passed over silently. The result shares
        // the items with the room, so a change to one shows in both.
        if (design && design->ShouldShowInInventory()) shown.push_back(item);
    }
    return shown;
}

std::vector<Ref<ZVDeliveryTruck>> ZVDivision::GetDivisionDeliveryTrucks(const RuleContext& context) const {
    return Select(context.AllDeliveryTrucks(), [&](const ZVDeliveryTruck& truck) {
        // The id alone is not enough: a truck bound for another type of target with an equal id
        // would be counted as well.
        return truck.deliveryTargetType == DeliveryTargetType::Division && truck.targetId == divisionId;
    });
}

std::vector<Ref<ZVDivision>> ZVDivision::FindByUserId(const RuleContext& context, std::string_view userId) {
    return Select(context.AllDivisions(), [&](const ZVDivision& room) { return room.ownerId.str() == userId; });
}

void ZVDivision::UpdateToSystemHold() {
    // IsDuzurover compares with this id, so this assignment is what hands the room over. Building
    // design, sub-level and items stay.
    ownerId = SystemHoldOwnerId;
    ownerName = SystemHoldOwnerName;
    ResetDivision();
}

void ZVDivision::ResetDivision() {
    tenantDesignId = {};
    currentTenantFinishedEvents = {};
    ongoingTenantEventDesignIds = {};
    tenantLeavingDate = {};
    boostedModifier = 1;
}

// Narrower than ResetDivision: the boost and the leaving date stay. Lists that are absent remain
// absent, because CurrentTenantFinishedEventDesignIds passes that state on to its callers.
void ZVDivision::ResetTenant() {
    if (!ongoingTenantEventDesignIds.IsAbsent()) ongoingTenantEventDesignIds = Empty;
    if (!currentTenantFinishedEvents.IsAbsent()) currentTenantFinishedEvents = Empty;
    tenantDesignId = "";
    friendTenantUserId = "";
    ++ModelVersion;
}

// MarkDivisionGiftAsCollected clears the same field without raising the version, so use this
// method or ResetTenantGift when a screen has to follow.
void ZVDivision::ChangeTenantGift(Text rewardString) {
    giftRewardString = std::move(rewardString);
    ++ModelVersion;
}

void ZVDivision::ChangeBuildingDesign(Text newBuildingDesignId) {
    buildingDesignId = std::move(newBuildingDesignId);
    ++ModelVersion;
}

// Replaces the modifier and does not multiply it: 1.2 followed by 1.5 leaves 1.5, not 1.8.
void ZVDivision::ChangeBoostedModifier(double modifier) {
    boostedModifier = modifier;
    ++ModelVersion;
}

// Expects the level to reach, not the number of steps: 3 given to a room on level 2 makes it 3.
// The range is up to the caller.
void ZVDivision::ChangeSubLevel(int32_t newSubLevel) {
    divisionSubLevel = newSubLevel;
    ++ModelVersion;
}

Ref<ZVDivision> ZVDivision::CreateDefaultInstance(const RuleContext& context, Text buildingDesignId,
                                                  Ref<ZVPlaceSize> placeSize, Ref<ZVPlaceSize> divisionSize,
                                                  Ref<ZVRoomCard> roomCard, int32_t floorCount,
                                                  int32_t divisionPerFloor) {
    auto division = std::make_shared<ZVDivision>();
    division->divisionId = division->googlePlaceId = division->mapBoxId = "1111";
    division->placeName = Translate("Default");
    division->buildingDesignId = std::move(buildingDesignId);
    division->placeSize = std::move(placeSize);
    division->divisionSize = std::move(divisionSize);
    division->roomCard = std::move(roomCard);
    division->placeTotalFloorCount = floorCount;
    division->placeDivisionPerFloor = divisionPerFloor;
    division->tenantDesignId = "";
    if (const auto location = context.PlayerLocation()) division->location = Clone(*location);
    return division;
}

bool ZVDivision::TryFixDesignIssues(const RuleContext& context,
                                    const Dict<ZVDeletedDesignIdMappingDesign>& deletedDesigns,
                                    const Text& defaultBuildingDesignId) {
    const Designs& designs = context.GetDesigns();
    const auto isDeleted = [&](const Ref<ZVUserItem>& item) {
        return !item || !designs.items.FindById(item->itemDesignId);
    };
    bool changed = false;
    // Tested first so that an intact list is left alone and not reported as changed. Null entries
    // count as deleted: a known item, a null and an unknown item leave just the first.
    if (std::any_of(buildingItems.begin(), buildingItems.end(), isDeleted)) {
        List<ZVUserItem> left = Empty;
        std::remove_copy_if(buildingItems.begin(), buildingItems.end(), std::back_inserter(left.Edit()), isDeleted);
        buildingItems = left;
        changed = true;
    }
    if (!designs.buildings.FindById(buildingDesignId)) {
        const auto mapping =
            ListExtensions::FindByOriginalDesignId(deletedDesigns, buildingDesignId, DeletedDesignType::BuildingDesign);
        // A room cannot do without a building design, hence the default. The mapping is followed
        // for one step, and the new id is not looked up in turn.
        buildingDesignId = mapping ? mapping->newDesignId : defaultBuildingDesignId;
        changed = true;
    }
    // Returns changed, not false, because items or the building may have been repaired above even
    // if the tenant needs nothing.
    if (tenantDesignId.empty() || designs.tenants.FindById(tenantDesignId)) return changed;
    if (const auto mapping =
            ListExtensions::FindByOriginalDesignId(deletedDesigns, tenantDesignId, DeletedDesignType::TenantDesign)) {
        tenantDesignId = mapping->newDesignId;
    } else {
        // Unlike a building, a tenant has no default, so the room becomes vacant. The leaving date
        // goes too, as it belonged to that tenant.
        tenantDesignId = {};
        tenantLeavingDate = {};
    }
    return true;
}

}  // namespace game
