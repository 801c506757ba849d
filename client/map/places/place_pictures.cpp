#include "client/map/places/place_pictures.h"

#include "client/map/map_layer.h"
#include "client/map/places/place_state.h"
#include "client/map/previews/photograph.h"
#include "client/net/data_controller.h"
#include "design/tables/building_design.h"
#include "model/division/division.h"
#include "model/map/place.h"

namespace client {

using namespace engine;
using Design = CameraMapController::Design;
using Shot = CameraMapController::Shot;
using SpriteRef = std::shared_ptr<const Sprite>;

namespace {

constexpr double kLookAgain = 0.1, kLongestWait = 20;  // seconds
constexpr int kSide = 256;                             // pixels
constexpr float kLens = 34, kLookFrom = 20, kLookDown = 17;

DataController& Store() { return *DataController::Instance(); }

Design DesignOf(const game::Ref<game::ZVPlace>& record) {
    const Design design = record ? DesignWornBy(*record) : nullptr;
    return design ? design : game::ZVBuildingDesign::DefaultBuildingDesign(Store());
}

std::string IdOf(const Design& design) { return design ? design->buildingDesignId.str() : std::string(); }

// Destroys an object when the routine that made it ends, for whatever reason.
struct Temporary {
    Handle<Object> object;
    ~Temporary() {
        if (object) object->Destroy();
    }
};

// Hides the buildings between a camera and the pieces, and makes these solid, for as long as it exists.
class ClearView {
public:
    ClearView(const ZVPlaceComponent::Pieces& pieces, Vec3 centre, Vec3 eye) {
        const Space& space = Space::Of(pieces.front()->GetObject());
        const Vec3 back = (eye - centre) * Vec3(1, 0, 1);
        for (std::size_t slot = 0; slot < space.solids.size(); ++slot) {
            const glm::vec4 sphere = space.spheres[slot];
            const Vec3 way = Vec3(sphere) + space.shift - centre;
            if (sphere.w <= 0 || glm::dot(way, back) < 0 || glm::length(way) > glm::length(back) + sphere.w) continue;
            Object& object = space.solids[slot]->GetObject();
            layers_.emplace_back(&object, std::exchange(object.layer, MapLayer::Hidden));
        }
        for (ZVPlaceComponent* piece : pieces) {
            if (piece->GetSolid().IsSeeThrough()) seeThrough_.push_back(piece);
            piece->_extrudedBuildingVisualHelper->MakeSolid();
        }
    }
    ~ClearView() {
        for (const auto& [object, layer] : layers_) object->layer = layer;
        for (ZVPlaceComponent* piece : seeThrough_) piece->_extrudedBuildingVisualHelper->MakeTransparent();
    }

private:
    std::vector<std::pair<Object*, int>> layers_;
    ZVPlaceComponent::Pieces seeThrough_;
};

// By day, as the small maps of other pictures are lit. They stand side by side, and outlast the night.
class Daylight {
public:
    explicit Daylight(Space& space) : space_(space), before_(std::exchange(space.light, Light::kDay)) {}
    ~Daylight() { space_.light = before_; }

private:
    Space& space_;
    Light before_;
};

// Of the pieces where they stand, with the city behind them.
SpriteRef PhotographPieces(const ZVPlaceComponent::Pieces& pieces) {
    const Temporary holder{Space::Of(pieces.front()->GetObject()).GetObject().AddChild("BuildingLiveCaptureImage")};
    Camera& camera = holder.object->Add<Camera>();
    camera.fieldOfView = kLens;
    camera.layers = 1u << MapLayer::Building;
    camera.Orbit({}, kLookFrom, kLookDown, 1);
    Vec3 centre;
    ZVPlaceComponentExtensions::CalculateSizeAndCameraAngle(pieces, centre, holder.object->position, camera);
    const ClearView clear(pieces, centre, camera.Eye());
    const Daylight day(Space::Of(*holder.object));
    return Photograph(camera, kSide, kSide);
}

// The first picture under a key stays, so that all who asked show the same one.
void Deliver(const std::string& placeId, const Design& design, const SpriteRef& sprite,
             const ZVPlaceComponent::PictureHandler& callback) {
    if (sprite) Store().AddDivisionSpriteToCache(placeId, IdOf(design), sprite);
    if (callback) callback->Invoke(Store().GetDivisionSpriteFromCache(placeId, IdOf(design)));
}

Routine FromPreview(std::string placeId, game::Ref<game::ZVLocation> location, Design design,
                    ZVPlaceComponent::PictureHandler callback) {
    const auto sprite = std::make_shared<SpriteRef>();
    if (!Store().GetDivisionSpriteFromCache(placeId, IdOf(design))) {
        const ShotHandler keep(Store(), [sprite](Shot shot) { *sprite = shot.isReal ? shot.sprite : nullptr; });
        co_await GetScreenShotOfBuildingDesign(location->lat, location->lng, design, placeId, keep);
    }
    Deliver(placeId, design, *sprite, callback);
}

Routine FromTheCity(Handle<ZVPlaceComponent> piece, std::string placeId, Design design,
                    ZVPlaceComponent::PictureHandler callback) {
    SpriteRef sprite;
    if (!Store().GetDivisionSpriteFromCache(placeId, IdOf(design))) {
        co_await EndOfFrame();
        if (piece) sprite = PhotographPieces(piece->AllPieces());
    }
    Deliver(placeId, design, sprite, callback);
}

Routine Nothing(ZVPlaceComponent::PictureHandler callback) {
    if (callback) callback->Invoke(nullptr);
    co_return;
}

}  // namespace

// These hand on copies of all they need: the piece may leave the map while the picture is made.

Routine ZVPlaceComponent::GetScreenShotByLoadingNewMap(PictureHandler callback) {
    const auto record = ZVPlace();
    const Design design = DesignOf(record);
    const bool isDressed = place_->rise == 1 && place_->skin && place_->_currentZvBuildingDesign == design;
    if (isDressed && GetSolid().IsEnabled()) return GetScreenShotBySingleCamera(callback);
    return FromPreview(PlaceId, Location(), design, callback);
}

Routine ZVPlaceComponent::GetScreenShotBySingleCamera(PictureHandler callback) {
    const auto record = ZVPlace();
    return record ? FromTheCity(*this, PlaceId, DesignOf(record), callback) : Nothing(callback);
}

Routine GetScreenShotOfBuildingDesign(double latitude, double longitude, Design design, std::string placeId,
                                      ShotHandler handler) {
    const auto shots = std::make_shared<std::optional<std::map<std::string, Shot>>>();
    const Temporary holder{App::Current().world.Root().AddChild("building picture")};
    CameraMapController& preview = CameraMapController::Make(*holder.object);
    preview.ShotPlaceId(placeId, latitude, longitude, -1, {}, preview.OwnCamera());
    double waited = 0;
    for (; !preview.finishLoading && waited < kLongestWait; waited += kLookAgain) co_await Seconds(kLookAgain);
    if (preview.finishLoading)
        preview.Run(
            preview.ScreenShotForBuildingDesigns({design}, [shots](auto result) { *shots = std::move(result); }));
    for (; !*shots && waited < kLongestWait; waited += kLookAgain) co_await Seconds(kLookAgain);
    if (handler) handler->Invoke(*shots ? (**shots)[IdOf(design)] : Shot());
}

Routine GetScreenShotOfBuildingDesign(double latitude, double longitude, const game::ZVDivision& division,
                                      ShotHandler handler) {
    return GetScreenShotOfBuildingDesign(latitude, longitude, division.BuildingDesign(Store()),
                                         division.googlePlaceId.str(), handler);
}

}  // namespace client
