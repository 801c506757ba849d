// Tasks for a limited time, and achievements in levels.
#pragma once

#include "design/design_table.h"
#include "model/enums.h"

namespace game {

class RuleContext;
struct CostRewardObject;
struct ZVVisitNpcObjective;
struct ZVVisitPlayableLocationObjective;

struct ZVObjectObjective : Record {
    FIELDS(ZVObjectObjective, Record,
        (ObjectiveFlag, objectiveFlag)
        (Text,          objectDesignId)  // the item or other design concerned
        (int64_t,       objectiveValue)  // the amount to reach
    )
};

struct ZVTaskDesign : DesignRow {
    FIELDS(ZVTaskDesign, DesignRow,
        (Text,                                   taskDesignId)
        (Text,                                   taskPoolDesignId)
        (TaskDesignType,                         taskDesignType)
        (Text,                                   linkedMissionDesignId)
        (Text,                                   taskPoolRootDesignId)
        (Text,                                   taskDesignName)
        (Text,                                   taskDescription)
        (List<ZVObjectObjective>,                objectObjectives, Empty)
        (List<ZVVisitPlayableLocationObjective>, visitPlayableLocationObjectives, Empty)
        (List<ZVVisitNpcObjective>,              visitNpcObjectives, Empty)
        (Ref<ZVVisitNpcObjective>,               collectRewardNpc)
        (Text,                                   requirementString)
        (Text,                                   preRewardString)
        (Text,                                   rewardString)
        (Date,                                   startDate)
        (Date,                                   expiredDate)
    )
    std::string_view ModelId() const override { return taskDesignId; }

    bool IsAvailable(const RuleContext& context) const;
    static Rows<ZVTaskDesign> GetAllValidTaskDesigns(const RuleContext& context);
    bool AsksForResearch() const;
    int64_t GoalAmount() const;
    Ref<CostRewardObject> Reward(const RuleContext& context) const;
};

struct ZVVisitNpcObjectiveDesign : Record {
    FIELDS(ZVVisitNpcObjectiveDesign, Record,
        (int32_t,                     visitNpcId)
        (PlayableType,                playableLocationType)
        (double,                      withInDistance)
        (Text,                        npcDesignId)
        (TaskNpcLocationGenerateType, taskNpcLocationGenerateType)
        (List<Text>,                  popupSayings, Empty)
        (Text,                        visitedSaying)
        (bool,                        alwaysShow)
        (Text,                        linkedMissionEventDesignId)
    )
};

// Reaches players only inside mission events.
struct ZVTaskPoolDesign : DesignRow {
    FIELDS(ZVTaskPoolDesign, DesignRow,
        (Text,                                   taskPoolDesignId)
        (Text,                                   taskPoolRootDesignId)
        (Text,                                   taskDesignName)
        (Text,                                   taskDescription)
        (int32_t,                                poolFlag)
        (List<ZVObjectObjective>,                objectObjectives, Empty)
        (List<ZVVisitPlayableLocationObjective>, visitPlayableLocationObjectives, Empty)
        (List<ZVVisitNpcObjectiveDesign>,        visitNpcObjectiveDesigns, Empty)
        (Ref<ZVVisitNpcObjectiveDesign>,         collectRewardNpcObjectiveDesign)
        (Text,                                   requirementString)
        (Text,                                   rewardString)
        (Text,                                   preRewardString)
    )
    std::string_view ModelId() const override { return taskPoolDesignId; }
};

struct ZVAchievementDesign : DesignRow {
    FIELDS(ZVAchievementDesign, DesignRow,
        (Text,          achievementDesignId)
        (Text,          achievementDesignTitle)
        (Text,          achievementDesignDescription)
        (Text,          preAchievementDesignId)  // the level below; absent for the first
        (int32_t,       level)
        (ObjectiveFlag, objectiveFlag)
        (Text,          rewardString)
        (int64_t,       goalValue)
        (int32_t,       argument)
        (Text,          googleAchievementDesignId)
    )
    std::string_view ModelId() const override { return achievementDesignId; }

    Ref<const ZVAchievementDesign> NextLevelAchievementDesign(const RuleContext& context) const;  // null after the last
};

}  // namespace game
