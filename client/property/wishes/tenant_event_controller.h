// Tenants' wishes. The client decides when to ask for one and notices when it is met; the server decides the rest.
#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>

#include "base/random.h"
#include "design/tables/tenant_design.h"
#include "engine/component.h"
#include "model/division/division.h"

namespace game {
struct TryGetTenantEventResponse;
}

namespace client {

class TenantEventController : public engine::Component {
public:
    using Division = game::Ref<game::ZVDivision>;

    inline static engine::Handle<TenantEventController> instance;  // empty outside the map scene

    std::function<int32_t(int32_t limit)> draw = [this](int32_t limit) { return random_.Next(limit); };

    void TimeTick() { CheckAllActivatingEventDesign(); }
    void CheckForTenantEvent() { CheckSendEventRequest(); }

    // Reports what the room has granted by now, and goes on when that is answered: what follows may undo it.
    void ReportBefore(const Division& division, std::function<void()> next);

    void OnCreate() override { instance = *this; }
    void OnStart() override;

private:
    struct Report {  // of a met wish
        bool isUnderWay = false;
        int failures = 0;
        double notBefore = 0;  // the frames' time
    };

    void CheckAllActivatingEventDesign();
    void CheckSendEventRequest();
    bool ReportMetWish(const Division& division);  // at most one; false: there is none
    engine::Routine WhenAnswered(std::string room, std::function<void()> next);
    bool MayReport(const std::string& key) const;
    void SendFinishedEvent(const game::Ref<const game::ZVTenantEventDesign>& event, const Division& division);
    void Postpone(const std::string& key);  // the next report of this wish
    void SendTryGetEventRequest(const Division& division);
    static void TakeEvent(const game::TryGetTenantEventResponse& answer, const Division& division);

    base::SeededRandom random_;
    std::set<std::string> asking_;           // rooms whose question has not been answered
    std::map<std::string, Report> reports_;  // by room and event
};

}  // namespace client
