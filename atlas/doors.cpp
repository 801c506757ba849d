#include "atlas/doors.h"

#include <algorithm>

#include "atlas/outline.h"

namespace atlas {

namespace {

// On the unrolled globe:
constexpr double kField = 100;
constexpr float kWall = .5f;

glm::ivec2 FieldOf(glm::dvec2 point) { return glm::floor(point / kField); }

bool IsAt(const Ring& outline, glm::vec2 point) {
    return std::ranges::any_of(RingOf({point - kWall, point + kWall}),
                               [&](glm::vec2 corner) { return Contains(outline, corner); });
}

}  // namespace

bool Doors::Add(const Tags& tags, glm::dvec2 point) {
    const std::string_view street = tags("addr:street");
    if (street.empty()) return false;
    const glm::ivec2 field = FieldOf(point);
    fields_[{field.x, field.y}].push_back({point, std::string(street), std::string(tags("addr:housenumber"))});
    return true;
}

const Doors::Door* Doors::Of(const Ring& outline, glm::dvec2 origin) const {
    const Square bounds = BoundsOf({outline}).Grown(kWall);
    const glm::ivec2 from = FieldOf(origin + glm::dvec2(bounds.low)), to = FieldOf(origin + glm::dvec2(bounds.high));
    std::vector<const Door*> doors;
    std::map<std::string_view, int> counts;
    for (int x = from.x; x <= to.x; ++x)
        for (auto field = fields_.lower_bound({x, from.y}); field != fields_.upper_bound({x, to.y}); ++field)
            for (const Door& door : field->second)
                if (const glm::vec2 point = door.point - origin; bounds.Contains(point) && IsAt(outline, point)) {
                    doors.push_back(&door);
                    ++counts[door.street];
                }
    const auto rank = [&](const Door* door) { return std::pair(counts[door->street], !door->number.empty()); };
    return doors.empty() ? nullptr : std::ranges::max(doors, {}, rank);
}

}  // namespace atlas
