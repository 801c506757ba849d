// What an idle player is shown: the next useful thing to do.
#include "base/game_time.h"
#include "client/map/drops/droppings.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/map/main_scene_controller.h"
#include "client/map/pinned.h"
#include "client/map/places/floating_signs.h"
#include "client/map/places/place_state.h"
#include "client/map/player/player_manager.h"
#include "client/map/vehicles/delivery_truck_controller.h"
#include "client/map/vehicles/traffic.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/designs.h"
#include "design/tables/building_design.h"
#include "design/tables/tenant_design.h"
#include "model/division/division.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

constexpr int32_t kHighestLevel = 4;  // after that the player knows
constexpr float kIdle = 15;           // seconds
constexpr float kNear = 500;          // metres

const DataController& Data() { return *DataController::Instance(); }

bool IsLearner() {
    const ZVUser* player = CurrentPlayer();
    return player && player->Level() <= kHighestLevel;
}

template <class Condition> bool OwnsRoom(const Condition& isSo) {
    return std::ranges::any_of(Data().CurrentUserDivisions(), [&](const auto& room) { return isSo(*room); });
}

bool HasRentWaiting(const ZVDivision& room) {
    constexpr int32_t kBeginner = 3;
    constexpr int64_t kSoon = 120;  // seconds
    if (!room.HasTenant()) return false;
    const int64_t since = base::DateTimeHelper::ToSeconds(Data().UtcNow(), room.lastCollectionDate.Time());
    if (CurrentPlayer()->Level() <= kBeginner && since > kSoon) return true;
    const auto tenant = room.TenantDesign(Data());
    return tenant && since > tenant->rentPeriodInSeconds / 3;
}

bool CanBecome(const ZVDivision& room, const ZVBuildingDesign& design) {
    return CurrentPlayer()->HasEnoughResourceToUpgrade(Data(), room, design) &&
           room.IsMeetRequirement(Data(), design.visualRequirementString, CurrentPlayer()) &&
           room.IsMeetRequirement(Data(), design.usageRequirementString, CurrentPlayer());
}

bool CanBeUpgraded(const ZVDivision& room) {
    const auto design = room.BuildingDesign(Data());
    if (!design) return false;
    if (design->level == 0) return true;
    const int32_t next = room.divisionSubLevel + 1;
    if (next <= design->maxSubLevel &&
        CurrentPlayer()->HasEnoughResources(Data(), design->SubLevelCostStringForDivision(Data(), room, next)))
        return true;
    return Data().GetDesigns().buildings.FindFirst([&](const ZVBuildingDesign& other) {
        return other.upgradeFromBuildingDesignId == design->buildingDesignId && CanBecome(room, other);
    }) != nullptr;
}

bool IsOnScreen(Vec3 place) { return IsInPicture(SeenAt(place)); }

float DistanceToPlayer(Vec3 place) { return glm::distance(PlayerManager::Instance()->CurrentPlayerPosition(), place); }

// Null if none of them is both near and in sight.
template <class T, class Condition> T* NearestInSight(const std::vector<Handle<T>>& things, const Condition& counts) {
    T* nearest = nullptr;
    float best = kNear;
    for (const auto& thing : things) {
        if (!thing || !counts(*thing)) continue;
        const Vec3 place = WorldPosition(thing->GetObject());
        const float distance = DistanceToPlayer(place);
        if (distance >= best || !IsOnScreen(place)) continue;
        best = distance;
        nearest = thing.Get();
    }
    return nearest;
}

const FloatingSign* PriceOf(const ZVPlaceComponent& building) {
    const auto& sign = building.State().floatingSign;
    return sign && sign->type == FloatingSignType::PurchaseAble ? sign.get() : nullptr;
}

}  // namespace

// ---- The loop

void MainSceneGuideManager::GuideStart() {
    if (!idleLoop_) idleLoop_ = Run(IdleLoop());
}

Routine MainSceneGuideManager::IdleLoop() {
    constexpr float kPause = 1, kPauseWhileShown = 0.1f;  // seconds
    while (true) {
        co_await EndOfFrame();
        GlobalEvent();
        const float pause = currentGuideType == GuideType::None ? kPause : kPauseWhileShown;
        co_await Seconds(pause);
        if (!IsTutorialRunning() && !IsHalted()) idleCount += pause;
        if (idleCount > kIdle || currentGuideType != GuideType::None) DetermineGuilde();
    }
}

void MainSceneGuideManager::DetermineGuilde() {
    if (TryGuideCollectRental() || TryGuideAssignTenant() || TryGuideUpgradeBuilding() || TrySendGetItemGuide() ||
        TrySendBuyBuildingGuide(false))
        return;
    if (!IsSomebodySpeaking()) CloseGuide();
}

bool MainSceneGuideManager::IsOnTheWay() const {
    return std::ranges::any_of(guideRequireObjects, [](const auto& step) { return step && step->stepIndex > 1; });
}

// ---- In the player's rooms

bool MainSceneGuideManager::TryGuideCollectRental() {
    const bool isElsewhere = std::ranges::any_of(guideRequireObjects, [](const auto& step) {
        return step && step->stepIndex >= 3 && !std::ranges::count(step->guidePurpose, GuideType::CollectRent);
    });
    return !isElsewhere && IsLearner() && OwnsRoom(HasRentWaiting) && GuideToStep(GuideType::CollectRent);
}

bool MainSceneGuideManager::TryGuideAssignTenant() {
    const auto isVacant = [](const ZVDivision& room) {
        const auto design = room.BuildingDesign(Data());
        return !room.HasTenant() && design && design->level > 0;
    };
    return IsLearner() && OwnsRoom(isVacant) && GuideToStep(GuideType::AssignTenant);
}

bool MainSceneGuideManager::TryGuideUpgradeBuilding() {
    return IsLearner() && OwnsRoom(CanBeUpgraded) && GuideToStep(GuideType::UpgradeBuilding);
}

// ---- In the streets

bool MainSceneGuideManager::TrySendGetItemGuide() {
    if (!IsLearner() || IsOnTheWay() || IsRoaming() || !Droppings::instance) return false;
    const auto& drone = CurrentPlayer()->userDrone;
    if (!drone || drone->lastUsageRemainingBattery <= 0) return false;
    const auto* nearest = NearestInSight(Droppings::instance->allDroppingItems, [](const DroppingItemComponent& item) {
        return item.IsShown() && item.zvDroppingModel->droppingType == DroppingType::Item;
    });
    if (!nearest) return false;
    GuideTarget(*nearest->look->effectTrail);  // in the middle of it
    currentGuideType = GuideType::PickUpItem;
    return true;
}

bool MainSceneGuideManager::TrySendRobTaxi() {
    if (IsOnTheWay() || !Traffic::instance) return false;
    const auto* nearest = NearestInSight(Traffic::instance->allTrucks, [](const auto&) { return true; });
    if (!nearest) return false;
    GuideTarget(nearest->GetObject());
    currentGuideType = GuideType::RobTaxi;
    return true;
}

bool MainSceneGuideManager::TrySendBuyBuildingGuide(bool everywhere) {
    if (!IsLearner() || IsOnTheWay() || !MainSceneController::instance) return false;
    const auto& ability = CurrentPlayer()->userAbility;
    if (!ability || std::ssize(Data().CurrentUserDivisions()) >= ability->buildingCapacity) return false;
    ZVPlaceComponent* chosen = nullptr;
    float best = 999999;
    for (ZVPlaceComponent* building : MainSceneController::instance->GetBestAffordablePlaceComponents()) {
        const FloatingSign* sign = PriceOf(*building);
        if (!sign || (chosen && PriceOf(*chosen)->view && !sign->view)) continue;
        const Vec3 place = building->Bounds().Middle();
        const float distance = DistanceToPlayer(place);
        if (distance >= best || !(everywhere || IsOnScreen(place))) continue;
        best = distance;
        chosen = building;
    }
    if (!chosen) return false;
    GuideTarget(*chosen);
    currentGuideType = GuideType::PurchaseBuilding;
    return true;
}

void MainSceneGuideManager::TutorialGhuideBuyBuilding() {
    inNeedOfTutorial = true;
    TrySendBuyBuildingGuide(true);
}

}  // namespace client
