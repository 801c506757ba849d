#include "atlas/survey.h"

#include <algorithm>
#include <cstdio>
#include <unordered_map>
#include <unordered_set>

#include "atlas/extract/extract.h"
#include "atlas/nearest.h"
#include "atlas/open_map.h"
#include "atlas/town.h"

namespace atlas {

namespace {

glm::dvec2 PointOf(const LandData& land, const LandData::Building& building) {
    return land.corner + glm::dvec2(building.middle);
}

Address AddressOf(glm::ivec2 district) { return {Town::NameOf(district), Town::CityOf(district), Town::kCountry}; }

const std::string& IdOf(const Property& property) { return property.placeId; }
const std::string& IdOf(const Venue& venue) { return venue.id; }

Property Describe(const LandData& land, const LandData::Building& building) {
    Property property{building.id, building.name, building.street, building.number, building.usage};
    property.position = Globe::Roll(PointOf(land, building));
    return property;
}

void AddPiece(Property& property, const LandData::Building& piece) {
    const glm::vec3 size = piece.Size();
    property.size = {property.size.x + size.x, std::max(property.size.y, size.y), property.size.z + size.z};
    ++property.pieces;
}

bool IsWithin(glm::dvec2 point, glm::dvec2 low, glm::dvec2 high) {
    return point.x >= low.x && point.y >= low.y && point.x < high.x && point.y < high.y;
}

// Where a piece of land is real, from its corner.
std::optional<Square> RealPartOf(const LandData& land, const Extract* extract) {
    if (land.isTile) return Square{glm::vec2(0), glm::vec2(Tiles::kSize)}.Grown(Tiles::kSize);
    const auto part = extract ? extract->PartOf(glm::round(land.corner / Town::kSide)) : std::nullopt;
    return part ? std::optional(part->Grown(-1)) : std::nullopt;  // the town's streets end on its very edge
}

// Where the names of streets are known, for houses that have no address of their own.
class StreetFinder {
public:
    static constexpr double kReach = 250;  // on the unrolled globe

    StreetFinder(const std::vector<std::shared_ptr<const LandData>>& lands, const Extract* extract, glm::dvec2 low,
                 glm::dvec2 high) {
        for (const auto& land : lands) {
            const std::optional<Square> real = RealPartOf(*land, extract);
            const auto add = [&](glm::vec2 at, const std::string& name) {
                if (const glm::dvec2 point = land->corner + glm::dvec2(at); !name.empty() && IsWithin(point, low, high))
                    fields_[KeyOf(point)].push_back({point, &name, real && real->Contains(at)});
            };
            for (const auto& building : land->buildings) add(building.middle, building.street);
            for (const auto& road : land->roads)
                if (!road.isHidden && road.rank < LandData::kRail) AddRoad(road, add);
        }
    }

    std::string Nearest(glm::dvec2 from, bool mustBeReal) const {
        const std::string* name = nullptr;
        double nearest = kReach;
        for (int i = 0; i < 9; ++i) {
            const auto field = fields_.find(KeyOf(from + glm::dvec2(i % 3 - 1, i / 3 - 1) * kReach));
            if (field == fields_.end()) continue;
            for (const auto& [point, street, isReal] : field->second)
                if (const double distance = glm::distance(point, from); distance < nearest && (isReal || !mustBeReal)) {
                    nearest = distance;
                    name = street;
                }
        }
        return name ? *name : std::string();
    }

private:
    // A straight one may have no points for long.
    static void AddRoad(const LandData::Road& road, const auto& add) {
        constexpr float kLongest = 200;
        add(road.line.front(), road.name);
        for (std::size_t i = 1; i < road.line.size(); ++i) {
            const glm::vec2 from = road.line[i - 1], to = road.line[i];
            const float steps = std::floor(glm::distance(from, to) / kLongest) + 1;
            for (float step = 1; step <= steps; ++step) add(glm::mix(from, to, step / steps), road.name);
        }
    }

    struct Sign {
        glm::dvec2 point;
        const std::string* street;
        bool isReal;
    };
    static std::int64_t KeyOf(glm::dvec2 point) {
        return static_cast<std::int64_t>(point.x / kReach) * 1'000'000 + static_cast<std::int64_t>(point.y / kReach);
    }
    std::unordered_map<std::int64_t, std::vector<Sign>> fields_;
};

}  // namespace

template <class Thing> void Survey::CompleteAddresses(std::vector<Thing>& things, glm::dvec2 centre, double reach) {
    const double farther = reach + kLongestBuilding;
    const auto lands = tiles_.Around(centre - farther, centre + farther);
    const StreetFinder streets(lands, extract_.get(), centre - farther, centre + farther);
    std::map<const Gazetteer*, Gazetteer> near;
    const auto realAddress = [&](glm::dvec2 point) {
        const Gazetteer& all = NamesAt(point);
        if (!near.contains(&all)) near[&all] = all.Around(point, reach * 3);  // across the whole square
        return near[&all].At(point);
    };
    for (Thing& thing : things) {
        const auto district = Town::DistrictOf(IdOf(thing));
        if (thing.street.empty()) thing.street = streets.Nearest(Globe::Unroll(thing.position, centre), !district);
        thing.address = district ? AddressOf(*district) : realAddress(Globe::Unroll(thing.position));
    }
}

const Gazetteer& Survey::NamesAt(glm::dvec2 point) {
    if (extract_ && extract_->Covers(point))
        return extractNames_ ? *extractNames_ : extractNames_.emplace(extract_->Names());
    if (tileNames_) return *tileNames_;
    GazetteerMaker maker;
    for (const glm::ivec2 place : tilePlaces_) try {
            ReadNames(read_(place.x, place.y), place.x, place.y, maker);
        } catch (const std::exception&) {
            Tiles::FailFor(place);
        }
    return tileNames_.emplace(maker.Finish());
}

std::string Survey::Source() const { return extract_ ? extract_->about.source : std::string(); }

Address Survey::AddressAt(LatLng place) {
    const glm::dvec2 point = Globe::Unroll(place);
    const bool isReal = (extract_ && extract_->Covers(point)) || tiles_.HasTile(point);
    return isReal ? NamesAt(point).At(point) : AddressOf(Town::OnGlobe(glm::floor(point / Town::kSide)));
}

std::vector<Venue> Survey::VenuesWithin(LatLng middle, double metres) {
    const glm::dvec2 centre = Globe::Unroll(middle);
    const double reach = metres / Globe::ScaleAt(centre.y);
    std::vector<Venue> found;
    std::unordered_set<std::string> ids;  // a building may come in pieces
    const auto add = [&](const auto& source, glm::dvec2 point) {
        if (IsWithin(point, centre - reach, centre + reach) && ids.insert(source.id).second)
            found.push_back(
                {source.id, source.name, source.street, source.number, source.usage, {}, Globe::Roll(point)});
    };
    for (const auto& land : tiles_.Around(centre - reach, centre + reach)) {
        for (const LandData::Spot& spot : land->spots)
            if (spot.kind == LandData::kPlace) add(spot, land->corner + glm::dvec2(spot.position));
        for (const LandData::Building& building : land->buildings)
            if (building.IsPlace()) add(building, PointOf(*land, building));
    }
    CompleteAddresses(found, centre, reach);
    return found;
}

std::vector<Property> Survey::Within(LatLng middle, double metres, const std::function<bool(LatLng)>& isWanted) {
    const glm::dvec2 centre = Globe::Unroll(middle);
    const double reach = metres / Globe::ScaleAt(centre.y);
    // Pieces of one building lie on both sides of a tile's edge: look a little farther.
    const double farther = reach + kLongestBuilding;
    std::vector<Property> found;
    std::unordered_map<std::string_view, std::size_t> places;
    const auto lands = tiles_.Around(centre - farther, centre + farther);
    for (const auto& land : lands)
        for (const LandData::Building& building : land->buildings) {
            if (!IsWithin(PointOf(*land, building), centre - farther, centre + farther)) continue;
            const auto [place, isNew] = places.try_emplace(building.id, found.size());
            if (isNew) found.push_back(Describe(*land, building));
            AddPiece(found[place->second], building);
        }
    std::erase_if(found, [&](const Property& property) {
        return !IsWithin(Globe::Unroll(property.position, centre), centre - reach, centre + reach) ||
               (isWanted && !isWanted(property.position));
    });
    CompleteAddresses(found, centre, reach);
    return found;
}

std::vector<std::string> Survey::HousesAt(LatLng point, double metres) {
    const glm::dvec2 centre = Globe::Unroll(point);
    const double reach = metres / Globe::ScaleAt(centre.y);
    std::vector<std::string> ids;
    for (const auto& land : tiles_.Around(centre - kLongestBuilding, centre + kLongestBuilding))
        for (const LandData::Building& building : land->buildings) {
            const glm::vec2 at = centre - land->corner;
            Ring walls = building.ring;
            walls.push_back(building.ring.front());
            if (Contains(building.ring, at) || glm::distance(NearestOn(walls, at), at) < reach)
                ids.push_back(building.id);
        }
    return ids;
}

std::optional<Property> Survey::Find(const std::string& placeId) {
    const std::optional<glm::dvec2> point = Locate(placeId);
    if (!point) return {};
    for (Property& property : Within(Globe::Roll(*point), kLongestBuilding))
        if (property.placeId == placeId) return std::move(property);
    return {};
}

std::optional<glm::dvec2> Survey::Locate(const std::string& placeId) {
    const auto search = [&](const std::shared_ptr<const LandData>& land) -> std::optional<glm::dvec2> {
        if (!land) return {};
        const auto found = std::ranges::find(land->buildings, placeId, &LandData::Building::id);
        return found == land->buildings.end() ? std::nullopt : std::optional(PointOf(*land, *found));
    };
    if (const auto district = Town::DistrictOf(placeId)) return search(tiles_.District(*district));
    if (const auto district = extract_ ? extract_->DistrictOf(placeId) : std::nullopt)
        return search(tiles_.District(*district));
    for (glm::ivec2& place : tilePlaces_)
        if (const auto point = search(tiles_.Tile(place))) {
            std::swap(place, tilePlaces_.front());  // the next one is probably near
            return point;
        }
    return {};
}

Survey::Survey(const std::filesystem::path& tileFolder, const std::filesystem::path& extractFile)
    : read_(Tiles::FromFolder(tileFolder)), extract_(Extract::Open(extractFile)), tiles_(read_) {
    tiles_.Use(extract_);
    std::error_code missing;
    for (const auto& file : std::filesystem::directory_iterator(tileFolder, missing))
        if (glm::ivec2 place; std::sscanf(file.path().filename().c_str(), "12-%4d-%4d.mvt", &place.x, &place.y) == 2)
            tilePlaces_.push_back(place);
}

}  // namespace atlas
