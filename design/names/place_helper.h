// Regions of the world, distances, and streets in the names of places. A region is an S2 cell of level 13, about a
// kilometre wide; what happens in it and in its neighbours concerns the players there.
#pragma once

#include <array>
#include <string>
#include <utility>
#include <vector>

#include "model/map/location.h"

namespace game::PlaceHelper {

inline constexpr int REGION_S2CELL_LEVEL = 13;

// Asked for when a request names no kinds.
inline constexpr std::array DEFAULT_REQUEST_PLAYABLE_TYPES{PlayableType::ATM, PlayableType::GROCERY_STORE,
                                                           PlayableType::SHOPPING, PlayableType::HOSPITAL};

// The cell of a point itself, of level 30; 0 for coordinates that are no numbers.
uint64_t LeafCellId(double lat, double lng);
uint64_t ToRegionId(double lat, double lng);
uint64_t ToRegionId(const ZVLocation& location);

// The regions that touch this one, then the region itself.
std::vector<uint64_t> AllNeighbourRegionIds(uint64_t regionId);
std::vector<uint64_t> AllNeighbourRegionIds(double lat, double lng);

// The middle of a region: latitude and longitude.
std::pair<double, double> RegionIdToLatLng(uint64_t regionId);
Ref<ZVLocation> Location(uint64_t regionId);

// As if the earth were flat, in the units given.
double DistanceBetween(double x1, double y1, double x2, double y2);
// Along the earth. Throws std::invalid_argument for a coordinate that is no number.
int32_t DistanceInMeterBetween(const ZVLocation& a, const ZVLocation& b);

// "12 Main Street, City" gives "Main Street " with its blank; a name without a street gives nothing.
std::string GetAddressFromPlaceName(std::string_view placeName);

}  // namespace game::PlaceHelper
