#include "client/map/markers/marker_kinds.h"

#include "client/map/hud/map_panels.h"

namespace client {

using game::PlayableType;

namespace {

// A place of several kinds is the first of them.
constexpr MarkerKind kKinds[] = {
    {.type = PlayableType::ATM,
     .name = "cash point",
     .title = "ATM",
     .icon = "🏦",
     .badge = "cashPoint",
     .open = OpenATMPanel},
    {.type = PlayableType::GROCERY_STORE,
     .name = "grocery store",
     .title = "CONVENIENCE STORE",
     .icon = "🧺",
     .badge = "grocer",
     .door = {"buy", "Go shopping", "Things for your rooms and your tenants. The shelves change through the day."},
     .open = OpenShopPanel},
    {.type = PlayableType::SHOPPING,
     .name = "clothing store",
     .title = "CLOTHING STORE",
     .icon = "👕",
     .badge = "clothier",
     .door = {"clothier", "Try on clothes", "Tops, trousers and shoes. Every store has its own choice, new each day."},
     .open = OpenClothingStorePanel},
    {.type = PlayableType::HOSPITAL,  // the established type of a place for a new face
     .name = "hairdresser",
     .title = "HAIRDRESSER",
     .icon = "💇",
     .badge = "hairdresser",
     .door = {"hairdresser", "Get a new look",
              "A new cut, a new colour, or a whole new face. The choice changes each day."},
     .open = OpenCustomiseCharacterPanel},
};

}  // namespace

std::span<const MarkerKind> MarkerKinds() { return kKinds; }

const MarkerKind* MarkerKindOf(const game::ZVPlayableLocation& place) {
    const auto found = std::ranges::find_if(kKinds, [&](const MarkerKind& kind) { return HasType(place, kind.type); });
    return found != std::end(kKinds) ? found : nullptr;
}

}  // namespace client
