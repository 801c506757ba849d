#include "client/map/city/playable_locations_service.h"

namespace client {

void PlayableLocationsService::OnCreate() {
    engine::Map& map = *GetObject().Find<engine::Map>();
    map.placeFound.Connect(
        [this](const engine::PlaceOfInterest& place) { locations_.insert_or_assign(place.id, place); });
    map.restarted.Connect([this] { locations_.clear(); });
}

void PlayableLocationsService::ReportBad(const std::string& id, BadReason reason, const std::string& detail,
                                         const std::function<void(const Status&)>& answered) {
    if (id.empty()) return answered({"There is no such place."});
    bad_[id] = {reason, detail};
    answered({});
}

}  // namespace client
