// What happened to a player, and what starts anew each day.
#pragma once

#include "base/json.h"
#include "model/enums.h"

namespace game {

class RuleContext;
struct CostRewardObject;
struct ZVChatReport;

struct ZVUserAudit : Record {
    FIELDS(ZVUserAudit, Record,
        (Text,      auditId)
        (Text,      userId)
        (AuditType, auditType)
        (Text,      userIdAuditType)
        (Text,      objectId)
        (Text,      objectJson)     // a record whose type hangs on auditType
        (bool,      isIapFinished)
        (Date,      recordDate)
    )
    std::string_view ModelId() const override { return auditId; }

    // Null when the text holds no such record.
    template <class T> Ref<T> GetObject() const {
        try {
            return FromJson<T>(objectJson);
        } catch (const JsonError&) {
            return nullptr;
        }
    }

    // Whether the player's journal has a line for it.
    bool ShouldShow() const;
    // That line; empty for all others.
    std::string ToString(const RuleContext& context) const;

    // Those for the journal, newest first.
    static std::vector<Ref<ZVUserAudit>> GetShowableAudits(const List<ZVUserAudit>& audits);
};

struct ZVUseItemEvent : Record {
    FIELDS(ZVUseItemEvent, Record,
        (Text,             eventId)
        (Text,             fromUserId)
        (Text,             targetId)       // a player, division or place, by evenType
        (Text,             itemDesignId)
        (UseItemEventType, evenType)
        (Date,             startTime)
        (Date,             triggeredTime)
    )
};

struct ZVAdsRewardAudit : Record {
    FIELDS(ZVAdsRewardAudit, Record,
        (Text,    userId)
        (Text,    adsPurpose)
        (int32_t, rewardValue)
        (Date,    rewardDate)
        (Text,    rewardHash)
        (Text,    rewardType)
    )
};

struct ZVDailyResetData : Record {
    FIELDS(ZVDailyResetData, Record,
        (Date,       lastResetDate)
        (int64_t,    dailyInCome)
        (int32_t,    chargeDroneAdsRewardCount)
        (int32_t,    increaseRentalAdsRewardCount)
        (List<Text>, finishedDailyMissionDesignIds, Empty)  // tried today; cannot start again
        (int32_t,    tenantSeed)                            // draws today's applicants
        (int32_t,    tapTreeRewardCount)
        (int32_t,    playedPvpGameCount)
    )
};

struct ZVDailyReward : Record {
    FIELDS(ZVDailyReward, Record,
        (Text, rewardString)
        (Date, rewardDate)
    )
    Ref<game::CostRewardObject> CostRewardObject(const RuleContext& context) const;
};

struct ZVUserCollectedDailyReward : Record {
    FIELDS(ZVUserCollectedDailyReward, Record,
        (int32_t,       year)
        (int32_t,       month)                 // 1 to 12
        (List<int32_t>, collectedDays, Empty)  // of the month
    )
};

struct ZVUserChatReport : Record {
    FIELDS(ZVUserChatReport, Record,
        (Text,               userIdAdditionalDataType)
        (List<ZVChatReport>, recentReports, Empty)
    )
    std::string_view ModelId() const override { return userIdAdditionalDataType; }
};

}  // namespace game
