#pragma once

#include <map>
#include <string>

#include "atlas/gazetteer.h"

namespace atlas {

// In many cities an address is not said of the house, but of points in it or on its wall.
class Doors {
public:
    struct Door {
        glm::dvec2 point;
        std::string street, number;
    };

    bool Add(const Tags& tags, glm::dvec2 point);  // false: that is no address

    // Of a house whose outline is counted from `origin`, one in the street where it has the most. Null: it has none.
    const Door* Of(const Ring& outline, glm::dvec2 origin) const;

private:
    std::map<std::pair<int, int>, std::vector<Door>> fields_;
};

}  // namespace atlas
