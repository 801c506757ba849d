// The missions that characters in the streets tell. Only the server has them: a player learns one event at a time.
#pragma once

#include <string>

#include "design/tables/npc_design.h"
#include "design/tables/task_design.h"

namespace game {

struct ZVMissionTable : Record {
    FIELDS(ZVMissionTable, Record,
        (Dict<ZVMissionDesign>, missionDesigns, Empty)
    )
};

// content/missions.json. Throws JsonError.
Ref<const ZVMissionTable> ReadMissions(const std::string& file);

Ref<ZVMissionEventDesign> FindEvent(const ZVMissionDesign& mission, std::string_view eventId);  // null when unknown

}  // namespace game
