#include "client/map/places/places.h"

#include <algorithm>

#include "client/map/map_layer.h"
#include "client/map/places/building_event_handler.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "engine/world.h"
#include "model/user/user.h"

namespace client {

using namespace engine;

namespace {

constexpr float kSortAfter = 15;  // metres that the player has gone
constexpr float kNotSorted = std::numeric_limits<float>::infinity();
constexpr double kSortPause = 0.25;  // seconds, while squares of the map come and go
constexpr double kCheckPause = 4.5;  // seconds; for what changes without a word, such as rent

void Wear(PlaceState& place, const BuildingSkin& skin) {
    place.skin = place.First() ? skin.On(place.First()->PlaceId) : skin;
    place.EachPiece([&](ZVPlaceComponent& piece) { piece._extrudedBuildingVisualHelper->Wear(place.skin); });
}

}  // namespace

void Places::OnCreate() { signs = GetObject().Add<FloatingSigns>(); }

// ---- The register

ZVPlaceComponent& Places::Attach(Object& structure, const Material& seeThrough) {
    const MapFeature& feature = *structure.Find<MapFeature>();
    auto& visual = structure.Add<ExtrudedBuildingVisualHelper>();
    visual.transaprentMaterial = seeThrough;
    auto& piece = structure.Add<ZVPlaceComponent>(*this, feature.data.placeId);
    (feature.data.kind == FeatureData::kModelled ? piece.modelStructureComponent : piece.extrudedStructureComponent) =
        &feature;
    piece.gameobjectReference = structure;
    piece._extrudedBuildingVisualHelper = visual;
    structure.Add<BuildingEventHandler>(*this).Init(piece);
    structure.layer = MapLayer::Building;
    RegisterPlaceComponent(piece);
    return piece;
}

void Places::RegisterPlaceComponent(ZVPlaceComponent& piece) {
    std::shared_ptr<PlaceState>& place = byId_[piece.PlaceId];
    if (!place) {
        const Vec3 middle = piece.GetSolid().BuiltBox().Middle();
        place = std::make_shared<PlaceState>(PlaceState{.id = piece.PlaceId, .middle = {middle.x, middle.z}});
        byDistance_.push_back({kNotSorted, place->middle, place});
    }
    place->pieces.emplace_back(piece);
    piece.place_ = place;
    piece.GetSolid().SetRise(place->rise);
    if (place->skin) piece._extrudedBuildingVisualHelper->Wear(place->skin);
    if (place->floatingSign) place->floatingSign->spots.clear();
    isSorted_ = false;
    if (CurrentPlayer()) piece.TryAssignSelfZVPlaceId();
}

void Places::UnRegisterPlaceComponent(ZVPlaceComponent& piece) {
    PlaceState& place = piece.State();
    std::erase_if(place.pieces, [&](const auto& other) { return !other || other.Get() == &piece; });
    if (place.floatingSign) place.floatingSign->spots.clear();
    if (!place.pieces.empty()) return;
    if (signs) signs->RemoveAllSigns(place);
    if (place.growth) place.growth->Stop();
    if (const auto found = byId_.find(place.id); found != byId_.end() && found->second.get() == &place)
        byId_.erase(found);
    haveSomeLeft_ = true;
    isSorted_ = false;
}

void Places::Clear() {
    if (signs) signs->Clear();
    byId_.clear();
    byDistance_.clear();
}

Places::Pieces Places::PiecesOf(const std::string& placeId) const {
    const auto found = byId_.find(placeId);
    return found == byId_.end() ? Pieces() : found->second->Pieces();
}

// ---- The passes

void Places::BindAll() {
    for (const auto& [id, place] : byId_) place->needsBinding = true;
    nextToBind_ = 0;
    CheckSigns();
}

void Places::CheckSigns() {
    nextToCheck_ = 0;
    checkedAt_ = GetWorld().GetFrame().now;
    signs->checkedUpTo = 0;
}

void Places::OnUpdate(const Frame& frame) {
    if (!CurrentPlayer()) return;
    NoticeChanges(frame.now);
    isInPass_ = true;
    GetWorld().Guard("places", [this] { CheckSome(kPerFrame - BindSome()); });
    isInPass_ = false;
    playersRooms_.reset();
}

std::vector<game::Ref<game::ZVDivision>> Places::PlayersRooms() {
    if (!isInPass_ || !playersRooms_) playersRooms_ = DataController::Instance()->CurrentUserDivisions();
    return *playersRooms_;
}

glm::vec2 Places::PlayerPosition() const {
    const Handle<Object>& player = Space::Of(GetObject()).player;
    return map.ToMap(player ? WorldPosition(*player) : Vec3(0));
}

void Places::NoticeChanges(double now) {
    if (glm::distance(PlayerPosition(), sortedFrom_) > kSortAfter) isSorted_ = false;
    if (!isSorted_ && now - sortedAt_ >= kSortPause) Sort(now);
    const int64_t cash = CurrentPlayer()->Cash();
    if (std::exchange(cash_, cash) != cash || now - checkedAt_ > kCheckPause) CheckSigns();

    // Only the places between the old radius and the new one are concerned.
    if (const float radius = signs->Radius(); radius != radius_) {
        const auto first = std::ranges::upper_bound(byDistance_, std::min(radius, radius_), {}, &Entry::distance);
        nextToCheck_ = std::min(nextToCheck_, static_cast<std::size_t>(first - byDistance_.begin()));
        radius_ = radius;
    }
}

void Places::Sort(double now) {
    sortedFrom_ = PlayerPosition();
    if (std::exchange(haveSomeLeft_, false))
        std::erase_if(byDistance_, [](const Entry& entry) { return entry.place->pieces.empty(); });
    for (Entry& entry : byDistance_) entry.distance = glm::distance(entry.middle, sortedFrom_);
    std::ranges::sort(byDistance_, {}, &Entry::distance);
    isSorted_ = true;
    sortedAt_ = now;
    nextToBind_ = 0;
    CheckSigns();
}

std::size_t Places::BindSome() {
    std::size_t done = 0;
    for (; nextToBind_ < byDistance_.size() && done < kPerFrame; ++nextToBind_) {
        PlaceState& place = *byDistance_[nextToBind_].place;
        if (!place.needsBinding) continue;
        if (ZVPlaceComponent* piece = place.First()) piece->TryAssignSelfZVPlaceId();
        ++done;
    }
    return done;
}

void Places::CheckSome(std::size_t count) {
    for (; count > 0 && nextToCheck_ < byDistance_.size(); --count) Check(*byDistance_[nextToCheck_++].place);
    if (nextToCheck_ < byDistance_.size() && byDistance_[nextToCheck_].distance != kNotSorted)
        signs->checkedUpTo = byDistance_[nextToCheck_].distance;
    else if (isSorted_) signs->checkedUpTo = std::numeric_limits<float>::infinity();
}

void Places::Check(PlaceState& place) {
    ZVPlaceComponent* piece = place.First();
    if (!piece) return;
    place.thisFrameDistance = glm::distance(place.middle, sortedFrom_);
    piece->ResetPrice();  // its sign shows it, and the duty for the distance changes as the player walks
    piece->AssignOwnedSigns();
    if (!place.isLand) piece->BuildSpecialModel();  // may have waited for the streets
    if (place.thisFrameDistance <= radius_) return piece->AssignSigns();
    // Signs at the edge stay a little longer, so that they do not flicker.
    if (place.floatingSign && !piece->ShowsOwnSign()) {
        if (place.thisFrameDistance <= radius_ + FloatingSigns::kLeaveMargin) return piece->AssignSigns();
        signs->RemoveAllSigns(place);
    }
    piece->MarkAffordable();
}

// ---- Skins

void Places::Dress(const std::shared_ptr<PlaceState>& place) {
    const PlaceState::Design design = place->_currentZvBuildingDesign;
    if (!design) return;
    const auto [found, isNew] = skins_.try_emplace(design);
    Wardrobe& wardrobe = found->second;
    if (wardrobe.hasAnswer) {
        if (wardrobe.skin) Wear(*place, *wardrobe.skin);
        return;
    }
    wardrobe.waiting.push_back(place);
    if (isNew)
        BuildingSkin::Load(design, GetObject(),
                           [this, design](std::optional<BuildingSkin> skin) { SkinArrived(design, skin); });
}

void Places::SkinArrived(const PlaceState::Design& design, const std::optional<BuildingSkin>& skin) {
    Wardrobe& wardrobe = skins_[design];
    wardrobe.hasAnswer = true;
    wardrobe.skin = skin;
    for (const auto& waiting : std::exchange(wardrobe.waiting, {}))
        if (const auto place = waiting.lock(); skin && place && place->_currentZvBuildingDesign == design)
            Wear(*place, *skin);
}

}  // namespace client
