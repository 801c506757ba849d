// The people who lived in the city before the first player came. Only buildings with a sold room stand on the map, so
// without them it would be bare land. What they own follows from the place ids alone and is not stored.
#pragma once

#include <unordered_map>

#include "atlas/survey.h"
#include "model/division/division.h"
#include "model/map/place.h"

namespace server {

class Residents {
public:
    explicit Residents(const std::filesystem::path& tileFolder, const std::filesystem::path& extractFile = {})
        : survey_(tileFolder, extractFile) {}

    // Any building of the map, with its true size and address and the residents' rooms as sold. Null: there is none.
    game::Ref<game::ZVPlace> Survey(std::string_view placeId);
    std::vector<game::Ref<game::ZVPlace>> InhabitedIn(uint64_t regionCellId);
    std::vector<game::Text> PlaceIdsAround(const game::ZVLocation& spot);  // of all buildings, the nearest first
    // Those of the sold rooms of a place that are residents'.
    std::vector<game::Ref<game::ZVDivision>> RoomsIn(const game::ZVPlace& place);

    atlas::Survey& Atlas() { return survey_; }  // for addresses and venues

private:
    const atlas::Property* Find(std::string_view placeId);
    void MakeRoomInMemory();

    atlas::Survey survey_;
    std::unordered_map<std::string, std::optional<atlas::Property>> known_;  // by place id
    std::unordered_map<uint64_t, std::vector<std::string>> inhabited_;       // place ids by region; known_ has them
};

}  // namespace server
