// What all pieces of one place have in common. For this folder; others ask a ZVPlaceComponent.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/map/places/place_component.h"

namespace game {
struct ZVBuildingDesign;
}

namespace client {

struct FloatingSign;

struct PlaceState {
    using Design = game::Ref<const game::ZVBuildingDesign>;

    std::string id;
    std::vector<engine::Handle<ZVPlaceComponent>> pieces;  // those destroyed in this frame are still listed
    glm::vec2 middle;                                      // of the first piece, in the map's own metres
    float thisFrameDistance = 0;                           // from the player, when its sign was last checked
    bool needsBinding = false;
    game::Ref<game::ZVPlace> placeholder;  // in place of a record, on the tour

    int64_t _price = 0;  // 0: not known
    int64_t _stampDuty = 0, _distanceDuty = 0;

    bool isLand = false;
    float rise = 1;  // as of Solid
    engine::RoutineHandle growth;
    Design _currentZvBuildingDesign;  // its skin may still be on its way
    std::optional<BuildingSkin> skin;
    Design _logoBuildingDesign;  // whose entrance has been seen to
    engine::Handle<engine::Object> _specialLogo;

    std::shared_ptr<FloatingSign> floatingSign;  // one at most
    bool isCollecting = false;                   // rent; the server has not answered yet
    bool _rentCollected = false;                 // the next look for rent is left out
    bool _focused = false;

    // Null once the place has left the map.
    ZVPlaceComponent* First() const {
        for (const auto& piece : pieces)
            if (piece) return piece.Get();
        return nullptr;
    }
    template <class Use> void EachPiece(Use use) const {
        for (const auto& piece : pieces)
            if (piece) use(*piece);
    }
    ZVPlaceComponent::Pieces Pieces() const {
        ZVPlaceComponent::Pieces all;
        EachPiece([&](ZVPlaceComponent& piece) { all.push_back(&piece); });
        return all;
    }
};

}  // namespace client
