#include "client/map/drops/droppings.h"

#include "client/map/main_scene_controller.h"
#include "client/map/map_messages.h"
#include "client/map/map_scene.h"
#include "client/net/connection_manager.h"
#include "client/net/data_controller.h"
#include "design/names/place_helper.h"
#include "model/lists.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

constexpr std::chrono::seconds kShortestStay{72};
constexpr double kAroundPlayer = 0.001;  // degrees

Ref<ZVLocation> SomewhereNear() {
    const auto connection = ConnectionManager::Instance();
    const auto offset = [] { return RandomBetween(-kAroundPlayer, kAroundPlayer); };
    return std::make_shared<ZVLocation>(connection->lat + offset(), connection->lng + offset());
}

Ref<DroppingMissionInfo> PublishedMission(const ZVDropping& dropping) {
    if (dropping.droppingType != DroppingType::MissionRelated) return nullptr;
    const auto mission = dropping.GetAdditionalObject<DroppingMissionInfo>();
    return mission && mission->isPublisher ? mission : nullptr;
}

// Each region has its own giver of a mission; the player should not see them side by side.
bool IsOfferedNearby(const ZVDropping& dropping) {
    if (dropping.regionCellId == ConnectionManager::Instance()->majorCellId) return false;
    const auto mission = PublishedMission(dropping);
    if (!mission) return false;
    const auto around = PlaceHelper::AllNeighbourRegionIds(dropping.location->lat, dropping.location->lng);
    for (const auto& other : DataController::Instance()->AllDroppingItems()) {
        if (other->droppingId == dropping.droppingId) return false;  // the first one comes
        const auto offered = std::ranges::count(around, other->regionCellId) ? PublishedMission(*other) : nullptr;
        if (offered && offered->missionDesignId == mission->missionDesignId) return true;
    }
    return false;
}

}  // namespace

void Droppings::OnCreate() {
    instance = *this;
    scene = MainSceneController::instance->GetObject().Find<MainScene>();
    droppingItemCollection = GetObject().AddChild("ItemRoot");
    streamer = droppingItemCollection->Add<ItemObjectStreamer>(*this, *scene->mapController->mapService);
    streamer->player = scene->player;
    DataController::Instance()->newZVDroppingDelegate.Connect(
        *this, [this](const Ref<ZVDropping>& dropping) { GenerateDroppingItemOnMap(dropping, true); });
    ConnectionManager::Instance()->RegionDataLoaded.Connect(*this, [this] { streamer->ForgetUnstored(); });
    FollowScene();
}

void Droppings::FollowScene() {
    MainSceneController& controller = *MainSceneController::instance;
    controller.GetObject().Find<MapMessages>()->DroppingDeleted.Connect(*this, [this](auto id) { Deleted(id); });
    controller.Minimized.Connect(*this, [this](bool hide) { Hide(hide); });
    controller.MapRelocated.Connect(*this, [this] { Clear(); });
    scene->sight->others = [self = Handle(this)] {
        return self ? self->Essential() : std::vector<const KeptInSight*>();
    };
}

void Droppings::OnUpdate(const Frame& frame) {
    const Handle<Camera> camera = App::Current().camera;
    if (!camera) return;
    const Vec3 eye = camera->Eye();
    for (const auto& item : allDroppingItems)
        if (item && item->IsShown() && !item->retainByPanel)
            item->look->Advance(frame, eye - item->GetObject().position);
}

DroppingItemComponent* Droppings::GenerateDroppingItemOnMap(const Ref<ZVDropping>& dropping, bool useStreamer) {
    if (MainSceneController::instance->MinimizeUI()) {
        if (useStreamer) cameDuringRide_.push_back(dropping);
        return nullptr;
    }
    if (!dropping->location) dropping->location = SomewhereNear();
    const DataController& data = *DataController::Instance();
    if (Contains(data.PickupHistory(), dropping->droppingId) || IsOfferedNearby(*dropping) ||
        dropping->expiredDate.Time() <= data.UtcNow() + kShortestStay)
        return nullptr;
    const auto isSame = [&](const auto& item) {
        return item && item->zvDroppingModel->droppingId == dropping->droppingId;
    };
    if (useStreamer && std::ranges::any_of(allDroppingItems, isSame))
        return nullptr;  // the region's data may bring it again
    const DropItemObjectCache cache(dropping, *scene->mapController->mapService);
    if (!useStreamer) return &streamer->CreateItemObjectInMainScene(cache);
    streamer->RegisterZVDropping(cache);
    return nullptr;
}

void Droppings::DroppingItemQuit(DroppingItemComponent& item) {
    std::erase(allDroppingItems, Handle(item));
    streamer->Cleanup(item);
}

void Droppings::Deleted(std::string_view droppingId) {
    const auto found = std::ranges::find_if(
        allDroppingItems, [&](const auto& item) { return item && item->zvDroppingModel->ModelId() == droppingId; });
    if (found != allDroppingItems.end()) (*found)->PassKillSignal();
    streamer->Forget(droppingId);  // one that is far away has no object yet
    std::erase_if(cameDuringRide_, [&](const auto& dropping) { return dropping->ModelId() == droppingId; });
}

void Droppings::Hide(bool isHidden) {
    droppingItemCollection->SetActive(!isHidden);
    if (isHidden) return;
    for (const auto& dropping : std::exchange(cameDuringRide_, {})) GenerateDroppingItemOnMap(dropping, true);
}

void Droppings::Clear() {
    streamer->Clear();
    allDroppingItems.clear();
    cameDuringRide_.clear();
    for (const auto& object : droppingItemCollection->Children()) object->Destroy();
}

std::vector<const KeptInSight*> Droppings::Essential() const {
    std::vector<const KeptInSight*> essential;
    for (const auto& item : allDroppingItems)
        if (item && item->IsDroppingEssential() && item->GetObject().IsActiveInTree() && item->Visibility())
            essential.push_back(item.Get());
    return essential;
}

}  // namespace client
