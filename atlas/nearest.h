#pragma once

#include <algorithm>
#include <glm/glm.hpp>

namespace atlas {

// The point of a line, also between its corners, that is nearest to `from`. A ring ends where it begins.
template <class Line> typename Line::value_type NearestOn(const Line& line, typename Line::value_type from) {
    using Point = typename Line::value_type;
    using Number = typename Point::value_type;
    Point nearest = line.front();
    for (std::size_t i = 1; i < line.size(); ++i) {
        const Point way = line[i] - line[i - 1];
        const Number share = glm::dot(from - line[i - 1], way) / std::max(glm::dot(way, way), Number(1e-9));
        const Point point = line[i - 1] + way * glm::clamp(share, Number(0), Number(1));
        if (glm::distance(point, from) < glm::distance(nearest, from)) nearest = point;
    }
    return nearest;
}

}  // namespace atlas
