#pragma once

#include <map>
#include <optional>
#include <string>

#include "client/map/places/building_visual_helper.h"
#include "engine/maps/map.h"

namespace client {

// Marks a piece of the building that a preview map shows.
class ShotBuildingController : public engine::Component {
public:
    std::string placeId;
    engine::Handle<ExtrudedBuildingVisualHelper> _extrudedBuildingVisualHelper;

    // Floor 0: none. Buildings without a record have no floors that one could choose.
    void HighlightFloor(int floor, float buildingHeight, int floorCount);
};

// A small map of its own that shows one building, framed by a camera: for the building's sheet and for pictures of it.
class CameraMapController : public engine::Component {
public:
    struct Skin {  // of a building design
        std::string id;
        engine::Material wall, roof;
    };
    struct Shot {
        int width = 0, height = 0;
        std::vector<std::uint8_t> pixels;  // RGBA, the top row first
        bool isReal = false;               // false: the map has no such building
    };
    using Materials = std::optional<std::array<engine::Material, 2>>;  // wall and roof; none: the building's own

    std::string targetGoogleId;
    engine::LatLng currentLatLng;
    int allSameCount = 1;
    std::vector<engine::Handle<ShotBuildingController>> allTargetCompoenent;
    Materials allMats;
    engine::Handle<engine::Camera> usingCamera;
    engine::Handle<engine::Object> usingCameraContainer;
    bool finishLoading = false;
    std::function<int(const std::string& placeId)> FloorCountOf;  // of the place's record; 0: not known
    bool AllowModel = false;
    std::function<Shot(const engine::Camera& camera)> TakePicture;

    // Right after the map's object has been made, before its first frame. The camera has to be in the same Space;
    // without one, a child of the map's object is made.
    void ShotPlaceId(const std::string& googlePlaceId, double latitude, double longitude, int sameIdCount,
                     const Materials& mats, engine::Camera* camera = nullptr);
    void HightlightFloor(int floor);
    void MatChanged(const Materials& mats);
    void ShotBuildingChangePlace(const Skin& skin) { MatChanged({{skin.wall, skin.roof}}); }
    // One picture for each design, then the building looks as before.
    engine::Routine ScreenShotForBuildingDesigns(std::vector<Skin> designs,
                                                 std::function<void(std::map<std::string, Shot>)> handler);
    bool UseRealShot() const { return !allTargetCompoenent.empty(); }

    void OnCreate() override;
    void OnStart() override;

private:
    engine::Map& MapsService() const { return *GetObject().Find<engine::Map>(); }
    void Adopt(engine::Object& structure, const engine::FeatureData& feature);
    void Dress(ShotBuildingController& piece);
    void Progress(float progress);
    void Frame();

    int _shotFloor = 0;
};

}  // namespace client
