#pragma once

#include <functional>
#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <string>

#include "atlas/globe.h"
#include "atlas/land_data.h"
#include "atlas/town.h"

namespace atlas {

class Extract;

// Source of the map, shared by all Maps: the extract, else tiles, elsewhere towns that are the same on every machine.
// Reads each piece once and keeps those used last. Every function may be called from any thread.
class Tiles {
public:
    static constexpr int kZoom = 12;
    static constexpr double kSize = Globe::kEquator / (1 << kZoom);
    static constexpr double kReach = Town::kSide * .12;  // so far what belongs to a district may stick out of it
    // The data of a tile; empty where there is none.
    using Read = std::function<std::string(int x, int y)>;

    explicit Tiles(Read read) : read_(std::move(read)) {}
    static Read FromFolder(std::string folder);         // files named 12-2860-1368.mvt
    [[noreturn]] static void FailFor(glm::ivec2 tile);  // it cannot be read: tells the player what to do
    void Use(std::shared_ptr<const Extract> extract);   // null: none

    // All that may reach into an area of the unrolled globe. Waits for the reading; throws when that fails, and the
    // next call tries again.
    std::vector<std::shared_ptr<const LandData>> Around(glm::dvec2 low, glm::dvec2 high);

    std::shared_ptr<const LandData> Tile(glm::ivec2 place);      // empty where there is none
    std::shared_ptr<const LandData> District(glm::ivec2 place);  // extract and town; null where there is only a tile
    bool HasTile(glm::dvec2 point);

private:
    struct Entry {
        std::mutex mutex;
        std::shared_ptr<const LandData> data;
    };
    using Key = std::uint64_t;  // the place of a tile or a district
    std::shared_ptr<const LandData> Get(Key key, const std::function<LandData()>& make);

    std::shared_ptr<const Extract> InUse();

    Read read_;
    std::mutex mutex_;
    std::shared_ptr<const Extract> extract_;
    std::map<Key, std::pair<std::shared_ptr<Entry>, std::list<Key>::iterator>> entries_;
    std::list<Key> used_;  // the last one first
};

}  // namespace atlas
