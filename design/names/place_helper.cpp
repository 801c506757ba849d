#include "design/names/place_helper.h"

#include <s2/s2cell_id.h>
#include <s2/s2latlng.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "base/numbers.h"
#include "base/texts.h"

namespace game {
namespace {

constexpr std::string_view StreetNamePatterns[] = {"ave",   "rd",    "st",        "ln",     "dr",     "way",
                                                   "pl",    "blvd",  "road",      "street", "avenue", "lane",
                                                   "drive", "place", "boulevard", "plaza",  "square", "terrace",
                                                   "close", "run",   "bay",       "cr",     "trail",  "promenade"};

bool IsWordCharacter(unsigned char c) {
    return c == '_' || c >= 0x80 || (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z');
}

// Not inside a longer word.
bool HasWord(std::string_view text, std::string_view word) {
    for (size_t at = text.find(word); at != text.npos; at = text.find(word, at + 1)) {
        const size_t end = at + word.size();
        const bool opens = at == 0 || !IsWordCharacter(text[at - 1]);
        if (opens && (end == text.size() || !IsWordCharacter(text[end]))) return true;
    }
    return false;
}

// The words behind the last one with a digit in it, each with a blank.
std::string WordsAfterNumber(std::string_view text) {
    const auto words = Split(text, " ");
    std::string street;
    for (auto word = words.rbegin(); word != words.rend(); ++word) {
        if (word->find_first_of("0123456789") != word->npos) break;
        street = std::string(*word) + ' ' + street;
    }
    return street;
}

}  // namespace

uint64_t PlaceHelper::LeafCellId(double lat, double lng) {
    if (!std::isfinite(lat) || !std::isfinite(lng)) return 0;
    return S2CellId(S2LatLng::FromDegrees(lat, lng).Normalized()).id();
}

uint64_t PlaceHelper::ToRegionId(double lat, double lng) {
    const S2CellId leaf(LeafCellId(lat, lng));
    return leaf.is_valid() ? leaf.parent(REGION_S2CELL_LEVEL).id() : 0;
}
uint64_t PlaceHelper::ToRegionId(const ZVLocation& location) { return ToRegionId(location.lat, location.lng); }

std::vector<uint64_t> PlaceHelper::AllNeighbourRegionIds(uint64_t regionId) {
    const S2CellId region(regionId);
    if (!region.is_valid()) return {regionId};
    std::vector<S2CellId> neighbours;
    region.AppendAllNeighbors(region.level(), &neighbours);
    std::vector<uint64_t> ids;
    for (const S2CellId neighbour : neighbours)  // at a corner of the cube, one comes twice
        if (std::find(ids.begin(), ids.end(), neighbour.id()) == ids.end()) ids.push_back(neighbour.id());
    ids.push_back(regionId);
    return ids;
}
std::vector<uint64_t> PlaceHelper::AllNeighbourRegionIds(double lat, double lng) {
    return AllNeighbourRegionIds(ToRegionId(lat, lng));
}

std::pair<double, double> PlaceHelper::RegionIdToLatLng(uint64_t regionId) {
    const S2CellId region(regionId);
    if (!region.is_valid()) return {0, 0};
    const S2LatLng centre = region.ToLatLng();
    return {centre.lat().degrees(), centre.lng().degrees()};
}

Ref<ZVLocation> PlaceHelper::Location(uint64_t regionId) {
    auto location = std::make_shared<ZVLocation>();
    std::tie(location->lat, location->lng) = RegionIdToLatLng(regionId);
    return location;
}

double PlaceHelper::DistanceBetween(double x1, double y1, double x2, double y2) {
    return std::sqrt((x1 - x2) * (x1 - x2) + (y1 - y2) * (y1 - y2));
}

int32_t PlaceHelper::DistanceInMeterBetween(const ZVLocation& a, const ZVLocation& b) {
    constexpr double radius = 6376500.0, radians = 0.017453292519943295;
    if (std::isnan(a.lat + a.lng + b.lat + b.lng)) throw std::invalid_argument("a coordinate is not a number");
    const double lat1 = a.lat * radians, lat2 = b.lat * radians;
    const double sinLat = std::sin((lat2 - lat1) / 2), sinLng = std::sin((b.lng * radians - a.lng * radians) / 2);
    const double h = sinLat * sinLat + std::cos(lat1) * std::cos(lat2) * sinLng * sinLng;
    return Truncate<int32_t>(radius * 2 * std::atan2(std::sqrt(h), std::sqrt(std::max(1 - h, 0.0))));
}

std::string PlaceHelper::GetAddressFromPlaceName(std::string_view placeName) {
    const std::string_view part = placeName.substr(0, placeName.find(','));
    const std::string lowered = Lowered(part);
    for (const std::string_view word : StreetNamePatterns) {
        if (!HasWord(lowered, word)) continue;
        const std::string street = WordsAfterNumber(part);
        if (ToUtf16(street).size() > 3) return street;
    }
    return "";
}

}  // namespace game
