// How a place looks: a plot or a building, in which skin, with which entrance and effects.
#include <algorithm>
#include <numeric>

#include "base/texts.h"
#include "client/assets/asset_bundler_loader.h"
#include "client/frame/effects/particle_manager.h"
#include "client/frame/effects/scene_effects.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_layer.h"
#include "client/map/places/entrance.h"
#include "client/map/places/places.h"
#include "client/map/places/scaffolding_controller.h"
#include "client/map/uncovered.h"
#include "client/map/vehicles/traffic.h"
#include "client/net/data_controller.h"
#include "design/designs.h"
#include "design/tables/building_design.h"
#include "engine/world.h"
#include "model/map/place.h"

namespace client {

using namespace engine;

namespace {

constexpr double kWaitBeforeRising = 2.5;  // seconds: the contract still covers the map
constexpr double kRising = 1, kParapetGrowing = 3;
constexpr int64_t kLeastAreaWithEntrance = 400;  // square metres

bool IsFlyMode() { return MainSceneController::instance && MainSceneController::instance->isFlyMode; }

// On the tour, buildings that nobody knows stand as well. The store never hears of the record.
game::Ref<game::ZVPlace> Placeholder(const std::string& placeId) {
    constexpr const char* kIds[] = {"apartment1", "house1", "lemonadestand1", "callcenter1", "playground1",
                                    "dogebnb1",   "hotel1", "phonerepair1",   "office1",     "cafe1"};
    const auto units = base::ToUtf16(placeId);
    auto place = std::make_shared<game::ZVPlace>();
    place->googlePlaceId = placeId;
    place->buildingDesignId = kIds[std::accumulate(units.begin(), units.end(), std::size_t{0}) % std::size(kIds)];
    return place;
}

void SetRise(PlaceState& place, float rise) {
    place.rise = rise;
    place.EachPiece([&](ZVPlaceComponent& piece) { piece.GetSolid().SetRise(rise); });
}

void SetParapet(PlaceState& place, float share) {
    place.EachPiece([&](ZVPlaceComponent& piece) { piece.GetSolid().SetParapet(share); });
}

void RemoveEntrance(PlaceState& place) {
    if (place._specialLogo) place._specialLogo->Destroy();
    place._logoBuildingDesign = nullptr;
}

bool HasBeenBought(const PlaceState& place) {
    return std::ranges::any_of(place.pieces, [](const auto& piece) { return piece && piece->purchaseNewSignal; });
}

}  // namespace

bool ZVPlaceComponent::IsLand() const { return place_->isLand; }

void ZVPlaceComponent::RefreshFromZVPlace() {
    const auto record = ZVPlace();
    if ((record && record->soldRooms.size() > 0) || IsFlyMode()) {
        BuildSkin();
        BuildSpecialModel();
    } else {
        BuildLand();
    }
    AssignOwnedSigns();
}

// ---- Land and skin

void ZVPlaceComponent::BuildLand() {
    if (std::exchange(place_->isLand, true)) return;
    if (place_->growth) place_->growth->Stop();
    RemoveEntrance(*place_);
    SetRise(*place_, 0);
    SetParapet(*place_, 1);
}

void ZVPlaceComponent::BuildSkin() {
    PlaceState& place = *place_;
    if (std::exchange(place.isLand, false)) {
        if (HasBeenBought(place)) place.growth = places_->Run(GrowthBack(place_));
        else StandUp(place_);
    }
    if (!ZVPlace()) place.placeholder = Placeholder(PlaceId);
    const auto design = DesignWornBy(*ZVPlace());
    if (!design && ZVPlace()->buildingDesignId.empty()) {
        if (!std::exchange(place._currentZvBuildingDesign, nullptr)) return;
        place.skin.reset();
        return place.EachPiece([](ZVPlaceComponent& piece) { piece._extrudedBuildingVisualHelper->Wear({}); });
    }
    if (!design || design == place._currentZvBuildingDesign) return;
    place._currentZvBuildingDesign = design;
    places_->Dress(place_);
}

// Somebody else has bought it: the house stands at once, and its parapet grows. While the map is still hidden there is
// nobody to see that.
void ZVPlaceComponent::StandUp(const std::shared_ptr<PlaceState>& place) {
    SetRise(*place, 1);
    const auto& scene = MainSceneController::instance;
    if (scene && scene->HasLanded()) place->growth = places_->Run(BuildParapet(place, GetWorld()));
}

// Ends with the place, not with one of its pieces.
Routine ZVPlaceComponent::GrowthBack(std::shared_ptr<PlaceState> place) {
    const World& world = place->First()->GetWorld();
    co_await Seconds(kWaitBeforeRising);
    co_await UntilMapIsUncovered();
    if (ZVPlaceComponent* piece = place->First()) piece->AddParticleToBuildingMesh(ParticleType::Dust);
    for (double time = 0; time < kRising; time += world.GetFrame().delta) {
        SetParapet(*place, 0);
        SetRise(*place, static_cast<float>(time / kRising));
        co_await NextFrame();
    }
    SetRise(*place, 1);
    place->EachPiece([](ZVPlaceComponent& piece) { piece.purchaseNewSignal = false; });
    if (ZVPlaceComponent* piece = place->First()) piece->BuildSpecialModel();
    co_await BuildParapet(place, world);
}

Routine ZVPlaceComponent::BuildParapet(std::shared_ptr<PlaceState> place, const World& world) {
    for (double time = 0; time < kParapetGrowing; time += world.GetFrame().delta) {
        SetParapet(*place, static_cast<float>(Eased(Ease::Out, time / kParapetGrowing)));
        co_await NextFrame();
    }
    SetParapet(*place, 1);
}

// ---- The entrance

void ZVPlaceComponent::BuildSpecialModel() {
    PlaceState& place = *place_;
    const auto design = place._currentZvBuildingDesign;
    if (design == place._logoBuildingDesign) return;
    RemoveEntrance(place);
    if (!design || place.rise < 1 || !places_->map.Roads()) return;
    const auto record = ZVPlace();
    if (!record || record->soldRooms.size() == 0) return;
    place._logoBuildingDesign = design;
    const auto& size = record->placeSize;
    if (!size || int64_t{size->length} * size->width < kLeastAreaWithEntrance) return;
    const auto model = design->EntranceModelDesign(*DataController::Instance());
    if (!model) return;
    AssetBundlerLoader::Instance()->LoadAsset(model, WhenLoaded(GetObject(), [this, design](const Asset& asset) {
                                                  if (place_->_logoBuildingDesign == design && !place_->_specialLogo)
                                                      InstallEntrance(asset.content);
                                              }));
}

// On a wall that is seen from the way to the player. Where that begins nearly always does, so that the way itself is
// seldom needed.
void ZVPlaceComponent::InstallEntrance(std::string_view model) {
    const ShapeRef shape = MakeEntrance(model);
    const Vec3 street = ClosetMeshPoint();
    if (!shape || street == Vec3(0)) return;
    const Ring& footprint = GetSolid().Mesh().footprint;
    auto wall = FindEntranceWall(footprint, places_->map.ToMap(street));
    if (!wall && Traffic::instance)
        Traffic::instance->GetClosetRoadPositionOfBuilding(*this, [&](const RoadPath& path) {
            for (std::size_t i = 0; i < path.size() && !wall; ++i) wall = FindEntranceWall(footprint, path[i]);
        });
    if (!wall) return;
    Object& entrance = GetObject().AddChild("entrance");
    entrance.position = places_->map.ToScene(wall->middle) - WorldPosition(GetObject());
    entrance.rotation = LookRotation({wall->out.x, 0, wall->out.y});
    entrance.Add<Model>(shape, kEntranceSeenUntil).isTappable = true;  // as a part of its building
    _extrudedBuildingVisualHelper->AddDecoration(entrance);
    place_->_specialLogo = entrance;
}

// ---- Marks and effects

void ZVPlaceComponent::MakeOutlineNormal() {
    if (GetSolid().OutlineWidth() > 0) {
        GetSolid().SetOutline({}, 0);
        _extrudedBuildingVisualHelper->BackToNormalFromBlick();
    }
    controlType = ExtrudedControlType::None;
}

void ZVPlaceComponent::HighlightFloor(int32_t floor, float buildingHeight) {
    selectedFloor = floor;
    if (floor == 0) return _extrudedBuildingVisualHelper->HighlightFloor(false, 1, 0, 0);
    const auto record = ZVPlace();
    if (!record || record->floorCount < 1) return;
    const auto top = static_cast<float>(floor), count = static_cast<float>(record->floorCount);
    const float drawnHeight = buildingHeight * GetSolid().BuiltBox().high.y / Feature().size.y;
    _extrudedBuildingVisualHelper->HighlightFloor(true, drawnHeight, (top - 1) / count, top / count);
}

void ZVPlaceComponent::ShowComboEffect(bool show) {
    place_->EachPiece([&](ZVPlaceComponent& piece) {
        Object& object = piece.GetObject();
        ComboEffectController* combo = object.Find<ComboEffectController>();
        if (show && !combo) {
            object.Add<ComboEffectController>().InitComboEffect(object);
            // Around a camera in a see-through house it would tint the whole picture.
            if (Object* shell = object.FindByName("ComboEffect"))
                piece._extrudedBuildingVisualHelper->AddDecoration(*shell);
        }
        if (!show && combo) combo->Destroy();
    });
}

void ZVPlaceComponent::ShowFireworkEffect(Vec3 target) {
    Run([this, target]() -> Routine {
        co_await UntilMapIsUncovered();
        if (!GetObject().Find<FireworkEffectController>())
            GetObject().Add<FireworkEffectController>().targetPos = target;
        AddParticleToBuildingMesh(ParticleType::Dust);
    });
}

void ZVPlaceComponent::ShowScaffoldingEffect() {
    if (!GetObject().Find<ScaffoldingController>()) GetObject().Add<ScaffoldingController>();
    ShowScaffoldingEffectBorder();
}

void ZVPlaceComponent::ShowScaffoldingEffectBorder() { AddParticleToBuildingMesh(ParticleType::ScaffoldingHighlight); }

void ZVPlaceComponent::ShowBuildingCollectRentEffect() { AddParticleToBuildingMesh(ParticleType::BuildingCoinCollect); }

void ZVPlaceComponent::AddParticleToBuildingMesh(ParticleType type) {
    place_->EachPiece([&](ZVPlaceComponent& piece) {
        Object& building = piece.GetObject();
        Object* effect =
            ParticleManager::Instance()->CreateParticleEffectType(type, building, {}, Vec3(1), false, true);
        if (!effect) return;
        ParticleHelper::SetParticleGroupShapeMesh(*effect, &building);
        ParticleHelper::Play(*effect);
    });
}

}  // namespace client
