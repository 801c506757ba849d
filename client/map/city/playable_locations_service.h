#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/maps/map.h"
#include "model/enums.h"

namespace client {

// Places of interest that the map knows: shops, banks, parks. Sits on the map's object.
class PlayableLocationsService : public engine::Component {
public:
    enum class BadReason { Other, NotPedestrianAccessible, NotOpenToPublic, PermanentlyClosed, OutsideOfMap };
    struct Status {
        std::string error;
        bool IsError() const { return !error.empty(); }
    };

    const std::map<std::string, engine::PlaceOfInterest>& Locations() const { return locations_; }

    // The player has been there, or could not go there. The reports stay on this device.
    void ReportInteracted(const std::string& id, game::PlayableType type) { ++interacted_[{id, type}]; }
    void ReportBad(const std::string& id, BadReason reason, const std::string& detail,
                   const std::function<void(const Status&)>& answered);

    void OnCreate() override;

private:
    std::map<std::string, engine::PlaceOfInterest> locations_;
    std::map<std::pair<std::string, game::PlayableType>, int> interacted_;
    std::map<std::string, std::pair<BadReason, std::string>> bad_;
};

}  // namespace client
