// What a player does with things of the inventory: looks at them, opens, combines and rides them.
#include "api/economy/item_service.h"
#include "api/tasks/mini_game_service.h"
#include "design/costs/cost_reward_string.h"
#include "design/names/vocabulary.h"
#include "design/tables/item_design.h"
#include "server/subjects.h"

namespace server {
namespace {

// Requests name a stack in the player's inventory, while the rules hang on its design. A stack the
// player does not hold is refused here, so callers need not check possession themselves.
Ref<const ZVItemDesign> DesignOfStack(const Player& player, const Text& userItemId) {
    const auto stack = Required(player.user.GetUserItemByIUserItemId(userItemId), "The item was not found.");
    return Required(stack->ItemDesign(player), "There is no such item.");
}

void MarkItemAsChecked(Player& player, const MarkItemCheckedRequest& request, MarkItemCheckedResponse& answer) {
    Require(player.call.designs.items.FindById(request.itemDesignId) != nullptr, "There is no such item.");
    List<Text>& checked = player.saved->itemUnlocks->checkedDesignIds;
    // The list keeps one entry per design; marking it again changes nothing and gets the same
    // answer.
    if (!Contains(checked, request.itemDesignId)) checked.Edit().push_back(request.itemDesignId);
    answer.newCheckItemDesignId = request.itemDesignId;
}

void OpenGiftBox(Player& player, const OpenGiftBoxRequest& request, OpenGiftBoxResponse& answer) {
    const auto design = DesignOfStack(player, request.userItemId);
    // Null stands for both failures, an item that is no box and a box without contents, so one
    // refusal serves the two.
    const auto box =
        Required(design->IsGiftBox() ? design->GetAdditionalObject<GiftBox>() : nullptr, "This item cannot be opened.");
    const auto reward = CostRewardStringHelper::ExtractFromString(player, box->rewardString);
    // This and the space check come before the box is paid, so a refused opening leaves it in the
    // inventory.
    Require(!player.user.KnowsBlueprint(player, *design), "You know this design already.");
    Require(player.user.EnoughInventorySpaceToOpen(player, *design, reward),
            "You don't have enough inventory space for what is in it.", ApiStatusCode::NoEnoughInventorySpace);
    player.Pay(design->itemDesignId, 1);
    player.Give(*reward, Player::Surplus::IsKept);
    answer.rewardString = box->rewardString;  // unchanged: the client compares it as text
}

// The result takes the place of its ingredients.
void CombineItems(Player& player, const CombineItemsRequest& request, CombineItemsResponse&) {
    const auto target = Required(player.call.designs.items.FindById(request.targetDesignId), "There is no such item.");
    // The client's formula has to match the design's as text. It serves as a check only; the costs
    // below are read from the design itself.
    Require(request.formula == target->combineFormula, "That is not how this item is made.");
    const auto ingredients = CostRewardStringHelper::ExtractFromString(player, target->combineFormula);
    // Entries for the same ingredient are added up first, then multiplied in 64 bits so that large
    // counts do not overflow on the way. A formula of 2 planks made 3 times takes 6.
    for (const auto& [id, count] : Consolidate(ingredients->allItems))
        player.Pay(id, int64_t{Saturate<int32_t>(count)} * request.targetItemCount);
    player.GiveItem(target->itemDesignId, request.targetItemCount, Player::Surplus::IsKept);
}

void Discard(Player& player, const DiscardUserItemRequest& request, DiscardUserItemResponse&) {
    const auto design = DesignOfStack(player, request.userItemId);
    // The count is negated below, so without the lower bound a negative one would add items
    // instead of removing them.
    Require(!SpecialItemDesignIds::IsSpecialItem(design->itemDesignId) && request.count > 0,
            "This cannot be thrown away.");
    player.Change(design->itemDesignId, -request.count);
}

void EquipVehicle(Player& player, const EquipVehicleRequest& request, EquipVehicleResponse&) {
    const auto design = DesignOfStack(player, request.userItemId);
    Require(design->IsVehicle(), "This item is no vehicle.");
    // What is remembered is the design, not the stack. The same value goes to the player and into
    // the changes for the client.
    player.changes->updatedUserVehicle = player.user.vehicleItemDesignId = design->itemDesignId;
}

}  // namespace

void AddItemOperations(Operations& operations) {
    operations.Add(api::markItemAsChecked, MarkItemAsChecked);
    operations.Add(api::openGiftBox, OpenGiftBox);
    operations.Add(api::combineItems, CombineItems);
    operations.Add(api::equipVehicle, EquipVehicle);
    operations.Add(api::discardUserItems, Discard);
}

}  // namespace server
