#include "client/map/city/map_controller.h"

#include <algorithm>
#include <random>

#include "base/repeatable_run.h"
#include "client/map/map_layer.h"
#include "client/map/places/places.h"
#include "client/map/trees/road_tree_controller.h"
#include "engine/scene3d/props.h"
#include "engine/world.h"

namespace client {

using namespace engine;

namespace {

constexpr float kLowestPlace = 2;  // metres: what is not higher stays scenery
constexpr int kMostDraws = 20;     // for each tree, should a square be built over
constexpr int kParts = 20;         // of a planted area, along each side

}  // namespace

void MapController::OnCreate() {
    Object& object = GetObject();
    mapService = object.Find<Map>();
    dynamicMapsService = object.Find<ZVDynamicMapsService>();
    playableLocationsService = object.Add<PlayableLocationsService>();
    places = object.Add<Places>(*mapService);
    TreeRange = dynamicMapsService->MaxDistance * 0.5f;
    for (const RoadUsage usage :
         {RoadUsage::kRoad, RoadUsage::kLocalRoad, RoadUsage::kHighway, RoadUsage::kControlledAccessHighway,
          RoadUsage::kFootpath, RoadUsage::kRail, RoadUsage::kFerry})
        RoadMaterialsDict[usage] = PavingOf(usage);
    if (ZVEmissionController* emission = object.Find<ZVEmissionController>()) {
        emission->SetMaterials({"walls"}, RoadBorderMat);
        for (const auto& [usage, material] : RoadMaterialsDict) emission->RoadMaterials.push_back(material);
    }
    MapStyle style = mapService->style;
    style.hasModels = allowModel_;
    style.roadWidth = 7;
    style.borderWidth = 1;
    dynamicMapsService->RenderingStyles = style;
    Subscribe();
}

void MapController::Subscribe() {
    Map& map = *mapService;
    map.segmentCreated.Connect([this](Object& o, const FeatureData& f) { StyleSegment(o, f); });
    const auto flood = [](Object& object, const FeatureData&) { object.layer = MapLayer::Water; };
    for (Map::Created* event : {&map.areaWaterCreated, &map.lineWaterCreated, &map.regionCreated})
        event->Connect(flood);
    const auto attach = [this](Object& o, const FeatureData&) { AttachPlace(o); };
    map.extrudedStructureCreated.Connect(attach);
    map.modelledStructureCreated.Connect(attach);
    map.loaded.Connect([this](const std::vector<std::string>& errors) {
        if (!std::exchange(HaveLoaded, true) && DayNightCycle && SunAndMoonController)
            SunAndMoonController->StartAnimating();
        ExchangeDataFromServer(errors);
    });
    map.restarted.Connect([this] {
        FellTrees();
        roads.nameTags.clear();
    });
    map.progressed.Connect([this](float progress) { Progress(progress); });
}

void MapController::StyleSegment(Object& segment, const FeatureData& feature) {
    segment.layer = MapLayer::Road;
    segment.Add<RoadNameTagHelper>(roads, feature.name);
}

bool MapController::IsPlace(const FeatureData& structure) { return structure.size.y > kLowestPlace; }

void MapController::AttachPlace(Object& structure) {
    if (IsPlace(structure.Find<MapFeature>()->data)) places->Attach(structure, transaprentMaterial);
}

MapController::PlaceComponents MapController::GetPlaceComponentsForPlaceId(const std::string& placeId) const {
    return places->PiecesOf(placeId);
}

std::size_t MapController::GetPlaceComponentCount() const { return places->Count(); }

MapController::PlaceComponents MapController::AllPlaceComponents() const {
    PlaceComponents all;
    places->Each([&](PlaceState& place) { place.EachPiece([&](ZVPlaceComponent& piece) { all.push_back(&piece); }); });
    return all;
}

MapController::PlaceComponents MapController::AllRepresentativePlaceComponents() const {
    PlaceComponents first;
    places->Each([&](PlaceState& place) { first.push_back(place.First()); });
    return first;
}

MapController::PlaceComponents MapController::GetRandomPlaceComponents(std::size_t count) const {
    static std::minstd_rand random(base::FreshSeed());
    const PlaceComponents all = AllRepresentativePlaceComponents();
    PlaceComponents chosen;
    std::ranges::sample(all, std::back_inserter(chosen), static_cast<std::ptrdiff_t>(count), random);
    std::ranges::shuffle(chosen, random);
    return chosen;
}

MapController::PlaceComponents MapController::GetBestAffordablePlaceComponents() const {
    PlaceComponents best = AllRepresentativePlaceComponents();
    std::erase_if(best, [](ZVPlaceComponent* place) { return !place->Interactable() || !place->Affordable(); });
    return best;
}

void MapController::CheckBuildingDetails() { places->BindAll(); }

void MapController::ArrangeAllZVPlaceIdOntoExtruded() {
    places->BindAll();
    places->Each(
        [](PlaceState& place) { place.EachPiece([](ZVPlaceComponent& piece) { piece.MakeOutlineNormal(); }); });
}

void MapController::ResetPlacePriceCalculations() {
    places->Each([](PlaceState& place) { place.First()->ResetPrice(); });
    places->CheckSigns();
}

void MapController::ExchangeDataFromServer(const std::vector<std::string>&) { HasMapLoaded = true; }

void MapController::ClearAllComponents() { places->Clear(); }

void MapController::ChangeMatOfWater(Vec3 colour) { Space::Of(GetObject()).pavings.SetColour(Paving::kWater, colour); }

void MapController::Progress(float progress) {
    if (progress >= 0.99f) {
        PhasedLoaded.Raise();
        GenerateTrees();
        places->signs->StartCalculatingSignDistance();
    } else {
        PhaseProgressed.Raise(progress);
    }
}

void MapController::GenerateTrees() {
    if (planting_) return;
    ForgetFarTrees();
    planting_ = Run(Plant(dynamicMapsService->CameraPosition));
}

// Where the map has gone. Who comes back finds new ones.
void MapController::ForgetFarTrees() {
    const glm::vec2 here = mapService->ToMap(dynamicMapsService->CameraPosition);
    const auto isFar = [&](const PlantedArea& area) {
        return glm::distance(glm::clamp(here, area.low, area.high), here) > dynamicMapsService->MaxDistance;
    };
    for (const PlantedArea& area : plantedAreaList)
        if (isFar(area) && area.trees) area.trees->Destroy();
    std::erase_if(plantedAreaList, isFar);
}

void MapController::FellTrees() {
    if (planting_) planting_->Stop();
    for (const PlantedArea& area : plantedAreaList)
        if (area.trees) area.trees->Destroy();
    plantedAreaList.clear();
}

// Ten a frame: each tree looks for its place with a ray.
Routine MapController::Plant(Vec3 middle) {
    const float partSize = 2 * TreeRange / kParts;  // on one grid, so that each part has trees of one area only
    const glm::vec2 at = glm::round(mapService->ToMap(middle) / partSize) * partSize;
    PlantedArea area{at - TreeRange, at + TreeRange, {}, {}};
    for (int part = 0; part < kParts * kParts; ++part) {
        const glm::vec2 inside = area.low + (glm::vec2(part % kParts, part / kParts) + .5f) * partSize;
        area.isOwn.push_back(!HasTreesAt(inside) && mapService->IsThere(inside));
    }
    std::uint32_t seed = static_cast<std::uint32_t>(plantedAreaList.size()) * 7919 + 1;
    neededTreeNum = TreeNumber;
    std::vector<glm::vec2> places;
    for (int draws = 0; static_cast<int>(places.size()) < neededTreeNum && draws < TreeNumber * kMostDraws; ++draws) {
        if (draws % 10 == 9) co_await NextFrame();
        const glm::vec2 place = glm::mix(area.low, area.high, glm::vec2(Chance(seed), Chance(seed + 1)));
        seed += 2;
        // There are some, or nothing to plant them on: not yet, or no more, as the player may leave meanwhile.
        if (!area.HasTreesAt(place) || !mapService->IsThere(place)) --neededTreeNum;
        else if (ValidatePlantPosition(mapService->ToScene(place))) places.push_back(place);
    }
    if (places.empty()) co_return;
    area.trees = GetObject().AddChild("Trees");
    plantedAreaList.push_back(area);
    GroundMesh::Crowd shadows{{{MakeTree(TreeKind::kBroad, 0), 0}}, {}};  // which are not drawn themselves
    for (const glm::vec2 place : places) {
        Object& tree = area.trees->AddChild("Tree");
        tree.position = {place.x, 0, place.y};
        tree.Add<RoadTreeController>();
        shadows.all.emplace_back(glm::translate(Mat4(1), tree.position));
    }
    area.trees->Add<Crowd>(std::move(shadows));
}

bool MapController::PlantedArea::HasTreesAt(glm::vec2 point) const {
    if (!Square{low, high}.Contains(point)) return false;
    const glm::ivec2 part = glm::min(glm::ivec2((point - low) / (high - low) * float(kParts)), kParts - 1);
    return isOwn[static_cast<std::size_t>(part.y * kParts + part.x)];
}

bool MapController::HasTreesAt(glm::vec2 point) const {
    return std::ranges::any_of(plantedAreaList, [&](const PlantedArea& area) { return area.HasTreesAt(point); });
}

bool MapController::ValidatePlantPosition(Vec3 point) {
    const glm::vec2 at = mapService->ToMap(point);
    if (HasTreesAt(at)) {
        --neededTreeNum;
        return false;
    }
    const auto isInTheWay = [](const Hit& hit) {
        if (const MapFeature* feature = hit.object->Find<MapFeature>(); feature && feature->data.isTreeless)
            return true;
        return hit.object->name.find("Region") == std::string::npos;
    };
    constexpr std::uint32_t kAllButDrops = ~(1u << MapLayer::Sign);
    const Ray down{{point.x, 200, point.z}, {0, -1, 0}};
    return std::ranges::none_of(Space::Of(GetObject()).Cast(down, 201, kAllButDrops), isInTheWay);
}

}  // namespace client
