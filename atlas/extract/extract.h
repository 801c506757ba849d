#pragma once

#include <filesystem>
#include <memory>
#include <optional>

#include "atlas/gazetteer.h"
#include "atlas/globe.h"
#include "atlas/land_data.h"
#include "atlas/outline.h"

struct sqlite3;

namespace atlas {

// A real city that has been taken in: one file with a tile for each of the town's districts that it replaces. Only what
// is asked for is read. Every function may be called from any thread, and throws std::runtime_error for a damaged file.
class Extract {
public:
    static constexpr const char* kFileName = "map.db";  // in a game's data folder

    struct About {
        std::string source;    // tells whether a file is the one that was taken in
        glm::dvec2 low, high;  // on the unrolled globe
        LatLng middle;         // on a street, where the most houses stand
    };
    struct Content {
        About about;
        std::vector<std::pair<glm::ivec2, std::string>> pieces;
        std::vector<std::pair<std::string, glm::ivec2>> buildings;  // place id and district
        Gazetteer names;
    };
    static void Write(const std::filesystem::path& file, const Content& content);   // all of it, or nothing
    static std::shared_ptr<const Extract> Open(const std::filesystem::path& file);  // null where there is none

    About about;
    LandData Piece(glm::ivec2 district) const;
    std::optional<Square> PartOf(glm::ivec2 district) const;  // that is real, from the district's corner
    bool Covers(glm::dvec2 point) const;
    std::optional<glm::ivec2> DistrictOf(const std::string& placeId) const;
    Gazetteer Names() const;

private:
    std::shared_ptr<sqlite3> database_;
};

}  // namespace atlas
