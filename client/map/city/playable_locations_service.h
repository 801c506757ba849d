#pragma once

#include <functional>
#include <string>

#include "engine/component.h"
#include "model/enums.h"

namespace client {

// Sits on the map's object, and takes what players report of places. This stand-in writes it to `analytics.log`.
class PlayableLocationsService : public engine::Component {
public:
    enum class BadReason { Other, NotPedestrianAccessible, NotOpenToPublic, PermanentlyClosed };
    struct Status {
        std::string error;
        bool IsError() const { return !error.empty(); }
    };

    void ReportInteracted(const std::string& id, game::PlayableType type);
    void ReportBad(const std::string& id, BadReason reason, const std::string& detail,
                   const std::function<void(const Status&)>& answered);
};

}  // namespace client
