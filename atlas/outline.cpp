#include "atlas/outline.h"

#include <algorithm>
#include <map>

namespace atlas {

using glm::vec2;

namespace {

// Where an edge passes a line from west to east; the same number whichever way it runs.
float CrossingOf(vec2 a, vec2 b, float y) {
    if (a.y > b.y) std::swap(a, b);
    return y == b.y ? b.x : a.x + (y - a.y) / (b.y - a.y) * (b.x - a.x);
}

template <class Use> void ForEdges(const std::vector<Ring>& area, Use use) {
    for (const Ring& ring : area)
        for (std::size_t i = 0; i < ring.size(); ++i) use(ring[i], ring[(i + 1) % ring.size()]);
}

struct Row {
    float y;
    std::vector<float> crossings;
};

// It takes in every crossing along its two rows, so that no hairline opens between it and the next.
void AddTrapezium(const Row& north, const Row& south, vec2 west, vec2 east, std::vector<vec2>& triangles) {
    auto above = std::ranges::lower_bound(north.crossings, west[0]),
         below = std::ranges::lower_bound(south.crossings, west[1]);
    while (*above < east[0] || *below < east[1]) {
        triangles.insert(triangles.end(), {{*above, north.y}, {*below, south.y}});
        triangles.push_back(*above < east[0] ? vec2(*++above, north.y) : vec2(*++below, south.y));
    }
}

}  // namespace

Square BoundsOf(const std::vector<Ring>& rings) {
    Square bounds{vec2(1e9f), vec2(-1e9f)};
    for (const Ring& ring : rings)
        for (const vec2 p : ring) bounds = {glm::min(bounds.low, p), glm::max(bounds.high, p)};
    return bounds;
}

bool Contains(const std::vector<Ring>& area, vec2 point) {
    return std::ranges::count_if(area, [&](const Ring& ring) { return Contains(ring, point); }) % 2 == 1;
}

Ring Joined(const std::vector<Ring>& area) {
    if (area.empty()) return {};
    Ring joined = area[0];
    for (std::size_t i = 1; i < area.size(); ++i) {
        joined.insert(joined.end(), area[i].begin(), area[i].end());
        joined.insert(joined.end(), {area[i].front(), area[0].back()});
    }
    return joined;
}

// In strips from west to east, one between any two corners.
std::vector<vec2> TrianglesOf(const std::vector<Ring>& area) {
    std::map<float, Row> rows;
    ForEdges(area, [&](vec2 a, vec2) { rows[a.y].y = a.y; });
    std::map<float, std::vector<vec2>> sides;  // of the strip south of a row: where they begin and end
    ForEdges(area, [&](vec2 a, vec2 b) {
        for (auto row = rows.find(std::min(a.y, b.y)); row->first < std::max(a.y, b.y); ++row) {
            const vec2 side(CrossingOf(a, b, row->first), CrossingOf(a, b, std::next(row)->first));
            sides[row->first].push_back(side);
            row->second.crossings.push_back(side[0]);
            std::next(row)->second.crossings.push_back(side[1]);
        }
    });
    for (auto& [y, row] : rows) {
        std::ranges::sort(row.crossings);
        row.crossings.erase(std::ranges::unique(row.crossings).begin(), row.crossings.end());
    }
    std::vector<vec2> triangles;
    for (auto& [y, strip] : sides) {
        std::ranges::sort(strip, {}, [](vec2 side) { return side[0] + side[1]; });
        for (std::size_t i = 0; i + 1 < strip.size(); i += 2)
            AddTrapezium(rows[y], rows.upper_bound(y)->second, strip[i], strip[i + 1], triangles);
    }
    return triangles;
}

std::vector<Ring> CutRings(const std::vector<Ring>& rings, const Square& square) {
    std::vector<Ring> cut;
    for (const Ring& ring : rings)
        if (Ring part = CutRing(ring, square); !part.empty()) cut.push_back(std::move(part));
    return cut;
}

Ring CutRing(Ring ring, const Square& square) {
    for (int side = 0; side < 4 && !ring.empty(); ++side) {
        const int axis = side & 1;
        const float limit = side < 2 ? square.low[axis] : square.high[axis], sign = side < 2 ? 1.f : -1.f;
        Ring cut;
        for (std::size_t i = 0; i < ring.size(); ++i) {
            const vec2 a = ring[i], b = ring[(i + 1) % ring.size()];
            const float da = (a[axis] - limit) * sign, db = (b[axis] - limit) * sign;
            if (da >= 0) cut.push_back(a);
            if ((da >= 0) != (db >= 0)) cut.emplace_back(glm::mix(a, b, da / (da - db)))[axis] = limit;
        }
        ring = std::move(cut);
    }
    return ring.size() < 3 ? Ring() : ring;
}

std::vector<Ring> CutLine(const Ring& line, const Square& square) {
    std::vector<Ring> pieces;
    bool isOpen = false;
    for (std::size_t i = 0; i + 1 < line.size(); ++i) {
        const vec2 a = line[i], way = line[i + 1] - a;
        float enter = 0, leave = 1;
        for (int axis = 0; axis < 2; ++axis) {
            if (way[axis] == 0) {
                if (a[axis] < square.low[axis] || a[axis] > square.high[axis]) leave = -1;
                continue;
            }
            float t0 = (square.low[axis] - a[axis]) / way[axis], t1 = (square.high[axis] - a[axis]) / way[axis];
            if (t0 > t1) std::swap(t0, t1);
            enter = std::max(enter, t0);
            leave = std::min(leave, t1);
        }
        if (enter >= leave) {
            isOpen = false;
            continue;
        }
        if (!isOpen || enter > 0) pieces.push_back({a + way * enter});
        pieces.back().push_back(a + way * leave);
        isOpen = leave == 1;
    }
    return pieces;
}

Ring Beside(const Ring& line, const std::function<float(std::size_t)>& metres) {
    constexpr float kSharpest = .5f;  // of a corner's cosine: beyond, it would swing far out
    const auto way = [&](std::size_t from, std::size_t to) {
        const glm::vec2 step = line[to] - line[from];
        return glm::length(step) > .01f ? glm::normalize(step) : glm::vec2(0);
    };
    Ring moved;
    for (std::size_t i = 0; i < line.size(); ++i) {
        const glm::vec2 in = i > 0 ? way(i - 1, i) : glm::vec2(0), out = i + 1 < line.size() ? way(i, i + 1) : in;
        const glm::vec2 sum = in + out;
        if (glm::length(sum) < .01f) {
            moved.push_back(line[i]);
            continue;
        }
        const glm::vec2 along = glm::normalize(sum);
        const float bend = std::max(glm::dot(along, in == glm::vec2(0) ? out : in), kSharpest);
        moved.push_back(line[i] - Left(along) * (metres(i) / bend));
    }
    return moved;
}

Ring Inset(const Ring& ring, float distance) {
    Ring result;
    const std::size_t count = ring.size();
    for (std::size_t i = 0; i < count; ++i) {
        const vec2 a = ring[(i + count - 1) % count], b = ring[i], c = ring[(i + 1) % count];
        const vec2 u = glm::normalize(b - a), v = glm::normalize(c - b), nu = Left(u), nv = Left(v);
        const float k = 1 + glm::dot(nu, nv);
        if (!(k >= 0.25f)) return {};
        result.push_back(b + (nu + nv) / k * distance);
    }
    for (std::size_t i = 0; i < count; ++i)
        if (glm::dot(result[(i + 1) % count] - result[i], ring[(i + 1) % count] - ring[i]) <= 0) return {};
    return result;
}

Ring Block(vec2 middle, vec2 along, vec2 half) {
    const vec2 side = -Left(along);
    return {middle - along * half.x - side * half.y, middle - along * half.x + side * half.y,
            middle + along * half.x + side * half.y, middle + along * half.x - side * half.y};
}

Ring Cleaned(const Ring& ring) {
    Ring result;
    for (std::size_t i = 0; i < ring.size(); ++i) {
        const vec2 a = result.empty() ? ring.back() : result.back(), b = ring[i], c = ring[(i + 1) % ring.size()];
        if (glm::length(b - a) < 0.3f) continue;
        const vec2 u = glm::normalize(b - a), v = c - b;
        if (std::abs(u.x * v.y - u.y * v.x) > 0.15f) result.push_back(b);
    }
    return result.size() < 3 ? ring : result;
}

}  // namespace atlas
