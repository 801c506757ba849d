#pragma once

#include <filesystem>
#include <optional>

#include "atlas/gazetteer.h"
#include "atlas/tiles.h"

namespace atlas {

// A building as one thing, however many pieces draw it.
struct Property {
    std::string placeId, name, street, number, usage;
    Address address;
    LatLng position;  // of the first piece
    glm::vec3 size;   // metres: the pieces' widths added up, the greatest height, their lengths added up
    int pieces = 0;
};

// What one can visit: a shop, a cash point, a hairdresser.
struct Venue {
    std::string id, name, street, number;  // the name may be empty
    std::string usage;                     // as OpenStreetMap says: "atm", "bank", "supermarket", "hairdresser" ...
    Address address;
    LatLng position;
};

// The buildings of the map for those who do not draw it.
class Survey {
public:
    explicit Survey(const std::filesystem::path& tileFolder, const std::filesystem::path& extractFile = {});

    // In a square that reaches so far to each side; of these, those that are wanted.
    std::vector<Property> Within(LatLng middle, double metres, const std::function<bool(LatLng)>& isWanted = {});
    std::optional<Property> Find(const std::string& placeId);
    bool Has(const std::string& placeId) { return Locate(placeId).has_value(); }
    std::vector<std::string> HousesAt(LatLng point, double metres);  // in them, or no farther from their walls
    std::vector<Venue> VenuesWithin(LatLng middle, double metres);
    Address AddressAt(LatLng place);  // anywhere on earth
    std::string Source() const;       // of the extract; empty without one

private:
    static constexpr double kLongestBuilding = 500;
    std::optional<glm::dvec2> Locate(const std::string& placeId);

    template <class Thing> void CompleteAddresses(std::vector<Thing>& things, glm::dvec2 centre, double reach);
    const Gazetteer& NamesAt(glm::dvec2 point);

    std::vector<glm::ivec2> tilePlaces_;
    Tiles::Read read_;
    std::shared_ptr<const Extract> extract_;
    std::optional<Gazetteer> tileNames_, extractNames_;
    Tiles tiles_;
};

}  // namespace atlas
