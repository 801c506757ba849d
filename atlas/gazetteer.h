#pragma once

#include <functional>
#include <map>
#include <string>

#include "atlas/ring.h"

namespace atlas {

// None of the three is ever empty.
struct Address {
    std::string suburb, city, country;
    bool operator==(const Address&) const = default;
};

// The value of an OpenStreetMap tag; empty where there is none.
using Tags = std::function<std::string_view(const char* key)>;

// The names of suburbs, cities and countries. Points are those of the unrolled globe.
struct Gazetteer {
    enum Kind : std::uint8_t { kSuburb, kCity, kCountry };
    struct Entry {
        Kind kind = kSuburb;
        int doubt = 0;  // of all that reach a point the least doubtful holds, and of those the nearest
        std::string name;
        glm::dvec2 point;
        double reach = 0;
        std::vector<Ring> outlines;  // from `point`; where there are any, the name holds only inside of them
    };
    std::vector<Entry> entries;

    Address At(glm::dvec2 point) const;
    Gazetteer Around(glm::dvec2 point, double reach) const;  // quicker to ask there
};

// Collects them from boundaries, places and the addresses of houses.
class GazetteerMaker {
public:
    static bool IsPlace(const Tags& tags);  // or a boundary
    void AddPlace(const Tags& tags, glm::dvec2 point, const std::vector<Ring>& outlines = {});
    void AddAddress(const Tags& tags, glm::dvec2 point);
    Gazetteer Finish();

private:
    Gazetteer gazetteer_;
    std::map<std::tuple<Gazetteer::Kind, int, int>, std::map<std::string, int, std::less<>>> votes_;  // by field
};

}  // namespace atlas
