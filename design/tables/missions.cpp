#include "design/tables/missions.h"

#include <fstream>
#include <sstream>

#include "base/json.h"
#include "base/record_table.h"
#include "model/lists.h"
#include "model/user/user_tasks.h"

namespace game {

DEFINE_RECORD(ZVMissionTable)

Ref<const ZVMissionTable> ReadMissions(const std::string& file) {
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return FromJson<ZVMissionTable>(text.str());
}

Ref<ZVMissionEventDesign> FindEvent(const ZVMissionDesign& mission, std::string_view eventId) {
    return FindFirst(mission.missionEventDesigns, [&](const auto& event) { return event.ModelId() == eventId; });
}

}  // namespace game
