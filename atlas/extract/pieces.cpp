#include "atlas/extract/pieces.h"

#include <algorithm>
#include <cmath>
#include <protozero/pbf_writer.hpp>
#include <set>

#include "atlas/extract/paths.h"
#include "atlas/tiles.h"
#include "atlas/vector_tile.h"

namespace atlas {

namespace {

using Thing = OsmFile::Thing;
using enum VectorTile::Feature::Type;

constexpr std::uint32_t kExtent = 1 << 17;  // steps along a piece: about a centimetre each
enum Field {
    kFeature = 2,
    kKey = 3,
    kValue = 4,
    kLayerExtent = 5,
    kLayer = 3,
    kTags = 2,
    kType = 3,
    kGeometry = 4,
    kText = 1
};

glm::ivec2 DistrictAt(glm::dvec2 point) { return glm::floor(point / Town::kSide); }
glm::vec2 CornerOf(glm::ivec2 district) { return glm::dvec2(district) * Town::kSide; }

std::vector<Ring> CutLines(const std::vector<Ring>& lines, const Square& square) {
    std::vector<Ring> cut;
    for (const Ring& line : lines) std::ranges::move(CutLine(line, square), std::back_inserter(cut));
    return cut;
}

// Rings around the whole square undo each other in pairs.
std::vector<Ring> CutArea(const std::vector<Ring>& rings, const Square& square) {
    std::vector<Ring> cut = CutRings(rings, square);
    const Square inner = square.Grown(-.1f);
    const auto isAlongEdge = [&](const Ring& ring) {
        Ring line = ring;
        line.push_back(ring.front());
        return CutLine(line, inner).empty();
    };
    const auto around = std::ranges::count_if(
        cut, [&](const Ring& ring) { return isAlongEdge(ring) && Contains(ring, square.Middle()); });
    std::erase_if(cut, isAlongEdge);
    if (around % 2 == 1) cut.insert(cut.begin(), RingOf(square));
    return cut;
}

std::vector<std::uint32_t> GeometryOf(const std::vector<Ring>& parts) {
    constexpr std::uint32_t kMoveTo = 1, kLineTo = 2;
    std::vector<std::uint32_t> numbers;
    glm::ivec2 pen;
    for (const Ring& part : parts)
        for (std::uint32_t i = 0; i < part.size(); ++i) {
            if (i < 2) numbers.push_back(i == 0 ? 1 << 3 | kMoveTo : std::uint32_t(part.size() - 1) << 3 | kLineTo);
            const glm::ivec2 point(glm::round(glm::dvec2(part[i]) / Town::kSide * double{kExtent}));
            for (const int axis : {0, 1}) numbers.push_back(protozero::encode_zigzag32(point[axis] - pen[axis]));
            pen = point;
        }
    return numbers;
}

}  // namespace

Pieces::Pieces(glm::dvec2 low, glm::dvec2 high)
    : origin(glm::dvec2(DistrictAt(low)) * Town::kSide), box{low - origin, high - origin}, first_(DistrictAt(low)) {}

void Pieces::AddSpot(const Thing& thing) {
    const glm::dvec2 point = thing.paths[0][0];
    const glm::ivec2 district = DistrictAt(point);
    if (box.Contains(point - origin))
        Write(thing, kPoint, Placed(thing.paths, glm::dvec2(district) * Town::kSide), district);
}

void Pieces::AddLine(const Thing& thing, std::vector<Ring> lines) { Spread(thing, kLine, std::move(lines)); }

void Pieces::AddArea(const Thing& thing, std::vector<Ring> rings) {
    const Square bounds = BoundsOf(rings);
    const bool isSmall = glm::all(glm::lessThan(bounds.high - bounds.low, glm::vec2(2 * Tiles::kReach)));
    if (!isSmall || !box.Contains(bounds.low) || !box.Contains(bounds.high))
        return Spread(thing, kPolygon, std::move(rings));
    const glm::ivec2 from = DistrictAt(bounds.low), to = DistrictAt(bounds.high), own = DistrictAt(bounds.Middle());
    for (int y = from.y; y <= to.y; ++y)
        for (int x = from.x; x <= to.x; ++x) At(first_ + glm::ivec2(x, y));  // no town is made up there
    for (Ring& ring : rings)
        for (glm::vec2& point : ring) point -= CornerOf(own);
    Write(thing, kPolygon, std::move(rings), first_ + own);
}

void Pieces::AddBuilding(const Thing& thing, const std::vector<Path>& rings, glm::dvec2 middle) {
    const glm::ivec2 district = DistrictAt(middle);
    for (std::vector<Ring>& wing : Nested(Placed(rings, glm::dvec2(district) * Town::kSide)))
        Write(thing, kPolygon, std::move(wing), district);
    buildings_.emplace_back((thing.type == Thing::kRelation ? 'r' : 'w') + std::to_string(thing.id), district);
}

void Pieces::Spread(const Thing& thing, int type, std::vector<Ring> parts) {
    const Square bounds = BoundsOf(parts);
    if (!box.Grown(1).Touches(bounds.low, bounds.high)) return;
    Spread(thing, type, parts, DistrictAt(glm::max(bounds.low, box.low)), DistrictAt(glm::min(bounds.high, box.high)));
}

// By halves, so that a long coast is not gone through for each piece.
void Pieces::Spread(const Thing& thing, int type, const std::vector<Ring>& parts, glm::ivec2 from, glm::ivec2 to) {
    const Square square{glm::max(CornerOf(from), box.low), glm::min(CornerOf(to + 1), box.high)};
    if (square.low.x >= square.high.x || square.low.y >= square.high.y) return;
    std::vector<Ring> cut = type == kLine ? CutLines(parts, square) : CutArea(parts, square);
    if (cut.empty()) return;
    if (from == to) {
        for (Ring& part : cut)
            for (glm::vec2& point : part) point -= CornerOf(from);
        return Write(thing, type, std::move(cut), first_ + from);
    }
    const int axis = to.x - from.x > to.y - from.y ? 0 : 1;
    glm::ivec2 end = to, start = from;
    end[axis] = (from[axis] + to[axis]) / 2;
    start[axis] = end[axis] + 1;
    Spread(thing, type, cut, from, end);
    Spread(thing, type, cut, start, to);
}

void Pieces::Write(const Thing& thing, int type, std::vector<Ring> parts, glm::ivec2 district) {
    Piece& piece = At(district);
    protozero::pbf_writer layer(piece.layer);
    std::vector<std::uint32_t> tags;
    const auto addTag = [&](const std::string& key, const std::string& value) {
        if (type == kPolygon && key == "barrier") return;  // the fence is a line of its own, which is not cut along
        const auto [knownKey, isNewKey] = piece.keys.try_emplace(key, piece.keys.size());
        const auto [knownValue, isNewValue] = piece.values.try_emplace(value, piece.values.size());
        if (isNewKey) layer.add_string(kKey, key);
        if (isNewValue) protozero::pbf_writer(layer, kValue).add_string(kText, value);
        tags.insert(tags.end(), {knownKey->second, knownValue->second});
    };
    addTag("@id", std::to_string(thing.id));
    if (thing.type == Thing::kRelation) addTag("@type", "relation");
    for (std::size_t at = 0; at < thing.tags.size();) {
        const std::string key(&thing.tags[at]), value(&thing.tags[at + key.size() + 1]);
        if (!key.starts_with('@')) addTag(key, value);
        at += key.size() + value.size() + 2;
    }
    for (Ring& ring : parts)  // a tile tells holes by the way that they run
        if (type == kPolygon && (SignedArea(ring) > 0) != (&ring == &parts.front())) std::ranges::reverse(ring);
    const std::vector<std::uint32_t> geometry = GeometryOf(parts);
    protozero::pbf_writer feature(layer, kFeature);
    feature.add_packed_uint32(kTags, tags.begin(), tags.end());
    feature.add_enum(kType, type);
    feature.add_packed_uint32(kGeometry, geometry.begin(), geometry.end());
}

// As far as one sees from a house, no town is made up: whoever lives there knows what is there, and what is not.
void Pieces::AddSurroundings() {
    std::set<std::pair<int, int>> built;
    for (const auto& [id, district] : buildings_) built.emplace(district.x, district.y);
    const glm::ivec2 last = first_ + DistrictAt(box.high);
    for (const auto& [x, y] : built) {
        const auto reach = static_cast<int>(std::ceil(SightAt(y * Town::kSide) / Town::kSide));
        const glm::ivec2 from = glm::max(glm::ivec2(x, y) - reach, first_),
                         to = glm::min(glm::ivec2(x, y) + reach, last);
        for (glm::ivec2 at = from; at.y <= to.y; ++at.y)
            for (at.x = from.x; at.x <= to.x; ++at.x) At(at);
    }
}

void Pieces::MoveInto(Extract::Content& content) {
    AddSurroundings();
    // An extract need not be a rectangle. Bare land belongs to it where it has pieces on all four sides.
    std::map<int, std::pair<int, int>> rows, columns;
    for (const auto& [place, piece] : pieces_) {
        const auto [x, y] = place;
        rows.try_emplace(y, x, x).first->second.second = x;
        columns.try_emplace(x, y, y).first->second.second = y;
    }
    for (const auto& [x, column] : columns)
        for (const auto& [y, row] : rows)
            if (x >= row.first && x <= row.second && y >= column.first && y <= column.second) At({x, y});
    for (auto& [place, piece] : pieces_) {
        protozero::pbf_writer(piece.layer).add_uint32(kLayerExtent, kExtent);
        std::string tile;
        protozero::pbf_writer(tile).add_message(kLayer, std::exchange(piece, {}).layer);
        content.pieces.emplace_back(Town::OnGlobe({place.first, place.second}), std::move(tile));
    }
    for (auto& [id, district] : buildings_) district = Town::OnGlobe(district);
    content.buildings = std::move(buildings_);
}

}  // namespace atlas
