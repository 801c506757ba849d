#pragma once

#include <filesystem>
#include <optional>

#include "atlas/doors.h"
#include "atlas/gazetteer.h"

namespace atlas {

using Path = std::vector<glm::dvec2>;  // on the unrolled globe; a ring ends where it begins

// What an OpenStreetMap file tells of the things that we draw or name.
struct OsmFile {
    struct Thing {
        enum Type : std::uint8_t { kNode, kWay, kRelation } type = kNode;
        bool isArea = false;
        bool isCut = false;  // the file lacks some of its nodes or members
        std::int64_t id = 0;
        std::string tags;         // keys and values, each ended by a zero
        std::vector<Path> paths;  // at least one; a way is broken where nodes are missing

        void AddTag(std::string_view key, std::string_view value);
        std::string_view Tag(std::string_view key) const;
        Tags AllTags() const {
            return [this](const char* key) { return Tag(key); };
        }
    };
    struct Foreign : std::exception {};
    struct TooLarge : std::exception {};

    // Throws Foreign; TooLarge before it needs more than `memory` bytes; others for damaged data.
    static OsmFile Read(const std::filesystem::path& file, std::size_t memory,
                        const std::function<void(double)>& progress);

    std::optional<std::pair<glm::dvec2, glm::dvec2>> bounds;  // as the file states them
    std::vector<Thing> things;
    Doors doors;
    GazetteerMaker names;  // has all addresses, also those of mere nodes
};

}  // namespace atlas
