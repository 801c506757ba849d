// What happens when Imrelda has finished: the player is shown what to tap.
#include "base/game_time.h"
#include "client/frame/open_panel.h"
#include "client/frame/rules.h"
#include "client/map/drops/dropping_item_component.h"
#include "client/map/drops/droppings.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/map/main_scene_controller.h"
#include "client/map/places/place_component.h"
#include "client/map/player/player_manager.h"
#include "client/net/connection_manager.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "client/story/dialogue/pulsing_glow.h"
#include "client/story/tutorial/tutorial_manager.h"
#include "design/config/default_config.h"
#include "design/config/player_defaults.h"
#include "design/designs.h"
#include "design/tables/building_design.h"
#include "model/division/division.h"
#include "model/map/droppings.h"

using namespace engine;
using namespace game;

namespace client {

namespace {

constexpr std::string_view kGift = "tutorial";  // begins the id of its drops
constexpr double kPause = 5;                    // seconds between two looks for buildings

// The nearest first.
std::vector<ZVPlaceComponent*> AffordableBuildings() {
    // The distance is kept beside each building, so that it is worked out once and not in each
    // comparison of the sort.
    std::vector<std::pair<float, ZVPlaceComponent*>> found;
    const Vec3 player = PlayerManager::Instance()->CurrentPlayerPosition();
    for (ZVPlaceComponent* building : MainSceneController::instance->GetBestAffordablePlaceComponents())
        found.emplace_back(glm::distance(building->Bounds().Middle(), player), building);
    // Compares the distances alone. Stable, so that buildings equally far away keep the order in
    // which the controller gave them.
    std::ranges::stable_sort(found, {}, &std::pair<float, ZVPlaceComponent*>::first);
    std::vector<ZVPlaceComponent*> buildings;
    for (const auto& [distance, building] : found) buildings.push_back(building);
    return buildings;
}

std::vector<std::string> IdsOf(const std::vector<ZVPlaceComponent*>& buildings) {
    std::vector<std::string> ids;
    for (const ZVPlaceComponent* building : buildings) ids.push_back(building->PlaceId);
    return ids;
}

// One that the server has refused is gone.
bool AreGiftsThere() {
    // An item without an entry is passed over. The rest are told apart from other droppings by the
    // beginning of their model's id, which DropGifts sets.
    const auto droppings = Droppings::instance;
    return droppings && std::ranges::any_of(droppings->allDroppingItems, [](const auto& item) {
               return item && item->zvDroppingModel->ModelId().starts_with(kGift);
           });
}

}  // namespace

// Called when the story of a step has been told, just before the step is marked as displaying.
// Most actions lift a widget out of the screen; the others open a panel, move the hand, or do
// nothing here because the player finds the way alone.
void TutorialManager::TutorialActionAfterStoryStart(TutorialBlock& block) {
    switch (block.guideAction) {
        case TutorialGuideAction::None: return UpdateGuideHandAnimation(1);
        case TutorialGuideAction::TapCloseMenu:
        case TutorialGuideAction::TapOnLeaderboard: return;
        case TutorialGuideAction::OpenOnboardingPanel:
            OpenPanel("OnboardingMenuPanel");
            return tutorialPanelController->DialogueEnd();
        case TutorialGuideAction::RequireVacantBuilding: SendUIPartTutorial(block); return PointAtBuildings(block);
        case TutorialGuideAction::PickDroppingItem: SendUIPartTutorial(block); return DropGifts();
        default: SendUIPartTutorial(block);
    }
}

// ---- Widgets

void TutorialManager::SendUIPartTutorial(const TutorialBlock& block) {
    // Nothing may be found yet, for example while a list is still empty. The handle is then empty,
    // and OnUpdate looks for the widget again in later frames.
    currentRequiredObject = GetTutorialObject(block.guideAction);
    if (block.rollBackGuideAction != TutorialGuideAction::None) {
        currentRollbackObject = GetTutorialObject(block.rollBackGuideAction);
        Lift(currentRollbackObject.Get());
    }
    Lift(currentRequiredObject.Get());
}

void TutorialManager::Lift(TutorialRequiredObject* object) {
    tutorialPanelController->HilgihtUI(object);
    ShowGlow(object, true);
}

void TutorialManager::ShowGlow(TutorialObject* object, bool show) {
    // The cast of a null pointer yields null, so a missing widget needs no test by the callers.
    // Without a standIn there is nothing to put the glow around.
    const auto* lifted = dynamic_cast<TutorialRequiredObject*>(object);
    if (lifted && lifted->standIn) PulsingGlow::Around(*lifted->standIn, show);
}

// A list may fill its cells after the story's end, or anew: what is lifted then is gone, and its successor takes over.
void TutorialManager::OnUpdate(const Frame& frame) {
    // A copy, so that the step stays alive even if something called below moves on to another one.
    const Block block = currentTutorialBlock;
    if (!block || !block->isDisplaying || !tutorialPanelController || !tutorialPanelController->IsShowing()) return;
    // Looks in each frame, as the gifts may be refused by the server or the map may not have been
    // ready when DropGifts was first called.
    if (block->phase == TutorialPhase::CollectItem && !AreGiftsThere()) return DropGifts();
    // An empty list means that no building was found, and then RoutineCheckBuildingStates does the
    // waiting instead.
    if (!currentCandidatePlaceComponents.empty() && frame.now >= nextLook_) return LookAround(*block);
    if (currentRequiredObject && currentRequiredObject->GetObject().IsActiveInTree()) return;
    TutorialRequiredObject* successor = GetTutorialObject(block->guideAction);
    if (!successor || !successor->GetObject().IsActiveInTree()) return;
    if (currentRequiredObject) currentRequiredObject->BackToOriginParent();
    currentRequiredObject = successor;
    Lift(successor);
}

// ---- Buildings for sale

void TutorialManager::PointAtBuildings(const TutorialBlock& block) {
    if (!MainSceneController::instance) return;
    const auto buildings = AffordableBuildings();
    // Assigned before the test for emptiness, so that no earlier candidates remain when there is
    // nothing for sale.
    currentCandidatePlaceComponents.assign(buildings.begin(), buildings.end());
    if (buildings.empty()) {
        tutorialPanelController->SimpleShowStory(block.cannotProgressStrings);
        // The routine gets the shared pointer and not the reference, since it goes on long after
        // this call has returned.
        checkingBuildings_ = Run(RoutineCheckBuildingStates(currentTutorialBlock));
        return;
    }
    // Remembered until the next step is entered: if the offer runs dry later, the player hears
    // only the last line again and not the whole story.
    hasPointedAtBuildings_ = true;
    nextLook_ = GetWorld().GetFrame().now + kPause;
    // AllowTouch lets only these ids through. An empty list there means no restriction, so this is
    // filled only when something was found.
    lockedTouchPlaceId = IdsOf(buildings);
    for (ZVPlaceComponent* building : buildings) building->SetFocus(true);
    if (const auto guides = MainSceneGuideManager::instance) guides->TutorialGhuideBuyBuilding();
}

// Where nothing is for sale, Imrelda asks for that. Or the nearest house lies in the haze, or all have gone with their
// part of the map: that follows the camera, which turns about the player.
bool TutorialManager::SendsAway() const {
    constexpr float kInSight = 400;  // metres
    if (checkingBuildings_) return true;
    const auto& offered = currentCandidatePlaceComponents;
    // The list was sorted by distance when it was made, so the first building that still exists
    // passes for the nearest.
    const auto nearest = std::ranges::find_if(offered, &Handle<ZVPlaceComponent>::Exists);
    // All gone counts as sent away, but a list that was empty from the start does not: then no
    // building has been offered.
    if (nearest == offered.end()) return !offered.empty();
    const Vec3 player = PlayerManager::Instance()->CurrentPlayerPosition();
    return glm::distance((*nearest)->Bounds().Middle(), player) > kInSight;
}

// Whoever travels on is shown what is for sale there, as soon as the map has it.
void TutorialManager::LookAround(const TutorialBlock& block) {
    // Counts on from the time that was due, not from now, which keeps the rhythm: a look due at
    // 100 is followed by one due at 105, even if the frame came a little late.
    nextLook_ += kPause;
    const auto buildings = AffordableBuildings();
    // Renewed even if the nearest building is still the same, since those behind it may have
    // changed and must be open to a tap.
    lockedTouchPlaceId = IdsOf(buildings);
    // The front of the candidates may be read because OnUpdate calls this only while the list is
    // not empty.
    if (!buildings.empty() && buildings.front() == currentCandidatePlaceComponents.front().Get()) {
        if (SendsAway()) MainSceneGuideManager::instance->TutorialGhuideBuyBuilding();  // a tap has closed the arrow
        return;
    }
    // The old buildings lose their focus before the new ones get it. Otherwise one that is no
    // longer offered would stay marked.
    ForgetBuildings();
    PointAtBuildings(block);
}

// Takes back what PointAtBuildings has set up, whether it found buildings or started the wait. The
// candidates are cleared last, because the arrow and the focus are both undone with their help.
void TutorialManager::ForgetBuildings() {
    lockedTouchPlaceId.clear();
    if (checkingBuildings_) checkingBuildings_->Stop();
    if (!currentCandidatePlaceComponents.empty()) TellGuides();  // the arrow goes
    for (const auto& building : currentCandidatePlaceComponents)
        if (building) building->SetFocus(false);
    currentCandidatePlaceComponents.clear();
}

Routine TutorialManager::RoutineCheckBuildingStates(Block block) {
    // Together with the pause inside the loop this puts the first look ten seconds after the
    // start; the following ones come every five.
    co_await Seconds(kPause);
    do {
        co_await Seconds(kPause);
        if (!MainSceneController::instance) co_return;
    } while (MainSceneController::instance->GetBestAffordablePlaceComponents().empty());
    // The step begins its story again. With isDisplaying off, the end of that story runs the guide
    // action once more, and so PointAtBuildings finds the new offer. The fresh start time keeps a
    // hurried tap from ending the story at once.
    block->startDateTime = GetWorld().GetFrame().now;
    block->isDisplaying = false;
    tutorialPanelController->SetBlockTouch(true);
    // At the edge of a town, houses come and go with each turn of the view: its last line is enough then.
    const auto story = hasPointedAtBuildings_ ? TutorialBlock::Lines{block->story.back()} : block->story;
    tutorialPanelController->ShowStory(story, nullptr, block->standPosition, NpcEmotionType::Sad);
}

// ---- Gifts

void TutorialManager::DropGifts() {
    constexpr double kAway = 0.0010000000474974513;  // degrees
    constexpr auto kStay = std::chrono::minutes(999);
    const auto droppings = Droppings::instance;
    const auto rooms = DataController::Instance()->CurrentUserDivisions();
    // Too early or without a room nothing is dropped. OnUpdate calls again while the gifts are
    // missing.
    if (!droppings || rooms.empty()) return;
    const ConnectionManager& connection = *ConnectionManager::Instance();
    const UtcTime now = DataController::Instance()->UtcNow();
    // Starts below zero because it is raised at the head of the loop, before a mapping can be
    // passed over. Thus id and place belong to the mapping's position in the list, not to the
    // number of gifts dropped so far.
    int i = -1;
    for (const auto& mapping : Rules().Config().userDefault->tutorialItemBuildingDesignMappings) {
        ++i;
        const auto design = Rules().GetDesigns().buildings.FindById(mapping->buildingDesignId);
        // Only gifts that suit the player's first room are dropped.
        if (!design || !rooms.front()->IsMeetRequirement(Rules(), design->visualRequirementString)) continue;
        const auto drop = std::make_shared<ZVDropping>();
        // The first mapping yields "tutorial0". AreGiftsThere relies on this beginning.
        drop->droppingId = std::string(kGift) + std::to_string(i);
        drop->droppingType = DroppingType::Item;
        drop->quantity = 1;
        drop->isEssential = true;
        drop->regionCellId = connection.majorCellId;
        DroppingItemInfo item;
        item.itemDesignId = mapping->itemDesignId;
        item.countPerPickup = 1;
        drop->additionalObjectJson = ToJson(item);
        drop->location = std::make_shared<ZVLocation>();
        // Spreads the gifts around the player: 0 lies to the south-west, 1 to the south-east, 2 to
        // the north-west and 3 to the north-east. A thousandth of a degree of latitude is about
        // 111 metres; in longitude it is less, the farther from the equator.
        drop->location->lat = connection.lat + (i < 2 ? -kAway : kAway);
        drop->location->lng = connection.lng + (i % 2 ? kAway : -kAway);
        drop->createDate = now;
        // 999 minutes are more than sixteen and a half hours, so a gift does not run out while the
        // player is still looking for it.
        drop->expiredDate = now + kStay;
        // No gift may come back, and then there is nothing to mark.
        if (auto* gift = droppings->GenerateDroppingItemOnMap(drop, false)) gift->shouldFollowPlayer = true;
    }
}

}  // namespace client
