// What the small games on the map pay. The client draws it at once from the last random key; here the draw is repeated.
#include "model/map/map_rewards.h"

#include "api/tasks/mini_game_service.h"
#include "design/config/feature_settings.h"
#include "design/names/place_helper.h"
#include "design/tables/item_design.h"
#include "design/tables/spirit_design.h"
#include "model/map/droppings.h"
#include "server/subjects.h"

namespace server {
namespace {

// One list serves all three games, so the hundred are shared between them.
constexpr size_t kDrawsRemembered = 100;

const ZVMiniGameConfig& Rates(const Player& player) { return *player.Config().miniGameConfig; }

// Each moment pays once in each game. Its repeat is no cheat: one sweep of the scythe may fell two trees in it.
bool IsFirst(Player& player, const char* game, int32_t timeKey) {
    // The name of the game is part of the entry, so "truck 17" and "spirit 17" are separate and
    // one moment may pay in both.
    const Text draw = game + std::to_string(timeKey);
    auto& paid = player.saved->paidDraws;
    if (Contains(paid, draw)) return false;
    // Appended at the end and dropped from the front, so the oldest entry goes once there are more
    // than a hundred.
    paid.Edit().push_back(draw);
    if (paid.size() > kDrawsRemembered) paid.Edit().erase(paid.begin());
    return true;
}

void RobTruck(Player& player, const GetRobTruckRewardRequest& request, GetRobTruckRewardResponse&) {
    Ref<const ZVItemDesign> loot;
    // Both keys are passed, so that a claim drawn just before a heartbeat still counts. The item
    // in the request is only a claim; what is paid comes from loot, which this check fills.
    const bool isValid = RobTruckGame::IsRobTruckRewardValid(
        player.saved->previousRandomKey, player.saved->randomKey, request.datetimeRandomKey, request.itemDesignId,
        ZVItemDesign::ForRobTruckItemDesigns(player), Rates(player).robTruckBaseRate, loot);
    Require(isValid && loot, "The truck did not carry this.");
    // Comes after the check, so a false claim uses up no moment. A repeat ends without an error
    // and without a second payment.
    if (!IsFirst(player, "truck ", request.datetimeRandomKey)) return;
    player.GiveItem(loot->itemDesignId, 1);
}

void CutTree(Player& player, const GetCutTreeRewardRequest& request, GetCutTreeRewardResponse&) {
    Ref<const ZVSpiritDesign> spirit;
    // All spirits take part in the draw. The list and the rate must match those the client used,
    // or the repeated draw gives another result.
    const bool isValid = CutTreeMiniGame::IsCutTreeRewardValid(
        player.saved->previousRandomKey, player.saved->randomKey, request.datetimeRandomKey, request.spiritDesignId,
        player.GetDesigns().spirits.FindAll([](const auto&) { return true; }), Rates(player).tapTreeBaseRate, spirit);
    Require(isValid && spirit, "No such spirit lived in the tree.");
    if (!IsFirst(player, "spirit ", request.datetimeRandomKey)) return;
    player.GiveSpirit(spirit->spiritDesignId);
    player.Did(ObjectiveFlag::PickupSpirit);
}

// Nobody else hears of it, and the player's client has it already.
void TapTree(Player& player, const GenerateTapTreeDroppingRequest& request, GenerateTapTreeDroppingResponse& answer) {
    // The client's drop may be missing or lie nowhere, so both are checked before its location is
    // used.
    const auto& told = request.clientDropping;
    Require(told && IsOnEarth(told->location), "Nothing fell from the tree.");
    Require(player.IsNear(PlaceHelper::ToRegionId(*told->location)), "This is too far away.");
    const auto isFromTrees = [](const auto& item) { return item.HasDesignTag("fortaptree"); };
    // The check fills answer.dropping, and that object is the one stored, not the client's copy. A
    // repeat therefore still gets the drop in its answer, but IsFirst keeps it from being laid
    // down twice.
    const bool isValid = TapTreeMiniGame::IsTapTreeDroppingValid(
        player, player.saved->previousRandomKey, player.saved->randomKey, request.datetimeRandomKey, *told,
        player.GetDesigns().items.FindAll(isFromTrees), Rates(player).tapTreeBaseRate, answer.dropping);
    Require(isValid, "Nothing fell from the tree.");
    if (IsFirst(player, "drop ", request.datetimeRandomKey))
        player.saved->privateDrops.Edit().push_back(answer.dropping);
}

}  // namespace

// The old key must be saved before the new one replaces it. With keys A and B, a renewal leaves B
// and C: claims drawn from B still hold, those from A don't.
int32_t RenewRandomKey(Player& player) {
    player.saved->previousRandomKey = player.saved->randomKey;
    return player.saved->randomKey = player.random.Next(std::numeric_limits<int32_t>::max());
}

void AddMapRewardOperations(Operations& operations) {
    operations.Add(api::getRobTruckReward, RobTruck);
    operations.Add(api::getCutTreeReward, CutTree);
    operations.Add(api::generateTapTreeDropping, TapTree);
}

}  // namespace server
