#include "client/map/map_controller.h"

#include <algorithm>
#include <random>

#include "engine/scene3d/props.h"
#include "engine/world.h"

namespace client {

using namespace engine;

namespace {

constexpr float kLowestPlace = 2;  // metres: what is not higher stays scenery
constexpr int kMostDraws = 20;     // for each tree, should a square be built over

template <class T, class Use> void EachComponent(const T& registry, Use use) {
    for (const auto& [placeId, components] : registry)
        for (ZVPlaceComponent* component : components) use(*component);
}

}  // namespace

void MapController::OnCreate() {
    Object& object = GetObject();
    mapService = object.Find<Map>();
    dynamicMapsService = object.Find<ZVDynamicMapsService>();
    playableLocationsService = object.Add<PlayableLocationsService>();
    TreeRange = dynamicMapsService->MaxDistance * 0.5f;
    for (const RoadUsage usage : {RoadUsage::kRoad, RoadUsage::kLocalRoad, RoadUsage::kHighway,
                                  RoadUsage::kControlledAccessHighway, RoadUsage::kFootpath, RoadUsage::kRail,
                                  RoadUsage::kFerry})
        RoadMaterialsDict[usage] = PavingOf(usage);
    MapStyle style = mapService->style;
    style.hasModels = AllowModel;
    style.roadWidth = 7;
    style.borderWidth = 1;
    dynamicMapsService->RenderingStyles = style;
    Subscribe();
}

void MapController::Subscribe() {
    Map& map = *mapService;
    map.segmentCreated.Connect([this](Object& o, const FeatureData& f) { StyleSegment(o, f); });
    const auto flood = [](Object& object, const FeatureData&) { object.layer = MapLayer::Water; };
    for (Map::Created* event : {&map.areaWaterCreated, &map.lineWaterCreated, &map.regionCreated}) event->Connect(flood);
    const auto attach = [this](Object& o, const FeatureData& f) { AttachPlace(o, f); };
    map.extrudedStructureCreated.Connect(attach);
    map.modelledStructureCreated.Connect(attach);
    map.loaded.Connect([this](const std::vector<std::string>& errors) {
        if (!std::exchange(HaveLoaded, true) && DayNightCycle && SunAndMoonController)
            SunAndMoonController->StartAnimating();
        ExchangeDataFromServer(errors);
    });
    map.progressed.Connect([this](float progress) { Progress(progress); });
}

void MapController::StyleSegment(Object& segment, const FeatureData& feature) {
    segment.layer = MapLayer::Road;
    segment.Add<RoadNameTagHelper>(roads, feature.name);
}

void MapController::AttachPlace(Object& structure, const FeatureData& feature) {
    if (structure.Find<Solid>()->BuiltBox().Size().y <= kLowestPlace) return;
    auto& visual = structure.Add<ExtrudedBuildingVisualHelper>();
    visual.transaprentMaterial = transaprentMaterial;
    auto& place = structure.Add<ZVPlaceComponent>(*this);
    place.PlaceId = feature.placeId;
    place.hasZVData = questions.isKnown && questions.isKnown(feature.placeId);
    const MapFeature* source = structure.Find<MapFeature>();
    (feature.kind == FeatureData::kModelled ? place.modelStructureComponent : place.extrudedStructureComponent) = source;
    place.gameobjectReference = structure;
    place._extrudedBuildingVisualHelper = visual;
    structure.layer = MapLayer::Building;
    RegisterPlaceComponent(feature.placeId, place);
    PlaceCreated.Raise(place);
}

void MapController::RegisterPlaceComponent(const std::string& placeId, ZVPlaceComponent& component) {
    newPlaceComponents.push_back(component);
    allZvPlaceComponent[placeId].push_back(&component);
}

void MapController::UnRegisterPlaceComponent(const std::string& placeId, ZVPlaceComponent& component) {
    const auto found = allZvPlaceComponent.find(placeId);
    if (found == allZvPlaceComponent.end()) return;
    std::erase(found->second, &component);
    if (found->second.empty()) allZvPlaceComponent.erase(found);
}

MapController::PlaceComponents MapController::GetPlaceComponentsForPlaceId(const std::string& placeId) const {
    const auto found = allZvPlaceComponent.find(placeId);
    return found == allZvPlaceComponent.end() ? PlaceComponents() : found->second;
}

MapController::PlaceComponents MapController::AllPlaceComponents() const {
    PlaceComponents all;
    EachComponent(allZvPlaceComponent, [&](ZVPlaceComponent& component) { all.push_back(&component); });
    return all;
}

MapController::PlaceComponents MapController::AllRepresentativePlaceComponents() const {
    PlaceComponents first;
    for (const auto& [placeId, components] : allZvPlaceComponent) first.push_back(components.front());
    return first;
}

MapController::PlaceComponents MapController::GetRandomPlaceComponents(std::size_t count) const {
    static std::minstd_rand random(std::random_device{}());
    const PlaceComponents all = AllRepresentativePlaceComponents();
    PlaceComponents chosen;
    std::ranges::sample(all, std::back_inserter(chosen), static_cast<std::ptrdiff_t>(count), random);
    std::ranges::shuffle(chosen, random);
    return chosen;
}

MapController::PlaceComponents MapController::GetBestAffordablePlaceComponents() const {
    PlaceComponents best;
    for (const auto& [placeId, components] : allZvPlaceComponent) {
        const auto suits = [](ZVPlaceComponent* c) { return c->Affordable() && c->Interactable(); };
        if (const auto found = std::ranges::find_if(components, suits); found != components.end()) best.push_back(*found);
    }
    return best;
}

void MapController::CheckBuildingDetails() {
    EachComponent(allZvPlaceComponent, [](ZVPlaceComponent& component) { component.TryAssignSelfZVPlaceId(); });
}

void MapController::ArrangeAllZVPlaceIdOntoExtruded() {
    EachComponent(allZvPlaceComponent, [](ZVPlaceComponent& component) {
        component.TryAssignSelfZVPlaceId();
        component.MakeOutlineNormal();
    });
}

void MapController::ResetPlacePriceCalculations() {
    EachComponent(allZvPlaceComponent, [](ZVPlaceComponent& component) { component.ResetPrice(); });
}

void MapController::ExchangeDataFromServer(const std::vector<std::string>&) {
    HasMapLoaded = true;
    newPlaceComponents.clear();
}

void MapController::ClearAllComponents() { allZvPlaceComponent.clear(); }

void MapController::ChangeMatOfWater(Vec3 colour) {
    Space::Of(GetObject()).pavings.SetColour(Paving::kWater, colour);
}

void MapController::Progress(float progress) {
    if (progress >= 0.99f) {
        PhasedLoaded.Raise();
        GenerateTrees();
        StartCalculatingSignDistance.Raise();
    } else {
        PhaseProgressed.Raise(progress);
    }
    for (const auto& component : std::exchange(newPlaceComponents, {}))
        if (component) component->TryAssignSelfZVPlaceId();
}

void MapController::GenerateTrees() {
    const Vec3 middle = dynamicMapsService->CameraPosition;
    const glm::vec2 at = mapService->ToMap(middle);
    const auto isPlanted = [&](const PlantedArea& area) { return area.low == at - TreeRange; };
    if (std::ranges::any_of(plantedAreaList, isPlanted)) return;
    Run(Plant(middle));
}

// Ten a frame: each tree looks for its place with a ray.
Routine MapController::Plant(Vec3 middle) {
    const glm::vec2 at = mapService->ToMap(middle);
    const PlantedArea area{at - TreeRange, at + TreeRange};
    std::uint32_t seed = static_cast<std::uint32_t>(plantedAreaList.size()) * 7919 + 1;
    neededTreeNum = TreeNumber;
    std::vector<glm::vec2> places;
    for (int draws = 0; static_cast<int>(places.size()) < neededTreeNum && draws < TreeNumber * kMostDraws; ++draws) {
        if (draws % 10 == 9) co_await NextFrame();
        const glm::vec2 place = glm::mix(area.low, area.high, glm::vec2(Chance(seed), Chance(seed + 1)));
        seed += 2;
        if (ValidatePlantPosition(mapService->ToScene(place))) places.push_back(place);
    }
    plantedAreaList.push_back(area);
    GroundMesh::Crowd trees{{{MakeTree(TreeKind::kBroad, 2), 125}, {MakeTree(TreeKind::kBroad, 0), 640}}, {}};
    for (const glm::vec2 place : places) {
        const Mat4 stand = glm::translate(Mat4(1), {place.x, 0, place.y});
        trees.all.emplace_back(glm::rotate(stand, place.x, {0, 1, 0}));
    }
    GetObject().AddChild("Trees").Add<Crowd>(std::move(trees));
}

bool MapController::ValidatePlantPosition(Vec3 point) {
    const auto isInTheWay = [](const Hit& hit) {
        const std::string& name = hit.object->name;
        return name.find("Region") == std::string::npos && name.find("DroppingItem") == std::string::npos;
    };
    const auto hits = Space::Of(GetObject()).Cast({{point.x, 200, point.z}, {0, -1, 0}});
    const bool isBlocked = !hits.empty() && isInTheWay(hits.front());
    const glm::vec2 at = mapService->ToMap(point);
    const auto covers = [&](const PlantedArea& a) { return Square{a.low, a.high}.Contains(at); };
    const bool isPlanted = std::ranges::any_of(plantedAreaList, covers);
    neededTreeNum -= isPlanted;
    return !isBlocked && !isPlanted;
}

}  // namespace client
