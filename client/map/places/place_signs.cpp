// Which sign a place gets, and what a tap on it does.
#include "client/frame/audio/sound_manager.h"
#include "client/frame/feature_manager.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/map/main_scene_controller.h"
#include "client/map/places/building_event_handler.h"
#include "client/map/places/places.h"
#include "client/net/api_controller.h"
#include "client/net/data_controller.h"
#include "design/costs/cost_reward.h"
#include "model/division/division.h"
#include "model/map/place.h"

namespace client {

using Type = FloatingSignType;

namespace {

constexpr int64_t kRentWorthASign = 100;  // cash; more than this

bool Shows(const PlaceState& place, Type type) { return place.floatingSign && place.floatingSign->type == type; }

bool AreSignsFrozen() {
    const auto& scene = MainSceneController::instance;
    return scene && (scene->isRoaming || scene->isFlyMode);
}

game::Ref<game::CostRewardObject> TotalRent(const std::vector<game::Ref<game::ZVDivision>>& rooms) {
    return game::ZVDivisionExtensions::TotalRent(*DataController::Instance(), rooms);
}

void Shine(const PlaceState& place, bool on) {
    place.EachPiece(
        [&](ZVPlaceComponent& piece) { piece._extrudedBuildingVisualHelper->MakeAffordablePropertyShining(on); });
}

void MarkOwn(const PlaceState& place, bool own) {
    place.EachPiece([&](ZVPlaceComponent& piece) { piece._extrudedBuildingVisualHelper->ShowOwnPropertyEffect(own); });
}

}  // namespace

// ---- For sale, or somebody else's

bool ZVPlaceComponent::IsForSale() {
    const auto record = ZVPlace();
    return !(record && record->AvailableShare() < 1) && !ShowsOwnSign() && Affordable();
}

void ZVPlaceComponent::MarkAffordable() {
    if (!AreSignsFrozen()) Shine(*place_, IsForSale());
}

void ZVPlaceComponent::AssignSigns() {
    if (AreSignsFrozen()) return;
    FloatingSigns& signs = *places_->signs;
    const bool isForSale = IsForSale();
    Shine(*place_, isForSale);
    if (ShowsOwnSign()) return;
    if (isForSale) {
        signs.AddSignToPlace(*place_, Type::PurchaseAble).amount = Price();
        return;
    }
    const auto record = ZVPlace();
    if (FeatureManager::ShowOtherPlayerMarkers && record && !record->representerId.empty())
        signs.AddSignToPlace(*place_, Type::OwnerFace).userId = record->representerId.str();
    else signs.RemoveAllSigns(*place_);
}

bool ZVPlaceComponent::Interactable() const {
    if (!Shows(*place_, Type::PurchaseAble)) return false;
    const auto record = ZVPlace();
    return !record || record->AvailableShare() > 0;
}

bool ZVPlaceComponent::Focus() const { return place_->_focused; }

void ZVPlaceComponent::SetFocus(bool focus) {
    place_->_focused = focus;
    if (focus && Shows(*place_, Type::PurchaseAble)) place_->floatingSign->IsNeedInCurrentTutorial = true;
}

// ---- The player's own

bool ZVPlaceComponent::ShowsOwnSign() const {
    return Shows(*place_, Type::UserOwned) || Shows(*place_, Type::RentalCollectable);
}

void ZVPlaceComponent::AssignOwnedSigns() {
    if (OwnRooms().empty()) return CheckRemoveOnwedSign();
    if (!ShowsOwnSign()) {
        PutOnOwnedSign();
        places_->Dress(place_);
    }
    MarkOwn(*place_, true);
    Shine(*place_, false);
}

void ZVPlaceComponent::CheckRemoveOnwedSign() {
    if (!ShowsOwnSign() || !OwnRooms().empty()) return;
    places_->signs->RemoveAllSigns(*place_);
    MarkOwn(*place_, false);
    places_->Dress(place_);
    ShowComboEffect(false);
}

void ZVPlaceComponent::PutOnOwnedSign() { places_->signs->AddSignToPlace(*place_, Type::UserOwned); }

void ZVPlaceComponent::SwitchCoinAndOwnerSign(int64_t rent) {
    places_->signs->AddSignToPlace(*place_, Type::RentalCollectable).amount = rent;
}

void ZVPlaceComponent::UpdateCollectableSign() {
    // Until the server has answered a collection, the store still holds the rent that was taken.
    if (!ShowsOwnSign() || place_->isCollecting || std::exchange(place_->_rentCollected, false)) return;
    if (const auto rent = TotalRent(OwnRooms()); rent && rent->Cash() > kRentWorthASign)
        SwitchCoinAndOwnerSign(rent->Cash());
    else PutOnOwnedSign();
}

// ---- Taps

void ZVPlaceComponent::SignCliked() {
    if (Shows(*place_, Type::RentalCollectable)) return CollectRent();
    GetObject().Find<BuildingEventHandler>()->ClickedEvent(true);
}

void ZVPlaceComponent::FakeClickBuilding() { GetObject().Find<BuildingEventHandler>()->ClickedEvent(false); }

void ZVPlaceComponent::CollectRent() {
    SoundManager::PlayCashRegisterSound();
    if (const auto rent = TotalRent(OwnRooms())) places_->rentTaken.Raise(*this, *rent);
    ShowBuildingCollectRentEffect();
    CollectRentalForBuilding();
    PutOnOwnedSign();
}

void ZVPlaceComponent::CollectRentalForBuilding() {
    place_->isCollecting = place_->_rentCollected = true;
    const auto answered = [place = place_](std::string, bool, int) { place->isCollecting = false; };
    APIController::Instance()->CollectRental(PlaceId, {*places_, answered});
    TellGuides();
}

}  // namespace client
