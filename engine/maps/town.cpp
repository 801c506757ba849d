#include "engine/maps/town.h"

namespace engine {

std::vector<std::uint64_t> Town::RegionsIn(glm::dvec2, glm::dvec2) { return {}; }
LandData Town::Make(std::uint64_t, const std::function<bool(glm::dvec2)>&) { return {}; }

}  // namespace engine
