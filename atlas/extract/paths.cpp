#include "atlas/extract/paths.h"

#include <algorithm>
#include <map>

namespace atlas {

namespace {

using glm::vec2;

// The nearest point of the square's edge, and its side: the one that begins at that corner of RingOf.
std::pair<vec2, int> OnEdge(const Square& edge, vec2 point) {
    point = glm::clamp(point, edge.low, edge.high);
    const std::array gaps{point.x - edge.low.x, edge.high.y - point.y, edge.high.x - point.x, point.y - edge.low.y};
    const auto side = static_cast<int>(std::ranges::min_element(gaps) - gaps.begin());
    point[side % 2] = RingOf(edge)[side][side % 2];
    return {point, side};
}

// From the first corner of RingOf, the way that it runs.
float WayAlong(const Square& edge, vec2 point) {
    const auto [at, side] = OnEdge(edge, point);
    const vec2 size = edge.high - edge.low;
    const float before = static_cast<float>(side / 2) * (size.x + size.y) + (side % 2 == 1 ? size.y : 0);
    return before + glm::distance(RingOf(edge)[side], at);
}

// Joins shores that leave the map and come back around a narrow strip of land.
void GoAroundHeads(const Square& edge, std::vector<Ring>& shores, float widest) {
    const vec2 size = edge.high - edge.low;
    const auto findNext = [&](const Ring& shore) {
        Ring* next = nullptr;
        float least = widest;
        for (Ring& other : shores) {
            if (other.empty() || other.front() == other.back()) continue;
            float way = WayAlong(edge, other.front()) - WayAlong(edge, shore.back());
            if (way < 0) way += 2 * (size.x + size.y);
            if (way >= least) continue;
            least = way;
            next = &other;
        }
        return next;
    };
    for (Ring& shore : shores)
        while (!shore.empty() && shore.front() != shore.back()) {
            Ring* next = findNext(shore);
            if (!next) break;
            if (next == &shore) shore.push_back(vec2(shore.front()));
            else std::ranges::move(std::exchange(*next, {}), std::back_inserter(shore));
        }
    std::erase_if(shores, [](const Ring& shore) { return shore.empty(); });
}

}  // namespace

std::vector<Path> Chained(std::vector<Path> paths) {
    std::multimap<std::pair<double, double>, Path*> ends;
    for (Path& path : paths)
        if (!IsClosed(path))
            for (const glm::dvec2 end : {path.front(), path.back()}) ends.emplace(std::pair(end.x, end.y), &path);
    const auto prolong = [&](Path& chain) {
        const auto [from, to] = ends.equal_range({chain.back().x, chain.back().y});
        const auto found = std::find_if(from, to, [](const auto& end) { return !end.second->empty(); });
        if (found == to || IsClosed(chain)) return false;
        Path next = std::exchange(*found->second, {});
        if (next.front() != chain.back()) std::ranges::reverse(next);
        chain.insert(chain.end(), next.begin() + 1, next.end());
        return true;
    };
    std::vector<Path> chains;
    for (Path& path : paths) {
        if (path.empty()) continue;
        Path& chain = chains.emplace_back(std::exchange(path, {}));
        for (int end = 0; end < 2; ++end) {
            while (prolong(chain)) continue;
            std::ranges::reverse(chain);
        }
    }
    return chains;
}

std::vector<Ring> Placed(const std::vector<Path>& paths, glm::dvec2 origin) {
    std::vector<Ring> rings;
    for (const Path& path : paths) {
        Ring& ring = rings.emplace_back();
        for (const glm::dvec2 point : path) ring.emplace_back(point - origin);
    }
    return rings;
}

std::vector<std::vector<Ring>> Nested(std::vector<Ring> rings) {
    std::erase_if(rings, [](const Ring& ring) { return ring.size() < 3; });
    std::ranges::stable_sort(rings, {}, [](const Ring& ring) { return -std::abs(SignedArea(ring)); });
    std::vector<std::vector<Ring>> areas;
    for (Ring& ring : rings) {
        // Rings may touch, so one point does not tell.
        const auto holds = [&](const std::vector<Ring>& area) {
            return Contains(area, ring[0]) + Contains(area, ring[ring.size() / 3]) +
                       Contains(area, ring[ring.size() * 2 / 3]) >=
                   2;
        };
        const auto outer = std::ranges::find_if(areas, holds);
        (outer == areas.end() ? areas.emplace_back() : *outer).push_back(std::move(ring));
    }
    return areas;
}

std::vector<Ring> Prolonged(const Square& edge, std::vector<Ring> lines) {
    for (Ring& line : lines)
        for (int end = 0; end < 2 && line.front() != line.back(); ++end) {
            if (const vec2 last = line.back(), step = last - line[line.size() - 2];
                edge.Contains(last) && step != vec2(0))
                line.push_back(last + glm::normalize(step) * glm::distance(edge.low, edge.high));
            std::ranges::reverse(line);
        }
    return lines;
}

std::vector<Ring> Continued(const Square& known, const Square& edge, const std::vector<Ring>& lines, float head) {
    std::vector<Ring> inside;
    for (const Ring& line : lines)
        if (line.front() == line.back()) inside.push_back(line);
        else std::ranges::move(CutLine(line, known), std::back_inserter(inside));
    if (head > 0) GoAroundHeads(known, inside, head);
    const vec2 growth = (edge.high - edge.low) / (known.high - known.low);
    for (Ring& line : inside)
        for (int end = 0; end < 2 && line.front() != line.back(); ++end) {
            const vec2 last = OnEdge(known, line.back()).first;
            line.insert(line.end(), {last, edge.low + (last - known.low) * growth});
            std::ranges::reverse(line);
        }
    return inside;
}

std::vector<Ring> ClosedAlong(const Square& edge, std::vector<Ring> lines) {
    const Ring corners = RingOf(edge);
    for (Ring& line : lines) {
        if (line.front() == line.back()) continue;
        const auto [start, lastSide] = OnEdge(edge, line.front());
        auto [end, side] = OnEdge(edge, line.back());
        line.push_back(end);
        while (side != lastSide) line.push_back(corners[side = (side + 1) % 4]);
        line.push_back(start);
    }
    return lines;
}

}  // namespace atlas
