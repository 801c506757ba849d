// What a player has besides the own record: tenants, ride jobs, unlocked designs, research, drone, boosts, purchases.
#pragma once

#include "base/record.h"
#include "model/enums.h"

namespace game {

class RuleContext;
struct ZVLocation;
struct ZVResearchDesign;
struct ZVSingleUserTenant;
struct ZVSpiritDesign;
struct ZVUberJobDesign;

struct ZVUserTenant : Record {
    FIELDS(ZVUserTenant, Record,
        (Text,                     userIdAdditionalDataType)
        (Dict<ZVSingleUserTenant>, tenants, Empty)  // by tenantDesignId
    )
    std::string_view ModelId() const override { return userIdAdditionalDataType; }

    std::vector<Text> InUseTenantDesignIds(const RuleContext& context) const;
    // Adds a new one when there is none.
    Ref<ZVSingleUserTenant> FindByTenantDesignId(const Text& tenantDesignId);
    // Copies the values into the table's own record, which it returns.
    Ref<ZVSingleUserTenant> CreateOrUpdate(const ZVSingleUserTenant& tenant);
    void CreateOrUpdate(const List<ZVSingleUserTenant>& newTenants);
};

struct ZVUserUberJob : Record {
    FIELDS(ZVUserUberJob, Record,
        (UberJobType, uberJobType)
        (Date,        expiredDate)
        (UberJobType, createdByVehicleType)
        (Text,        uberJobDesignId)
        (bool,        isFinished)
    )
    Ref<const ZVUberJobDesign> UberJobDesign(const RuleContext& context) const;  // null when unknown
};

struct ZVUserUberJobPool : Record {
    FIELDS(ZVUserUberJobPool, Record,
        (Text,                userIdAdditionalDataType)
        (List<ZVUserUberJob>, uberJobs, Empty)
    )
    std::string_view ModelId() const override { return userIdAdditionalDataType; }

    // Still on offer for the vehicle, finished ones too; without a vehicle those for walkers.
    std::vector<Ref<ZVUserUberJob>> UserUberJobsCreatedByType(const RuleContext& context,
                                                              std::string_view vehicleDesignId) const;
    std::vector<Ref<ZVUserUberJob>> GetValidJobs(const RuleContext& context) const;
    std::vector<Ref<ZVUserUberJob>> GetActiveJobs(const RuleContext& context) const;
};

// Unlocked designs of one kind: items, buildings or cosmetics.
struct ZVUserUnlock : Record {
    FIELDS(ZVUserUnlock, Record,
        (Text,       userIdAdditionalDataType)
        (List<Text>, unlockDesignIds,  Empty)
        (List<Text>, checkedDesignIds, Empty)  // looked at by the player; the others show as new
    )
    std::string_view ModelId() const override { return userIdAdditionalDataType; }

    // With the check, a design unlocked before is an error.
    bool TryAdd(const RuleContext& context, const Text& newDesignId, bool existingCheck);
    // With the check, the first design unlocked before ends it.
    void TryAddRange(const RuleContext& context, const List<Text>& newDesignIds, bool existingCheck);
    void UpdateUnlocks(const RuleContext& context, const List<Text>& newDesignIds);
};

struct ZVUnderResearch : Record {
    FIELDS(ZVUnderResearch, Record,
        (Text, researchDesignId)
        (Date, startDate)
        (Date, finishDate)
    )
    Ref<const ZVResearchDesign> ResearchDesign(const RuleContext& context) const;  // null when unknown
};

struct ZVUserResearch : Record {
    FIELDS(ZVUserResearch, Record,
        (Text,                  userIdAdditionalDataType)
        (List<Text>,            unlockDesignIds, Empty)
        (List<ZVUnderResearch>, underResearches, Empty)
    )
    std::string_view ModelId() const override { return userIdAdditionalDataType; }
};

struct ZVUserDrone : Record {
    FIELDS(ZVUserDrone, Record,
        (Text,    droneDesignId)
        (int32_t, lastUsageRemainingBattery)  // charges
        (Date,    lastUsageDate)
    )
    int32_t batteryUsedInCurrentFlight = 0;
};

// A timed boost.
struct ZVSpiritOnUser : Record {
    FIELDS(ZVSpiritOnUser, Record,
        (Text, spiritId)
        (Text, spiritDesignId)
        (Date, expiredDate)
    )
    Ref<const ZVSpiritDesign> SpiritDesign(const RuleContext& context) const;  // null when unknown
};

struct ZVUserPositionHistory : Record {
    FIELDS(ZVUserPositionHistory, Record,
        (Text,            userPositionHistoryId)
        (Text,            userId)
        (Ref<ZVLocation>, location)
        (Date,            recordTime)
    )
    std::string_view ModelId() const override { return userPositionHistoryId; }
};

struct ZVUserFcmNotification : Record {
    FIELDS(ZVUserFcmNotification, Record,
        (Text,                userIdAdditionalDataType)
        (Date,                lastLoginDate)
        (int64_t,             nextNotificationTimeSlot)
        (Text,                notificationTitle)
        (Text,                notificationContent)
        (Text,                firebaseToken)
        (FcmNotificationType, fcmNotificationType)
    )
    std::string_view ModelId() const override { return userIdAdditionalDataType; }
};

struct ZVAccount : Record {
    FIELDS(ZVAccount, Record,
        (Text,       userId)
        (Text,       lastDeviceKey)
        (DeviceType, lastDeviceType)
        (Text,       password)
        (Text,       email)
        (Text,       phone)
        (Text,       md5AccessToken)
        (bool,       isVerified)
        (Date,       createDate)
    )
    std::string_view ModelId() const override { return userId; }
};

struct ZVUserIapInfo : Record {
    FIELDS(ZVUserIapInfo, Record,
        (Text,       userIdAdditionalDataType)
        (List<Text>, purchasedOnceOnlyIaps)  // each id once
        (List<Text>, purchasedBundleIds)     // each id once
    )
    std::string_view ModelId() const override { return userIdAdditionalDataType; }
};

}  // namespace game
