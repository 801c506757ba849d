#include "client/map/markers/marker_layer.h"

#include <set>

#include "client/frame/menu_panel.h"
#include "client/map/camera/flyin_camera_controller.h"
#include "client/map/city/map_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/map/pinned.h"
#include "client/map/places/sign_layer.h"
#include "client/net/connection_manager.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"

namespace client {

using namespace engine;
using game::ZVPlayableLocation;

namespace {

constexpr float kFarthest = 1000, kFullSizeUntil = 215, kAboveRoof = 3;  // metres
constexpr float kSmallest = .7f, kLargest = 1.5f;
constexpr Vec2 kToken{44, 50};  // points
constexpr float kFarthestAside = 70;
constexpr float kReluctance = .3f;  // of one that has stepped aside to change sides
constexpr float kGlide = 12;        // in a second
constexpr double kGroundAgain = 1;  // seconds: buildings come later than markers, and grow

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

// ---- What there is

void MarkerLayer::GeneratePlayableLocation(const base::Ref<ZVPlayableLocation>& location) {
    const MarkerKind* kind = MarkerKindOf(*location);
    if (!kind || !location->centerPoint) return;
    // The store tells of it again if it had forgotten the region.
    Remove([&](const ZVPlayableLocation& known) { return known.googlePlaceId == location->googlePlaceId; });
    auto& floating = FloatingSignController::Make(*tokens, "PlaceSign");
    PlayableLocationController& marker =
        *allPlayables.emplace_back(*floating.GetObject().FindInTree<PlayableLocationController>().front());
    marker.locationModel = location;
    marker.Dress(*kind);
    marker.floating_ = floating;
    marker.map = MainSceneController::instance->mapController->mapService;
    floating.target = [&marker] { return marker.Point(); };  // it carries the marker, and so goes with it
    floating.GetObject().SetActive(false);
    KeepSignsFrom(marker.GetObject());
}

void MarkerLayer::KeepSignsFrom(Object& mark) {
    std::erase_if(signs_->coveringUI, [](const auto& part) { return !part; });
    signs_->coveringUI.emplace_back(mark);
}

void MarkerLayer::GeneratePlayableLocation(const base::List<ZVPlayableLocation>& locations) {
    for (const auto& location : locations) GeneratePlayableLocation(location);
}

FloatingSignController& MarkerLayer::AddSymbol(const std::string& symbol, Object& over, float above) {
    auto& floating = FloatingSignController::Make(*tokens, symbol);
    floating.target = [over = Handle(over), above] { return over ? WorldPosition(*over) + Vec3(0, above, 0) : Vec3(); };
    symbols_.push_back({floating, over});
    KeepSignsFrom(*floating.GetObject().Children().front());
    return floating;
}

void MarkerLayer::Remove(const std::function<bool(const ZVPlayableLocation&)>& goes) {
    std::erase_if(allPlayables, [&](const auto& marker) {
        if (!goes(*marker->locationModel)) return false;
        marker->Floating().GetObject().Destroy();
        return true;
    });
}

void MarkerLayer::ForgetUnstored() {
    std::set<std::string_view> stored;
    for (const auto& location : DataController::Instance()->AllPlayableLocations()) stored.insert(location->ModelId());
    Remove([&](const ZVPlayableLocation& location) { return !stored.contains(location.ModelId()); });
}

// ---- Where it is

void MarkerLayer::OnLateUpdate(const Frame& frame) {
    const FlyinCameraController* flyin = FlyinCameraController::Find();
    const App& app = App::Current();
    if (!flyin || !app.camera) return;
    const Vec2 size = GetRect().GetScreen().Size();
    view_ = app.camera->Matrix(size.x / size.y);
    const Space& city = Space::Of(MainSceneController::instance->GetObject());
    taken_ = FiguresSeen(*city.player);
    TakeHudRoom();
    const bool isOnMap = !flyin->IsShown();
    const bool isElsewhere = &Space::Of(app.camera->GetObject()) != &city;  // at a house of another town
    const bool areShown = !isElsewhere && (isOnMap || (flyin->IsFlying() && !MenuPanelController::IsMenuPanelOpen()));
    for (const auto& marker : allPlayables) PlaceMarker(*marker, isOnMap, areShown, frame);
    std::erase_if(symbols_, [&](const Symbol& symbol) {
        if (symbol.floating && symbol.over) return false;
        if (symbol.floating) symbol.floating->GetObject().Destroy();
        return true;
    });
    for (const Symbol& symbol : symbols_) Place(*symbol.floating, areShown && symbol.over->IsActiveInTree(), 1, frame);
}

void MarkerLayer::TakeHudRoom() {
    const float height = GetRect().GetScreen().Size().y;
    for (const auto& part : coveringUI) {
        if (!part || !part->IsActiveInTree() || part->alpha == 0) continue;
        const Area area = part->GetRect()->ScreenArea();
        taken_.push_back({area.x, height - area.End(), area.width, area.height});
    }
}

// Shops share buildings. Gives the shortest step to a side that frees it and keeps it whole; none: it is not shown.
std::optional<float> MarkerLayer::TakeRoom(const Area& wanted, float asideBefore) {
    const auto moved = [&](float step) { return Area{wanted.x + step, wanted.y, wanted.width, wanted.height}; };
    const auto cost = [&](float step) { return std::abs(step) + kReluctance * std::abs(step - asideBefore); };
    std::vector<Area> near;
    for (const Area& other : taken_)
        if (Overlap(other, {wanted.x - kFarthestAside, wanted.y, wanted.width + 2 * kFarthestAside, wanted.height}))
            near.push_back(other);
    std::optional<float> best;
    const Area picture = room->GetRect()->ScreenArea();
    const float mostLeft = picture.x - wanted.x, mostRight = picture.Right() - wanted.Right();
    const auto consider = [&](float step) {
        if (step < mostLeft || step > mostRight) return;
        if (std::abs(step) > kFarthestAside || (best && cost(step) >= cost(*best))) return;
        if (std::ranges::none_of(near, [&](const Area& other) { return Overlap(other, moved(step)); })) best = step;
    };
    for (const float step : {0.f, mostLeft, mostRight}) consider(step);
    for (const Area& other : near) {
        consider(other.Right() - wanted.x + 1);
        consider(other.x - wanted.Right() - 1);
    }
    if (best) taken_.push_back(moved(*best));
    return best;
}

void MarkerLayer::PlaceMarker(PlayableLocationController& marker, bool isOnMap, bool isShown, const Frame& frame) {
    if (isOnMap) marker.isVisited_ = false;
    FloatingSignController& floating = marker.Floating();
    floating.isHeld = marker.isClicked_ || marker.isOpening_;
    if (floating.GetObject().IsActive() && frame.now - marker.groundedAt_ >= kGroundAgain) {
        marker.groundedAt_ = frame.now;
        marker.FindGround();
    }
    Place(floating, isShown || marker.isVisited_, marker.isVisited_ ? kLargest : 1, frame);
}

void MarkerLayer::Place(FloatingSignController& floating, bool mayBeShown, float largest, const Frame& frame) {
    const Vec2 size = GetRect().GetScreen().Size();
    floating.ResetFloatingTarget();
    const glm::vec4 p = view_ * glm::vec4(floating.point + Vec3(0, kAboveRoof + floating.Bob(frame.now), 0), 1);
    const Vec2 at{(p.x / p.w + 1) / 2 * size.x, (p.y / p.w + 1) / 2 * size.y};
    const bool isInSight = p.w > 0 && p.w < kFarthest && room->GetRect()->ScreenArea().Contains({at.x, size.y - at.y});
    const float zoom = std::clamp(kFullSizeUntil / std::max(p.w, 1.f), kSmallest, largest);
    std::optional<float> aside;
    if (isInSight && mayBeShown && floating.DetermineVisiablility())
        aside = TakeRoom({at.x - kToken.x * zoom / 2, at.y, kToken.x * zoom, kToken.y * zoom}, floating.aside.x);
    floating.isWanted = aside.has_value();

    Object& object = floating.GetObject();
    if (!floating.isWanted && !object.IsActive()) return;
    const float share = object.alpha > 0 ? std::min(1.f, kGlide * static_cast<float>(frame.delta)) : 1;
    if (aside) floating.aside.x = glm::mix(floating.aside.x, *aside, share);
    object.SetActive(true);
    object.SetActive(floating.Advance(at + floating.aside, zoom, frame.delta) && p.w > 0);
}

Object* MarkerLayer::MarkerAt(Vec2 point) const {
    const Vec2 at{point.x, GetRect().GetScreen().Size().y - point.y};
    for (const auto& marker : allPlayables)
        if (marker->Floating().isWanted && marker->GetRect().ScreenArea().Contains(at)) return &marker->GetObject();
    for (const auto& [floating, over] : symbols_)
        if (over && floating && floating->isWanted &&
            floating->GetObject().Children().front()->GetRect()->ScreenArea().Contains(at))
            return over.Get();
    return nullptr;
}

}  // namespace client
