// Progress in tasks, achievements, missions and the story.
#pragma once

#include "base/record.h"
#include "model/enums.h"

namespace game {

class RuleContext;
struct CostRewardObject;
struct ZVAchievementDesign;
struct ZVLocation;
struct ZVTaskDesign;

struct ZVObjectProgress : Record {
    FIELDS(ZVObjectProgress, Record,
        (int64_t, objectiveFlag)   // an ObjectiveFlag
        (Text,    objectDesignId)  // such as the item to buy; may be empty
        (int64_t, objectiveValue)
        (int64_t, progressValue)
    )
};

struct ZVVisitPlayableLocationObjective : Record {
    FIELDS(ZVVisitPlayableLocationObjective, Record,
        (PlayableType, playableType)
        (int32_t,      objectiveValue)
    )
};

struct ZVVisitPlayableLocationProgress : Record {
    FIELDS(ZVVisitPlayableLocationProgress, Record,
        (PlayableType, playableType)
        (int32_t,      objectiveValue)
        (int32_t,      processValue)
    )
};

// A character who stands on the map and gives a task or its reward.
struct ZVVisitNpcObjective : Record {
    FIELDS(ZVVisitNpcObjective, Record,
        (Text,            droppingId)
        (Text,            npcDesignId)
        (Ref<ZVLocation>, location)
        (Text,            address)
        (List<Text>,      popupSayings, Empty)
        (bool,            alwaysShow)  // also when none of the player's tasks refers to it
        (Text,            linkedMissionEventDesignId)
    )
};

struct ZVVisitNpcProgress : Record {
    FIELDS(ZVVisitNpcProgress, Record,
        (Text,            droppingId)
        (Text,            npcDesignId)
        (Ref<ZVLocation>, location)
        (Text,            address)
        (List<Text>,      popupSayings, Empty)
        (bool,            isVisited)
    )
};

struct ZVUserTask : Record {
    FIELDS(ZVUserTask, Record,
        (Text,                                  taskDesignId)
        (Text,                                  title)
        (Text,                                  description)
        (TaskDesignType,                        taskDesignType)
        (Text,                                  linkedMissionDesignId)
        (Ref<ZVVisitNpcObjective>,              publisherNpc)
        (Ref<ZVVisitNpcObjective>,              collectRewardNpc)
        (List<ZVObjectProgress>,                objectProgresses, Empty)
        (List<ZVVisitPlayableLocationProgress>, visitPlayableLocationProgresses, Empty)
        (List<ZVVisitNpcProgress>,              visitNpcProgresses, Empty)
        (Text,                                  rewardString)
        (Date,                                  acceptDate)
        (Date,                                  startDate)
        (Date,                                  expiredDate)
        (ProgressStatus,                        progressStatus)
        (Text,                                  rewardCollectedDate)
    )

    Ref<const ZVTaskDesign> ZvTaskDesign(const RuleContext& context) const;  // null when unknown
    int64_t ProgressAmount() const;                                          // of the first objective
    int32_t VisitNPCProgressAmount() const;
    bool IsCollectable(const RuleContext& context) const;
    // Whether the drop shows a character who belongs to the task.
    bool HasDropping(std::string_view droppingId) const;
};

struct ZVUserAchievement;

struct ZVAchievement : Record {
    FIELDS(ZVAchievement, Record,
        (Text,           achievementDesignId)
        (int64_t,        achievementProcessValue)
        (Text,           argument)
        (Date,           finishDate)
        (Date,           rewardCollectedDate)
        (ProgressStatus, achievementStatus)
        (Date,           startDate)
    )

    // In the player's table, which may be missing; null when it is not there.
    static Ref<ZVAchievement> FindByAchievementDesignId(const ZVUserAchievement* table, std::string_view id);

    Ref<const ZVAchievementDesign> AchievementDesign(const RuleContext& context) const;  // null when unknown
    // As it was when first asked for, whatever the player has become since.
    Ref<const CostRewardObject> Reward(const RuleContext& context) const;
    bool IsCollectable(const RuleContext& context) const;
    float ProgressPercentage(const RuleContext& context) const;  // 0 to 1

private:
    mutable Ref<const CostRewardObject> reward_;
};

struct ZVUserAchievement : Record {
    FIELDS(ZVUserAchievement, Record,
        (Text,                userId)
        (Dict<ZVAchievement>, achievements, Empty)  // by achievementDesignId
    )
    std::string_view ModelId() const override { return userId; }

    void AddOrUpdateAchievement(const Ref<ZVAchievement>& achievement);
};

struct ZVUserMissionStatus : Record {
    FIELDS(ZVUserMissionStatus, Record,
        (Text, missionDesignId)
        (Text, currentEventDesignId)
        (Date, missionExpiredDate)
    )
};

struct ZVUserStoryline : Record {
    FIELDS(ZVUserStoryline, Record,
        (Text,       userIdAdditionalDataType)
        (List<Text>, finishedStorylineMissionDesignIds, Empty)
    )
    std::string_view ModelId() const override { return userIdAdditionalDataType; }
};

}  // namespace game
