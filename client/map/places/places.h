// All places of a map, and the work that keeps them in step with the store: a little in each frame, the nearest first.
#pragma once

#include <map>
#include <unordered_map>

#include "client/map/places/floating_signs.h"
#include "client/map/places/place_state.h"
#include "engine/maps/map.h"

namespace game {
struct CostRewardObject;
}

namespace client {

// Beside the Map. Without a store, as in pictures of the bare city, its buildings stand as the map made them.
class Places : public engine::Component {
public:
    using Pieces = ZVPlaceComponent::Pieces;
    static constexpr std::size_t kPerFrame = 96;  // places that are bound or checked

    explicit Places(engine::Map& map) : map(map) {}

    engine::Map& map;
    engine::Handle<FloatingSigns> signs;

    // What taps lead to outside the map.
    engine::Event<const engine::Box&> flightWanted;
    engine::Event<ZVPlaceComponent&> sheetWanted;
    engine::Event<ZVPlaceComponent&, const game::CostRewardObject&> rentTaken;  // its sign is still there

    // Makes a piece of a place of a building, which has its look from here on.
    ZVPlaceComponent& Attach(engine::Object& structure, const engine::Material& seeThrough);
    void RegisterPlaceComponent(ZVPlaceComponent& piece);  // under its place id
    void UnRegisterPlaceComponent(ZVPlaceComponent& piece);
    void Clear();

    Pieces PiecesOf(const std::string& placeId) const;
    std::size_t Count() const { return byId_.size(); }
    template <class Use> void Each(Use use) const {  // in the order of their ids
        for (const auto& [id, place] : byId_)
            if (place->First()) use(*place);
    }

    void BindAll();     // the store has news of many places
    void CheckSigns();  // prices have changed
    bool IsSettled() const {
        return isSorted_ && nextToBind_ >= byDistance_.size() && nextToCheck_ >= byDistance_.size();
    }

    // Stamp duty follows their number. Looked up once for all places of a frame's pass.
    std::vector<game::Ref<game::ZVDivision>> PlayersRooms();

    // Gives the place the skin of its design as soon as that is here.
    void Dress(const std::shared_ptr<PlaceState>& place);

    void OnCreate() override;
    void OnUpdate(const engine::Frame& frame) override;

private:
    struct Entry {  // has all that sorting reads
        float distance;
        glm::vec2 middle;
        std::shared_ptr<PlaceState> place;
    };
    struct Wardrobe {  // of one design
        bool hasAnswer = false;
        std::optional<BuildingSkin> skin;
        std::vector<std::weak_ptr<PlaceState>> waiting;
    };

    glm::vec2 PlayerPosition() const;
    void NoticeChanges(double now);
    void Sort(double now);
    std::size_t BindSome();
    void CheckSome(std::size_t count);
    void Check(PlaceState& place);
    void SkinArrived(const PlaceState::Design& design, const std::optional<BuildingSkin>& skin);

    std::map<std::string, std::shared_ptr<PlaceState>, std::less<>> byId_;
    std::vector<Entry> byDistance_;  // until the next sorting: new ones last, and still with those that have left
    std::size_t nextToBind_ = 0, nextToCheck_ = 0;
    bool isInPass_ = false;
    std::optional<std::vector<game::Ref<game::ZVDivision>>> playersRooms_;
    std::unordered_map<PlaceState::Design, Wardrobe> skins_;

    // As they were when the running pass began.
    bool isSorted_ = true, haveSomeLeft_ = false;
    glm::vec2 sortedFrom_;
    double sortedAt_ = -1, checkedAt_ = 0;
    int64_t cash_ = 0;
    float radius_ = 0;
};

}  // namespace client
