#pragma once

#include <optional>

#include "atlas/globe.h"
#include "atlas/land_data.h"

namespace atlas {

// The town that stands wherever no tile knows better. It comes in square districts whose streets and rivers join.
// A district is the same on every machine and for ever: rooms, prices and owners hang on its place ids and sizes.
struct Town {
    static constexpr double kSide = Globe::kEquator / (1 << 15);  // of a district, on the unrolled globe
    static constexpr double kReach = kSide * .06;                 // streets bend: so far a district may stick out
    static constexpr const char* kCountry = "Velmora";

    static LandData Make(glm::ivec2 district);
    static glm::ivec2 OnGlobe(glm::ivec2 district);  // beyond the 180th meridian lie those of the other edge
    static std::optional<glm::ivec2> DistrictOf(const std::string& placeId);  // none: not a place of the town
    static std::string NameOf(glm::ivec2 district);
    static std::string CityOf(glm::ivec2 district);
};

}  // namespace atlas
