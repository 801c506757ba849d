#include "client/map/playable_locations_service.h"

namespace client {

void PlayableLocationsService::OnCreate() {
    engine::Map& map = *GetObject().Find<engine::Map>();
    map.placeFound.Connect(
        [this](const engine::PlaceOfInterest& place) { locations_.insert_or_assign(place.id, place); });
    map.restarted.Connect([this] { locations_.clear(); });
}

std::vector<const engine::PlaceOfInterest*> PlayableLocationsService::WithUsage(const std::string& usage) const {
    std::vector<const engine::PlaceOfInterest*> found;
    for (const auto& [id, place] : locations_)
        if (place.usage == usage && !IsBad(id)) found.push_back(&place);
    return found;
}

void PlayableLocationsService::ReportBad(const std::string& id, BadReason reason, const std::string& detail,
                                         const std::function<void(const Status&)>& answered) {
    if (id.empty()) return answered({"There is no such place."});
    bad_[id] = {reason, detail};
    answered({});
}

}  // namespace client
