#include "atlas/survey.h"

#include <algorithm>
#include <cstdio>
#include <unordered_map>

#include "atlas/town.h"

namespace atlas {

namespace {

glm::dvec2 PointOf(const LandData& land, const LandData::Building& building) {
    return land.corner + glm::dvec2(building.middle);
}

// The tiles tell neither districts nor cities, and all that we have are of one city.
Property Describe(const LandData& land, const LandData::Building& building) {
    Property property{building.id, building.name, building.street, building.number, building.usage};
    const auto district = Town::DistrictOf(building.id);
    property.suburb = district ? Town::NameOf(*district) : "Astana";
    property.city = district ? Town::CityOf(*district) : "Astana";
    property.country = district ? "Velmora" : "Kazakhstan";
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

}  // namespace

std::vector<Property> Survey::Within(LatLng middle, double metres) {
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
        return !IsWithin(Globe::Unroll(property.position), centre - reach, centre + reach);
    });
    return found;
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
    for (glm::ivec2& place : tilePlaces_)
        if (const auto point = search(tiles_.Tile(place))) {
            std::swap(place, tilePlaces_.front());  // the next one is probably near
            return point;
        }
    return {};
}

Survey::Survey(const std::filesystem::path& tileFolder) : tiles_(Tiles::FromFolder(tileFolder)) {
    std::error_code missing;
    for (const auto& file : std::filesystem::directory_iterator(tileFolder, missing))
        if (glm::ivec2 place; std::sscanf(file.path().filename().c_str(), "12-%4d-%4d.mvt", &place.x, &place.y) == 2)
            tilePlaces_.push_back(place);
}

}  // namespace atlas
