#pragma once

#include <filesystem>
#include <optional>

#include "atlas/tiles.h"

namespace atlas {

// A building as one thing, however many pieces draw it.
struct Property {
    std::string placeId, name, street, number, usage;
    std::string suburb, city, country;
    LatLng position;  // of the first piece
    glm::vec3 size;   // metres: the pieces' widths added up, the greatest height, their lengths added up
    int pieces = 0;
};

// The buildings of the map for those who do not draw it.
class Survey {
public:
    explicit Survey(const std::filesystem::path& tileFolder);

    // In a square that reaches so far to each side; of these, those that are wanted.
    std::vector<Property> Within(LatLng middle, double metres, const std::function<bool(LatLng)>& isWanted = {});
    std::optional<Property> Find(const std::string& placeId);

private:
    static constexpr double kLongestBuilding = 500;
    std::optional<glm::dvec2> Locate(const std::string& placeId);

    std::vector<glm::ivec2> tilePlaces_;
    Tiles tiles_;
};

}  // namespace atlas
