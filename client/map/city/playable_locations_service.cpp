#include "client/map/city/playable_locations_service.h"

#include "engine/app.h"

namespace client {

namespace {

engine::Analytics& Log() { return engine::App::Current().services.analytics; }

}  // namespace

void PlayableLocationsService::ReportInteracted(const std::string& id, game::PlayableType type) {
    Log().Log("place_visited", {{"place", id}, {"type", static_cast<long>(type)}});
}

void PlayableLocationsService::ReportBad(const std::string& id, BadReason reason, const std::string& detail,
                                         const std::function<void(const Status&)>& answered) {
    if (id.empty()) return answered({"There is no such place."});
    Log().Log("bad_place", {{"place", id}, {"reason", static_cast<long>(reason)}, {"detail", detail}});
    answered({});
}

}  // namespace client
