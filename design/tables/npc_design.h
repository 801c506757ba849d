// Characters on the map, and the missions that they tell.
#pragma once

#include "design/tables/asset_design.h"

namespace game {

struct ZVTaskPoolDesign;

struct ZVNpcDesign : IDroppingFileDesign, DesignRow {
    FIELDS(ZVNpcDesign, DesignRow,
        (Text, npcDesignId)
        (Text, npcName)
        (Text, modelAssetDesignId)
        (Text, spriteAssetDesignId)
    )
    std::string_view ModelId() const override { return npcDesignId; }
    std::string_view ModelAssetDesignId() const override { return modelAssetDesignId; }
};

struct ZVChoiceToMissionEventDesignMap : Record {
    FIELDS(ZVChoiceToMissionEventDesignMap, Record,
        (int32_t, index)
        (Text,    choiceTitle)
        (Text,    rewardString)
        (Text,    costString)
        (Text,    conditionalString)
        (bool,    shouldMarkAsVisited)
        (Text,    requirementString)
        (Text,    toMissionEventDesignId)
        (bool,    isAcceptTask)
    )
};

struct ZVMissionEventDesign : Record {
    FIELDS(ZVMissionEventDesign, Record,
        (Text,                                  missionEventDesignId)
        (Text,                                  missionEventTitle)
        (Text,                                  description)  // what the character says
        (MissionEventType,                      missionEventType)
        (int32_t,                               randomSelectedWeight)
        (List<Text>,                            childrenMissionEventDesignIds, Empty)
        (EventRandomType,                       randomType)
        (List<ZVChoiceToMissionEventDesignMap>, choiceToMissionEventDesignMaps, Empty)
        (bool,                                  shouldMarkAsHasDid)
        (NpcEmotionType,                        npcEmotionType)
        (Ref<ZVTaskPoolDesign>,                 taskPoolDesign)
        (Text,                                  taskFinishedMissionEventId)
    )
    std::string_view ModelId() const override { return missionEventDesignId; }
};

// Reaches players only inside tenant events.
struct ZVMissionDesign : DesignRow {
    FIELDS(ZVMissionDesign, DesignRow,
        (Text,                       missionDesignId)
        (Text,                       missionName)
        (Text,                       firstMissionEventDesignId)
        (Text,                       npcDesignId)
        (List<Text>,                 popupSayings, Empty)
        (RepeatableType,             repeatableType)
        (int32_t,                    droppingWeight)
        (List<ZVMissionEventDesign>, missionEventDesigns, Empty)
        (Text,                       requirementString)
    )
    std::string_view ModelId() const override { return missionDesignId; }
};

}  // namespace game
