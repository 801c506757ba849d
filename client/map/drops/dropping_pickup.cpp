// From the tap on a drop to the gain over the player's head.
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/effects/particle_manager.h"
#include "client/frame/effects/scene_effects.h"
#include "client/frame/text/translate.h"
#include "client/map/drops/droppings.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_scene.h"
#include "client/map/places/building_event_handler.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/costs/cost_reward.h"
#include "design/designs.h"
#include "design/spirits.h"
#include "design/tables/item_design.h"
#include "design/tables/spirit_design.h"
#include "model/lists.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

Ref<const ZVItemDesign> DesignOf(const Ref<DroppingItemInfo>& item) {
    return item ? DataController::Instance()->GetDesigns().items.FindById(item->itemDesignId) : nullptr;
}

bool IsNew(const Ref<DroppingItemInfo>& item) {
    const ZVUserUnlock* unlocked = DataController::Instance()->ItemDesignUnlocked();
    return item && unlocked && !Contains(unlocked->unlockDesignIds, item->itemDesignId);
}

void TellOfBike() {
    TutorialInterface* tutorial = TutorialInterface::Current();
    if (!tutorial) return;
    tutorial->ShowHint(
        {Translate("Nice! You've just found a bike!"), Translate("You're now able to do bike delivery missions!"),
         Translate("You can see available delivery missions by clicking the tablet button and selecting the Jobs tab")},
        UserHintType::GettingBike, TutorialGuideAction::None);
}

}  // namespace

// ---- The tap

void DroppingItemComponent::ItemClicked(const Pointer& pointer) {
    if (!IsTap(pointer) || isEnding_) return;
    TellGuides();
    if (picked || !PassesTutorial()) return;
    if (IsRoaming() && zvDroppingModel->droppingType != DroppingType::MissionRelated) return;  // people hear from afar
    if (!FitsInventory()) return Say(Translate("Inventory Full"));
    if (const auto spirit = Spirit(); spirit && AlertController::ShowNoPlaceForSpiritAlert(spirit->spiritDesignId))
        return;
    if (!CanPick()) CheckState();  // the last one may be some steps old
    const bool isContested = zvDroppingModel->droppingType == DroppingType::Item &&
                             zvDroppingModel->droppingScopeType == DroppingScopeType::ToGlobal;
    if (!isContested || (CanPick() && !currentDrone)) Picked(true);
    else if (!currentDrone) ReachFor();
}

bool DroppingItemComponent::PassesTutorial() const {
    switch (zvDroppingModel->droppingType) {
        case DroppingType::Spirit: return TutorialAllows(TouchTargetType::SpiritOnTheGround);
        case DroppingType::MissionRelated: return TutorialAllows(TouchTargetType::MissionOnTheGround);
        default:
            const auto item = ItemInfo();
            return TutorialAllows(TouchTargetType::ItemOnTheGround, item ? item->itemDesignId.str() : "");
    }
}

bool DroppingItemComponent::FitsInventory() const {
    const DataController& data = *DataController::Instance();
    const auto design = DesignOf(ItemInfo());
    return !design || !data.CurrentUser() || data.CurrentUser()->EnoughInventorySpaceFor(data, *design, 1);
}

Ref<const ZVSpiritDesign> DroppingItemComponent::Spirit() const {
    return std::dynamic_pointer_cast<const ZVSpiritDesign>(
        zvDroppingModel->droppingDeisng(*DataController::Instance()));
}

void DroppingItemComponent::ReachFor() {
    const ZVUser* player = CurrentPlayer();
    if (!player || !droppings_.SendDrone) return;
    if (player->userDrone && player->userDrone->batteryUsedInCurrentFlight != 0) return;
    const DataController& data = *DataController::Instance();
    if (!SpiritHelper::TryInfinityDroneBattery(*player) && player->RemainingDroneBattery(data) <= 0) {
        Say(Translate("Low Battery"));
        return AlertController::ShowDroneRefillAlert();
    }
    if (!player->IsHintFinished(UserHintType::Drone)) TellOfDrone();
    SoundManager::PlayBackTapSound();
    currentDrone = droppings_.SendDrone(*this);
}

void DroppingItemComponent::TellOfDrone() const {
    TutorialInterface* tutorial = TutorialInterface::Current();
    if (!tutorial) return;
    tutorial->ShowHint(
        {Translate("This item is out of reach. But you can use your Drone to collect it!"),
         Translate("The drone will deploy after you tap. Wait until it flies over your target, then press Catch!"),
         Translate("Let's tap the item again to launch the Drone!")},
        UserHintType::Drone, TutorialGuideAction::None);
}

void DroppingItemComponent::Say(const std::string& text) const {
    constexpr Vec3 kRoomToSink{0, 12, 0};
    if (const auto hud = MainSceneUIController::instance) hud->SendFloatingText(text, look->Top() + kRoomToSink, false);
}

// ---- The pick-up

void DroppingItemComponent::Picked(bool successful) {
    if (zvDroppingModel->droppingType == DroppingType::MissionRelated)
        return droppings_.MissionGiverTapped.Raise(*this);
    if (picked || isEnding_) return;
    isNewItem = IsNew(ItemInfo());  // before the answer unlocks it
    picked = successful;
    if (picked) FlyToPlayer();
    const auto answered = [this, successful](bool success) {
        if (!successful) return;
        isGranted_ = success;
        Settle();
    };
    if (GetObject().name.find("fakebike") == std::string::npos)
        return APIController::Instance()->SendPickupItem(zvDroppingModel, successful, {*this, answered});
    TellOfBike();
    answered(true);
}

void DroppingItemComponent::FlyToPlayer() {
    SoundManager::PlayPickItemSound();
    look->Open();
    Object& model = *look->itemModel;
    auto& flight = model.Add<FlyTo>();
    flight.TargetTransform = droppings_.scene->player;
    flight.endFlyDelegate = [this](FlyTo&) { FlyComplete(); };
    if (const auto particles = ParticleManager::Instance())
        particles->CreateParticleEffectType(ParticleType::DropletParticleTrail, *look->effectTrail);
}

void DroppingItemComponent::FlyComplete() {
    ParticleHelper::Stop(*look->effectTrail);
    look->HideModel();
    hasArrived_ = true;
    Settle();
}

// The flight does not wait for the server, but the gain does: somebody else may have been quicker.
void DroppingItemComponent::Settle() {
    if (!hasArrived_ || !isGranted_) return;
    if (*isGranted_) ShowGain();
    else droppings_.streamer->PutBack(*this);
    KillItem();
}

void DroppingItemComponent::ShowGain() const {
    const auto hud = MainSceneUIController::instance;
    const auto item = ItemInfo();
    if (const auto design = DesignOf(item)) {
        if (hud) hud->GenerateFloatingGainitem(CostRewardItem(item->itemDesignId, item->countPerPickup));
        SoundManager::PlayCollectCoinSound();
        if (isNewItem && design->ShouldShowInInventory() && !IsTutorialRunning())
            droppings_.NewItemCollected.Raise(*design);
    }
    if (const auto spirit = Spirit(); spirit && hud) hud->GenerateFloatingGainitem(*spirit);
}

}  // namespace client
