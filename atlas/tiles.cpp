#include "atlas/tiles.h"

#include <algorithm>
#include <fstream>
#include <sstream>

#include "atlas/extract/extract.h"
#include "atlas/open_map.h"
#include "base/folders.h"

namespace atlas {

namespace {

constexpr std::size_t kKept = 90;  // pieces of land in memory; the largest take some megabytes

std::uint64_t KeyOf(glm::ivec2 place, bool isDistrict) {
    constexpr std::uint32_t kBits = 0xffffff;
    return std::uint64_t{isDistrict} << 48 | std::uint64_t{place.y & kBits} << 24 | (place.x & kBits);
}

template <class Use> void ForSquares(glm::dvec2 low, glm::dvec2 high, double side, Use use) {
    const glm::ivec2 from(glm::floor(low / side)), to(glm::floor(high / side));
    for (int y = from.y; y <= to.y; ++y)
        for (int x = from.x; x <= to.x; ++x) use(glm::ivec2(x, y));
}

void MakeRoom(LandData& land, double side, const Extract& extract) {
    if (land.roads.empty() && land.buildings.empty()) return;
    ForSquares(land.corner - Town::kReach, land.corner + side + Town::kReach, Town::kSide, [&](glm::ivec2 district) {
        const glm::vec2 corner = glm::dvec2(district) * Town::kSide - land.corner;
        if (const auto part = extract.PartOf(district)) land.Clear({corner + part->low, corner + part->high});
    });
}

// In what the extract leaves of a district.
void AddTown(LandData& land, glm::ivec2 district, const Extract& extract) {
    const auto part = extract.PartOf(district);
    if (part && part->high - part->low == glm::vec2(Town::kSide)) return;
    LandData town = Town::Make(district);
    MakeRoom(town, Town::kSide, extract);
    const auto add = [&](auto items) { std::ranges::move(town.*items, std::back_inserter(land.*items)); };
    add(&LandData::buildings);
    add(&LandData::roads);
    add(&LandData::lands);
    add(&LandData::lines);
    add(&LandData::spots);
}

}  // namespace

Tiles::Read Tiles::FromFolder(std::string folder) {
    return [folder = std::move(folder)](int x, int y) {
        std::ostringstream name, text;
        name << folder << '/' << kZoom << '-' << x << '-' << y << ".mvt";
        text << std::ifstream(name.str(), std::ios::binary).rdbuf();
        return text.str();
    };
}

void Tiles::FailFor(glm::ivec2 tile) {
    std::ostringstream text;
    text << "The map tile " << kZoom << '-' << tile.x << '-' << tile.y << ".mvt is damaged. Remove the folder "
         << base::FetchedFolder().string() << " and start the game with ./play, which fetches it again.";
    throw std::runtime_error(text.str());
}

std::shared_ptr<const LandData> Tiles::Get(Key key, const std::function<LandData()>& make) {
    std::shared_ptr<Entry> entry;
    {
        const std::lock_guard lock(mutex_);
        const auto [found, isNew] = entries_.try_emplace(key);
        if (isNew) {
            used_.push_front(key);
            found->second = {std::make_shared<Entry>(), used_.begin()};
        }
        entry = found->second.first;
        used_.splice(used_.begin(), used_, found->second.second);
        if (used_.size() > kKept) {
            entries_.erase(used_.back());
            used_.pop_back();
        }
    }
    const std::lock_guard reading(entry->mutex);
    if (!entry->data) entry->data = std::make_shared<const LandData>(make());
    return entry->data;
}

void Tiles::Use(std::shared_ptr<const Extract> extract) {
    const std::lock_guard lock(mutex_);
    if (extract == extract_) return;
    extract_ = std::move(extract);
    entries_.clear();
    used_.clear();
}

std::shared_ptr<const Extract> Tiles::InUse() {
    const std::lock_guard lock(mutex_);
    return extract_;
}

std::shared_ptr<const LandData> Tiles::Tile(glm::ivec2 place) {
    const auto read = [&] {
        try {
            return ReadOpenMap(read_(place.x, place.y), place, kSize, GuessFloorsByArea);
        } catch (const std::exception&) {
            FailFor(place);
        }
    };
    return Get(KeyOf(place, false), [&] {
        LandData land = read();
        land.isTile = !land.roads.empty();
        if (const auto extract = InUse()) MakeRoom(land, kSize, *extract);
        return land;
    });
}

bool Tiles::HasTile(glm::dvec2 point) { return Tile(glm::floor(point / kSize))->isTile; }

std::shared_ptr<const LandData> Tiles::District(glm::ivec2 place) {
    const bool hasTown = !HasTile((glm::dvec2(place) + .5) * Town::kSide);
    if (!hasTown && !InUse()) return nullptr;
    return Get(KeyOf(place, true), [&] {
        const auto extract = InUse();
        if (!extract) return Town::Make(place);
        LandData land = extract->Piece(place);
        if (hasTown) AddTown(land, place, *extract);
        return land;
    });
}

std::vector<std::shared_ptr<const LandData>> Tiles::Around(glm::dvec2 low, glm::dvec2 high) {
    std::vector<std::shared_ptr<const LandData>> found;
    ForSquares(low, high, kSize, [&](glm::ivec2 place) { found.push_back(Tile(place)); });
    ForSquares(low - kReach, high + kReach, Town::kSide, [&](glm::ivec2 place) {
        if (auto district = District(place)) found.push_back(std::move(district));
    });
    return found;
}

}  // namespace atlas
