#include "client/map/markers/marker_layer.h"

#include <set>

#include "client/map/camera/flyin_camera_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_controller.h"
#include "client/map/markers/special_symbols.h"
#include "client/map/others/pinned.h"
#include "client/map/places/sign_layer.h"
#include "client/net/connection_manager.h"
#include "client/net/current.h"

namespace client {

using namespace engine;
using game::PlayableType;
using game::ZVPlayableLocation;

namespace {

constexpr float kFarthest = 760, kFullSizeUntil = 215, kAboveRoof = 3;  // metres
constexpr float kSmallest = .7f, kLargest = 1.5f;
constexpr Vec2 kToken{44, 50};  // points
constexpr float kBob = 2, kFarthestAside = 70;
constexpr float kReluctance = .3f;  // of one that has stepped aside to change sides
constexpr float kFade = .15f, kGlide = 12;
constexpr double kGroundAgain = 1;  // seconds: buildings come later than markers, and grow

const char* TemplateOf(const ZVPlayableLocation& location) {
    using Symbols = MapObjectSpecialSymbolManager;
    if (HasType(location, PlayableType::ATM)) return Symbols::bankSign;
    if (HasType(location, PlayableType::GROCERY_STORE)) return Symbols::storeSign;
    if (HasType(location, PlayableType::SHOPPING)) return Symbols::outfitSign;
    return HasType(location, PlayableType::HOSPITAL) ? Symbols::cosmeticStoreSign : nullptr;
}

}  // namespace

MarkerLayer& MarkerLayer::Make(Object& screen, SignLayer& signs) {
    Object& object = *screen.GetRect()->GetScreen().templates.Create("MarkerLayer", screen);
    object.SetParent(screen, 0);
    MarkerLayer& layer = *object.Find<MarkerLayer>();
    instance = layer;
    layer.signs_ = signs;
    DataController::Instance()->newZVPlayableLocationDelegate.Connect(
        layer, [&layer](const auto& location) { layer.GeneratePlayableLocation(location); });
    ConnectionManager::Instance()->RegionDataLoaded.Connect(layer, [&layer] { layer.ForgetUnstored(); });
    MainSceneController::instance->MapRelocated.Connect(layer, [&layer] { layer.Remove([](auto&) { return true; }); });
    return layer;
}

void MarkerLayer::GeneratePlayableLocation(const base::Ref<ZVPlayableLocation>& location) {
    const char* name = TemplateOf(*location);
    if (!name || !location->centerPoint) return;
    // The store tells of it again if it had forgotten the region.
    Remove([&](const ZVPlayableLocation& known) { return known.googlePlaceId == location->googlePlaceId; });
    Object& object = MakePinned(name, *tokens);
    object.alpha = 0;
    object.SetActive(false);
    PlayableLocationController& marker = *allPlayables.emplace_back(*object.Find<PlayableLocationController>());
    marker.locationModel = location;
    marker.map = MainSceneController::instance->mapController->mapService;
    std::erase_if(signs_->coveringUI, [](const auto& part) { return !part; });
    signs_->coveringUI.emplace_back(object);
}

void MarkerLayer::Remove(const std::function<bool(const ZVPlayableLocation&)>& goes) {
    std::erase_if(allPlayables, [&](const auto& marker) {
        if (!goes(*marker->locationModel)) return false;
        RemovePinned(marker->GetObject());
        return true;
    });
}

void MarkerLayer::ForgetUnstored() {
    std::set<std::string_view> stored;
    for (const auto& location : DataController::Instance()->AllPlayableLocations()) stored.insert(location->ModelId());
    Remove([&](const ZVPlayableLocation& location) { return !stored.contains(location.ModelId()); });
}

void MarkerLayer::OnLateUpdate(const Frame& frame) {
    const FlyinCameraController* flyin = FlyinCameraController::Find();
    if (!flyin) return;
    taken_.clear();
    const bool isOnMap = !flyin->IsShown() && !IsTutorialRunning();
    for (const auto& marker : allPlayables) Place(*marker, isOnMap, frame);
}

// Shops share buildings. Gives the shortest step to a side that frees it; none: it is not shown.
std::optional<float> MarkerLayer::TakeRoom(const Area& wanted, float asideBefore) {
    const auto moved = [&](float step) { return Area{wanted.x + step, wanted.y, wanted.width, wanted.height}; };
    const auto cost = [&](float step) { return std::abs(step) + kReluctance * std::abs(step - asideBefore); };
    std::optional<float> best;
    const auto consider = [&](float step) {
        if (std::abs(step) > kFarthestAside || (best && cost(step) >= cost(*best))) return;
        if (std::ranges::none_of(taken_, [&](const Area& other) { return Overlap(other, moved(step)); })) best = step;
    };
    consider(0);
    for (const Area& other : taken_) {
        consider(other.Right() - wanted.x + 1);
        consider(other.x - wanted.Right() - 1);
    }
    if (best) taken_.push_back(moved(*best));
    return best;
}

void MarkerLayer::Place(PlayableLocationController& marker, bool isOnMap, const Frame& frame) {
    if (isOnMap) marker.isVisited_ = false;
    const Vec3 seen = SeenAt(marker.Point() + Vec3(0, kAboveRoof, 0));
    const bool isInSight = seen.z > 0 && seen.z < kFarthest &&
                           room->GetRect()->ScreenArea().Contains({seen.x, GetRect().GetScreen().Size().y - seen.y});
    const float zoom = std::clamp(kFullSizeUntil / std::max(seen.z, 1.f), kSmallest, isOnMap ? 1 : kLargest);
    const Vec2 size = kToken * zoom;
    std::optional<float> aside;
    if (isInSight && (isOnMap || marker.isVisited_))
        aside = TakeRoom({seen.x - size.x / 2, seen.y, size.x, size.y}, marker.aside_);
    marker.isWanted_ = aside.has_value();

    Object& object = marker.GetObject();
    const float seconds = static_cast<float>(frame.delta);
    if (aside) marker.aside_ = glm::mix(marker.aside_, *aside, object.alpha > 0 ? std::min(1.f, kGlide * seconds) : 1);
    object.alpha = seen.z <= 0 ? 0 : std::clamp(object.alpha + seconds / (aside ? kFade : -kFade), 0.f, 1.f);
    object.SetActive(object.alpha > 0 || marker.isClicked_ || marker.isOpening_);  // a tap is seen through
    if (object.alpha == 0) return;
    if (frame.now - marker.groundedAt_ >= kGroundAgain) {
        marker.groundedAt_ = frame.now;
        marker.ResetFloatingTarget();
    }
    const double phase = marker.locationModel->centerPoint->lat * 1e5;
    Pin(object, {seen.x + marker.aside_, seen.y + kBob * static_cast<float>(std::sin(3 * frame.now + phase))}, zoom);
}

Object* MarkerLayer::MarkerAt(Vec2 point) const {
    const Vec2 at{point.x, GetRect().GetScreen().Size().y - point.y};
    for (const auto& marker : allPlayables)
        if (marker->isWanted_ && marker->GetRect().ScreenArea().Contains(at)) return &marker->GetObject();
    return nullptr;
}

}  // namespace client
