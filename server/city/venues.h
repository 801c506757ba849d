// The venues of the map that the game has a use for.
#pragma once

#include <optional>

#include "atlas/survey.h"
#include "model/map/playable_location.h"

namespace server {

std::optional<game::PlayableType> PlayableTypeOf(const atlas::Venue& venue);
bool IsDressingStore(const atlas::Venue& venue);
std::vector<game::Ref<game::ZVPlayableLocation>> PlayableLocationsIn(atlas::Survey& atlas, uint64_t regionCellId);

}  // namespace server
