#pragma once

#include <array>
#include <cstdint>
#include <glm/glm.hpp>

namespace engine {

// What the ground is covered with. Each Space has a look for all of them, so that a whole kind changes at once.
enum class Paving : std::uint8_t {
    kLand,  // where nothing else is known
    kMeadow,
    kPark,
    kWood,
    kSoil,
    kFlowers,
    kFlowers2,
    kFlowers3,
    kWater,
    kBank,
    kFoam,
    kSand,
    kPavement,
    kKerb,
    kMark,
    kRoad,  // the first of eight, one for each usage: see RoadUsage
    kParking = kRoad + 8,
    kPlaza,
    kTiles,
    kYard,
    kBallast,
    kRail,
    kCourtGreen,
    kCourtRed,
    kCourtBlue,
    kRubber,
    kShade,
    kCount
};

class Pavings {
public:
    struct Look {
        glm::vec4 colour;  // w: how much the grain of the land shows in it
        glm::vec4 glow;    // what it shines by itself
    };
    static constexpr std::size_t kCount = static_cast<std::size_t>(Paving::kCount);

    Pavings();
    const Look& operator[](Paving paving) const { return looks_[static_cast<std::size_t>(paving)]; }
    void SetColour(Paving paving, glm::vec3 colour) {
        glm::vec4& to = looks_[static_cast<std::size_t>(paving)].colour;
        to = {colour, to.w};
    }
    void SetGlow(Paving paving, glm::vec3 glow) { looks_[static_cast<std::size_t>(paving)].glow = {glow, 0}; }
    const std::array<Look, kCount>& All() const { return looks_; }

private:
    std::array<Look, kCount> looks_;
};

}  // namespace engine
