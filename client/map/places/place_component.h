// A building of the map as the game sees it: its record, its price, its look and its signs.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/map/places/building_visual_helper.h"
#include "client/net/handlers.h"
#include "engine/maps/features.h"
#include "model/enums.h"

namespace game {
struct ZVDivision;
struct ZVLocation;
struct ZVPlace;
}  // namespace game

namespace engine {
class Camera;
class Sprite;
}  // namespace engine

namespace client {

class Places;
struct PlaceState;
enum class ParticleType;

enum class ExtrudedControlType { None = 0, Selected = 1 };

struct PlaceMeasure {
    engine::Vec3 size;                     // of all pieces together: width, height, length
    game::Ref<game::ZVLocation> location;  // null: the place is no longer on the map
    int32_t distance = 0;                  // metres from the player
};

// On each piece of a building that is a place one can buy rooms in. All pieces with one place id are one place and
// share one state: it does not matter which of them is asked, and telling one of them is enough.
class ZVPlaceComponent : public engine::Component {
public:
    using Pieces = std::vector<ZVPlaceComponent*>;
    using PictureHandler = ValueHandler<std::shared_ptr<const engine::Sprite>>;

    ZVPlaceComponent(Places& places, std::string placeId);  // Places::Attach makes them

    const std::string PlaceId;
    bool hasZVData = false;  // bound to a place record
    const engine::MapFeature* extrudedStructureComponent = nullptr;
    const engine::MapFeature* modelStructureComponent = nullptr;
    engine::Handle<engine::Object> gameobjectReference;
    engine::Handle<ExtrudedBuildingVisualHelper> _extrudedBuildingVisualHelper;
    ExtrudedControlType controlType = ExtrudedControlType::None;
    bool purchaseNewSignal = false;  // set before a purchase, cleared if it fails: the building rises slowly
    int32_t selectedFloor = 0;

    // ---- What it is

    game::Ref<game::ZVPlace> ZVPlace() const;  // null while the server has told nothing of it
    const engine::FeatureData& Feature() const;
    const std::string& PlaceName() const { return Feature().name; }
    game::PlaceUsageType PlaceUsageType() const;
    std::string Address() const;
    game::Ref<game::ZVLocation> Location() const;
    Pieces AllPieces() const;              // of the place, this one among them
    engine::Box Bounds() const;            // of this piece in the scene, as built, however flat it is now
    engine::Vec3 ClosetMeshPoint() const;  // the nearest point that one can walk to; zero without one

    // ---- Prices

    int64_t Price();  // of the cheapest room, with its duties; 0: there is none
    int64_t StampDuty();
    int64_t DistanceDuty();
    void ResetPrice();
    bool Affordable();
    bool Interactable() const;  // shows that it is for sale
    int32_t CheapestAvailableFloor(float height) const;
    PlaceMeasure GetVolumeAndSize() const;
    int64_t GetPrice(const PlaceMeasure& measure, int32_t& floor, int32_t& roomNumber, int32_t& distance) const;

    // ---- Following the record

    void TryAssignSelfZVPlaceId();  // binds to the record as soon as there is one; price, look and signs anew
    void RefreshFromZVPlace();      // look and signs anew; the price stays
    void Explore(FlagHandler completion = {});  // tells the server of the building; nothing at all if it knows
    bool IsLand() const;                        // flat, as no room of it is sold

    // ---- Signs and taps

    void AssignSigns();  // for sale or the owner's face
    void AssignOwnedSigns();
    void CheckRemoveOnwedSign();
    void MarkAffordable();  // the shine alone, for places too far for a sign
    void SignCliked();
    void FakeClickBuilding();  // only flies there
    void CollectRent();
    void UpdateCollectableSign();  // shows the rent that waits

    // ---- Looks and effects

    void MakeOutlineNormal();
    void HighlightFloor(int32_t floor, float buildingHeight);  // of this piece; floor 0: none
    bool Focus() const;
    void SetFocus(bool focus);  // the tutorial points at its sign
    void ShowComboEffect(bool show);
    void ShowFireworkEffect(engine::Vec3 target);  // from the foot of this piece
    void ShowScaffoldingEffect();
    void ShowScaffoldingEffectBorder();
    void ShowBuildingCollectRentEffect();

    // ---- Pictures. Run them on whoever wants the picture. The answer is null if none could be made.

    engine::Routine GetScreenShotByLoadingNewMap(PictureHandler callback);
    engine::Routine GetScreenShotBySingleCamera(PictureHandler callback);

    PlaceState& State() const { return *place_; }
    engine::Solid& GetSolid() const { return _extrudedBuildingVisualHelper->GetSolid(); }

    void OnDestroy() override;

private:
    friend class Places;
    struct Quote {
        int64_t price = 0, stampDuty = 0, distanceDuty = 0;
        bool hasUnsoldRooms = true;  // otherwise the price depends on the player's cash
    };

    Quote GetCheapestPriceFormular(const PlaceMeasure& measure, int32_t floor) const;
    std::vector<game::Ref<game::ZVDivision>> OwnRooms() const;

    bool IsForSale();  // to this player
    bool ShowsOwnSign() const;
    void PutOnOwnedSign();
    void SwitchCoinAndOwnerSign(int64_t rent);
    void CollectRentalForBuilding();
    void AddParticleToBuildingMesh(ParticleType type);

    void BuildLand();
    void BuildSkin();
    static engine::Routine GrowthBack(std::shared_ptr<PlaceState> place);
    void StandUp(const std::shared_ptr<PlaceState>& place);
    static engine::Routine BuildParapet(std::shared_ptr<PlaceState> place, const engine::World& world);
    void BuildSpecialModel();
    void InstallEntrance(std::string_view model);

    engine::Handle<Places> places_;
    std::shared_ptr<PlaceState> place_;
};

// For all pieces of one place.
namespace ZVPlaceComponentExtensions {

// The size of a place that has one piece more.
engine::Vec3 Joined(engine::Vec3 volume, const engine::FeatureData& piece);
// `volume` is the size that rooms and prices follow. There has to be a piece.
void CalculateSize(const ZVPlaceComponent::Pieces& pieces, engine::Vec3& volume, engine::Vec3& cameraPosition);
engine::Box Bounds(const ZVPlaceComponent::Pieces& pieces);
void HighlightFloor(const ZVPlaceComponent::Pieces& pieces, int32_t floor, float buildingHeight);
void ResetExtrudedStructuresToNormal(const ZVPlaceComponent::Pieces& pieces);
// From where a camera that keeps its direction sees all of the place.
void CalculateSizeAndCameraAngle(const ZVPlaceComponent::Pieces& pieces, engine::Vec3& centre,
                                 engine::Vec3& cameraPosition, const engine::Camera& camera);

}  // namespace ZVPlaceComponentExtensions

}  // namespace client
