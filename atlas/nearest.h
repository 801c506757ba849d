#pragma once

#include <algorithm>
#include <glm/glm.hpp>

namespace atlas {

// The point between two others that is nearest to `from`.
template <class Point> Point NearestBetween(Point a, Point b, Point from) {
    using Number = typename Point::value_type;
    const Point way = b - a;
    return a +
           way * glm::clamp(glm::dot(from - a, way) / std::max(glm::dot(way, way), Number(1e-9)), Number(0), Number(1));
}

// The point of a line, also between its corners, that is nearest to `from`. A ring ends where it begins.
template <class Line> typename Line::value_type NearestOn(const Line& line, typename Line::value_type from) {
    using Point = typename Line::value_type;
    Point nearest = line.front();
    for (std::size_t i = 1; i < line.size(); ++i)
        if (const Point point = NearestBetween(line[i - 1], line[i], from);
            glm::distance(point, from) < glm::distance(nearest, from))
            nearest = point;
    return nearest;
}

}  // namespace atlas
