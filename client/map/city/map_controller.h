#pragma once

#include <map>
#include <string>
#include <vector>

#include "client/map/city/dynamic_maps_service.h"
#include "client/map/city/playable_locations_service.h"
#include "client/map/city/road_name_tag_helper.h"
#include "client/map/city/sun_moon_controller.h"
#include "client/map/places/place_component.h"

namespace client {

class Places;

// Sits beside the maps service: gives everything that the map brings its look, turns buildings into places that can be
// tapped, and finds them by their id.
class MapController : public engine::Component {
public:
    using PlaceComponents = std::vector<ZVPlaceComponent*>;
    using RoadMaterial = engine::Paving;  // a kind of ground, whose look Space::pavings has

    explicit MapController(bool allowModel = false)
        : allowModel_(allowModel) {}  // modelled buildings beside plain ones

    engine::Handle<engine::Map> mapService;
    engine::Handle<ZVDynamicMapsService> dynamicMapsService;
    engine::Handle<PlayableLocationsService> playableLocationsService;
    engine::Handle<Places> places;
    engine::Handle<ZVSunMoonController> SunAndMoonController;  // optional
    bool DayNightCycle = true;                                 // starts with the first complete map
    bool HasMapLoaded = false;
    bool HaveLoaded = false;

    RoadRegistry roads;  // names and lamps

    int TreeNumber = 200;  // for each square that is planted
    float TreeRange = 500;
    std::map<engine::RoadUsage, RoadMaterial> RoadMaterialsDict;
    RoadMaterial RoadBorderMat = engine::Paving::kKerb;
    engine::Material transaprentMaterial{.opacity = 0.18f};

    // Progress of the map from 0 to below 0.99, and its end. The start-up's loading bar follows them.
    engine::Event<float> PhaseProgressed;
    engine::Signal PhasedLoaded;

    PlaceComponents GetPlaceComponentsForPlaceId(const std::string& placeId) const;
    std::size_t GetPlaceComponentCount() const;
    PlaceComponents AllPlaceComponents() const;
    PlaceComponents AllRepresentativePlaceComponents() const;           // the first piece of each place
    PlaceComponents GetRandomPlaceComponents(std::size_t count) const;  // of different places
    PlaceComponents GetBestAffordablePlaceComponents() const;
    // These three return at once; the work is spread over the next frames.
    void CheckBuildingDetails();
    void ArrangeAllZVPlaceIdOntoExtruded();
    void ResetPlacePriceCalculations();
    void ExchangeDataFromServer(const std::vector<std::string>& errors = {});
    void ClearAllComponents();
    void ChangeMatOfWater(engine::Vec3 colour);

    void GenerateTrees();
    bool ValidatePlantPosition(engine::Vec3 point);

    static bool IsPlace(const engine::FeatureData& structure);  // or only scenery

    void OnCreate() override;

private:
    struct PlantedArea {
        glm::vec2 low, high;
        std::vector<bool> isOwn;  // for each part, by rows; others had trees of an earlier area
        engine::Handle<engine::Object> trees;

        bool HasTreesAt(glm::vec2 point) const;
    };
    void Subscribe();
    void StyleSegment(engine::Object& segment, const engine::FeatureData& feature);
    void AttachPlace(engine::Object& structure);
    void Progress(float progress);
    engine::Routine Plant(engine::Vec3 middle);
    void ForgetFarTrees();
    bool HasTreesAt(glm::vec2 point) const;
    void FellTrees();

    std::vector<PlantedArea> plantedAreaList;
    int neededTreeNum = 0;
    const bool allowModel_;
    engine::RoutineHandle planting_;
};

}  // namespace client
