#include "atlas/gazetteer.h"

#include <algorithm>
#include <fstream>

#include "atlas/globe.h"
#include "atlas/outline.h"
#include "atlas/town.h"

namespace atlas {

namespace {

using enum Gazetteer::Kind;

struct Meaning {
    const char *key, *value;
    Gazetteer::Kind kind;
    int doubtOfOutline, doubtOfPoint;
    double metres;  // that a mere point reaches; 0: only an outline counts
};
// Which level of administration is a city differs from country to country; 8 is the usual one.
constexpr Meaning kMeanings[] = {
    {"admin_level", "10", kSuburb, 0, 0, 0},   {"admin_level", "9", kSuburb, 2, 0, 0},
    {"place", "suburb", kSuburb, 1, 3, 2000},  {"place", "quarter", kSuburb, 4, 5, 1200},
    {"place", "village", kSuburb, 4, 5, 1500}, {"place", "neighbourhood", kSuburb, 4, 5, 1000},
    {"place", "hamlet", kSuburb, 4, 5, 800},   {"admin_level", "8", kCity, 0, 0, 0},
    {"admin_level", "7", kCity, 2, 0, 0},      {"place", "city", kCity, 1, 3, 25'000},
    {"place", "town", kCity, 1, 3, 6000},      {"place", "village", kCity, 4, 5, 3000},
    {"admin_level", "6", kCity, 8, 0, 0},      {"admin_level", "2", kCountry, 0, 0, 0},
    {"place", "country", kCountry, 1, 8, 1e6},
};

// Addresses are typed one by one, so the most frequent name in a field stands for all there.
constexpr int kDoubtOfAddress = 6;
constexpr struct {
    const char* key;
    double field, metres;
} kAddressTags[] = {{"addr:suburb", 400, 800}, {"addr:city", 2000, 5000}, {"addr:country", 5000, 100'000}};  // by kind

bool Fits(const Meaning& meaning, const Tags& tags) {
    return tags(meaning.key) == meaning.value && (meaning.metres > 0 || tags("boundary") == "administrative");
}

// "Finland" for "FI".
std::string CountryOf(const std::string& code) {
    std::ifstream table("/usr/share/zoneinfo/iso3166.tab");
    for (std::string line; std::getline(table, line);)
        if (line.starts_with(code + '\t')) return line.substr(code.size() + 1);
    return code;
}

bool IsInside(const Gazetteer::Entry& entry, glm::dvec2 point) {
    return entry.outlines.empty() || Contains(entry.outlines, point - entry.point);
}

// Either may lie beyond the date line.
glm::dvec2 ImageNear(glm::dvec2 point, glm::dvec2 near) {
    return {point.x + std::round((near.x - point.x) / Globe::kEquator) * Globe::kEquator, point.y};
}

}  // namespace

Address Gazetteer::At(glm::dvec2 asked) const {
    const auto name = [&](Kind kind, std::string otherwise) {
        std::pair best(std::numeric_limits<int>::max(), 0.);
        for (const Entry& entry : entries) {
            if (entry.kind != kind) continue;
            const glm::dvec2 point = ImageNear(asked, entry.point);
            const std::pair rank(entry.doubt, glm::distance(entry.point, point) / entry.reach);
            if (rank.second > 1 || rank >= best || !IsInside(entry, point)) continue;
            best = rank;
            otherwise = entry.name;
        }
        return otherwise;
    };
    const std::string city = name(kCity, name(kSuburb, "Hometown"));
    return {name(kSuburb, city), city, name(kCountry, Town::kCountry)};
}

Gazetteer Gazetteer::Around(glm::dvec2 point, double reach) const {
    Gazetteer near;
    std::ranges::copy_if(entries, std::back_inserter(near.entries), [&](const Entry& entry) {
        return glm::distance(entry.point, ImageNear(point, entry.point)) <= entry.reach + reach;
    });
    return near;
}

bool GazetteerMaker::IsPlace(const Tags& tags) {
    return !tags("place").empty() || tags("boundary") == "administrative";
}

void GazetteerMaker::AddPlace(const Tags& tags, glm::dvec2 point, const std::vector<Ring>& outlines) {
    double farthest = 0;
    for (const Ring& outline : outlines)
        for (const glm::vec2 p : outline) farthest = std::max<double>(farthest, glm::length(p));
    for (const Meaning& meaning : kMeanings) {
        // A suburb is called as on its street signs.
        const std::string name(tags(meaning.kind == kSuburb || tags("name:en").empty() ? "name" : "name:en"));
        const double reach = outlines.empty() ? meaning.metres / Globe::ScaleAt(point.y) : farthest;
        const int doubt = outlines.empty() ? meaning.doubtOfPoint : meaning.doubtOfOutline;
        if (!name.empty() && reach > 0 && Fits(meaning, tags))
            gazetteer_.entries.push_back({meaning.kind, doubt, name, point, reach, outlines});
    }
}

void GazetteerMaker::AddAddress(const Tags& tags, glm::dvec2 point) {
    for (const auto kind : {kSuburb, kCity, kCountry})
        if (const std::string_view name = tags(kAddressTags[kind].key); !name.empty()) {
            const glm::ivec2 field(point / kAddressTags[kind].field);
            ++votes_[{kind, field.x, field.y}][std::string(name)];
        }
}

Gazetteer GazetteerMaker::Finish() {
    std::map<std::string, std::string> countries;
    for (const auto& [field, votes] : votes_) {
        const auto [kind, x, y] = field;
        std::string name = std::ranges::max_element(votes, {}, [](const auto& vote) { return vote.second; })->first;
        if (kind == kCountry && !countries.contains(name)) countries[name] = CountryOf(name);
        if (kind == kCountry) name = countries[name];
        const glm::dvec2 point = (glm::dvec2(x, y) + .5) * kAddressTags[kind].field;
        gazetteer_.entries.push_back(
            {kind, kDoubtOfAddress, name, point, kAddressTags[kind].metres / Globe::ScaleAt(point.y)});
    }
    return std::move(gazetteer_);
}

}  // namespace atlas
