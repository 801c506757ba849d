// A room of a place: bought, furnished, let to tenants and sold again.
#pragma once

#include "model/interfaces.h"
#include "model/map/location.h"

namespace game {

struct BuildingDesignFactorRequirement;
struct CostRewardObject;
struct UserRank;
struct ZVBuildingDesign;
struct ZVDeletedDesignIdMappingDesign;
struct ZVDeliveryTruck;
struct ZVFinishedTenantEvent;
struct ZVFriendship;
struct ZVImprovementDesign;
struct ZVSingleUserTenant;
struct ZVTenantMissionStatus;
struct ZVUser;
struct ZVUserItem;

struct ZVDivision : IAttribute, ITenant, IDivision, Record {
    FIELDS(ZVDivision, Record,
        (Text,                        divisionId)
        (Text,                        googlePlaceId)
        (Ref<ZVAddress>,              address)
        (Text,                        mapBoxId)
        (Ref<ZVPlaceSize>,            placeSize)
        (int32_t,                     placeTotalFloorCount)
        (int32_t,                     placeDivisionPerFloor)
        (Ref<ZVPlaceSize>,            divisionSize)
        (Text,                        placeBuildingDesignId)
        (Ref<ZVLocation>,             location)
        (Text,                        placeName)
        (PlaceType,                   placeType)
        (Text,                        ownerId)
        (Text,                        ownerName)
        (bool,                        isPlaceRepresenter)
        (Text,                        buildingDesignId)
        (Date,                        abandonDate)
        (Ref<ZVRoomCard>,             roomCard)
        (Date,                        buyDate)
        (Date,                        lastCollectionDate)
        (int32_t,                     divisionSubLevel)  // 0 up to the design's maxSubLevel
        (List<ZVUserItem>,            buildingItems, Empty)
        (int32_t,                     spaceOfItemOnTheWay)
        (Text,                        tenantDesignId)  // empty: vacant
        (Text,                        friendTenantUserId)
        (Text,                        friendTenantUserName)
        (Text,                        lastTenantDesignId)  // whose gift may still wait
        (Text,                        lastFriendTenantUserId)
        (Text,                        lastFriendTenantUserName)
        (double,                      boostedModifier)  // 1: no boost
        (Date,                        tenantLeavingDate)
        (List<ZVFinishedTenantEvent>, currentTenantFinishedEvents, Empty)
        (List<Text>,                  ongoingTenantEventDesignIds, Empty)
        (List<ZVTenantMissionStatus>, tenantMissionStatuses, Empty)
        (Text,                        propertyAuctionId)  // empty: not in auction
        (Text,                        giftRewardString)
        (Date,                        propertyAuctionExpiredDate)
        (Text,                        rentalCollectFcmNotificationId)
        (List<Date>,                  autoExtendDateTime, Empty)
        (int64_t,                     likes)
        (List<Text>,                  improvementDesignIds)        // each once, in the order made
        (Dict<double>,                improvementBenefits, Empty)  // by the number of the ImprovementType
        (Dict<int32_t>,               attributes, Empty)           // see Luxury
    )

    static constexpr std::string_view SystemHoldOwnerId = "duzurover";
    static constexpr std::string_view SystemHoldOwnerName = "Zevoz Urar";

    std::string_view ModelId() const override { return divisionId; }

    // ---- Owner and tenant

    bool IsDuzurover() const { return std::string_view(ownerId) == SystemHoldOwnerId; }
    bool IsOwnedByUser(const RuleContext& context) const;
    bool IsInAuction() const { return !propertyAuctionId.empty(); }
    bool HasTenant() const { return !tenantDesignId.empty(); }
    bool CanHaveTenant(const RuleContext& context) const;
    // The friend who lives here, else the tenant design.
    const Text& RealTenantDesignId() const { return friendTenantUserId.empty() ? tenantDesignId : friendTenantUserId; }
    Ref<const ZVTenantDesign> TenantDesign(const RuleContext& context) const;
    bool HasBoost() const { return boostedModifier > 1; }
    bool HasTenantGiftReward() const { return !giftRewardString.empty(); }
    Ref<CostRewardObject> GiftReward(const RuleContext& context) const;

    // ---- What it is and what stands in it

    Ref<const ZVBuildingDesign> BuildingDesign(const RuleContext& context) const;
    std::vector<Ref<ZVUserItem>> GetDivisionInventoryItems(const RuleContext& context) const;
    std::vector<Ref<ZVDeliveryTruck>> GetDivisionDeliveryTrucks(const RuleContext& context) const;

    // Among the rooms that are loaded. The context finds rooms by their own id and by their place's.
    static std::vector<Ref<ZVDivision>> FindByUserId(const RuleContext& context, std::string_view userId);

    // ---- Where it is

    std::string ReadableAddress() const;
    std::string ShortCutAddress() const;

    // ---- Changes that follow from the server's answers; those that screens have to show raise the version

    void UpdateToSystemHold();
    void ResetDivision();
    void ResetTenant();
    void ResetTenantGift() { ChangeTenantGift({}); }
    void ChangeTenantGift(Text rewardString);
    void ChangeBuildingDesign(Text newBuildingDesignId);
    void ChangeBoostedModifier(double modifier);
    void ChangeSubLevel(int32_t newSubLevel);
    void MarkDivisionGiftAsCollected() { giftRewardString = {}; }

    // A stand-in that shows a building design on a room without a record.
    static Ref<ZVDivision> CreateDefaultInstance(const RuleContext& context, Text buildingDesignId,
                                                 Ref<ZVPlaceSize> placeSize, Ref<ZVPlaceSize> divisionSize,
                                                 Ref<ZVRoomCard> roomCard, int32_t floorCount,
                                                 int32_t divisionPerFloor);

    // Replaces or drops ids of deleted designs. True when it changed anything.
    bool TryFixDesignIssues(const RuleContext& context, const Dict<ZVDeletedDesignIdMappingDesign>& deletedDesigns,
                            const Text& defaultBuildingDesignId);

    // ---- Requirements and formulas of designs (division_requirements.cpp)

    // Whether the room, and its owner if given, meet the requirement. Throws what the parser throws.
    bool IsMeetRequirement(const RuleContext& context, std::string_view requirementString,
                           const ZVUser* owner = nullptr) const;
    bool ValidateRequirementString(const RuleContext& context, std::string_view requirementString) const;

    // The text with all that stands for a value of the room replaced by it, wherever it stands.
    std::string ReplacePredefinedSymbol(const RuleContext& context, std::string_view requirementString) const;
    // The same without statements such as "count(tag:chair)".
    std::string ReplaceBasicData(const RuleContext& context, std::string_view requirementString) const;
    std::string ReplaceBasicData(const RuleContext& context, std::string_view requirementString,
                                 const ZVBuildingDesign* buildingDesign) const;

    // The least attributes and space that the requirement names, whatever its comparisons are.
    BuildingDesignFactorRequirement BaseRequirement(const RuleContext& context,
                                                    std::string_view requirementString) const;

    // ---- Building designs and sub-levels (division_upgrades.cpp)

    // Nothing when it may; otherwise why not.
    std::optional<std::string> CanChangeToBuildingDesign(const RuleContext& context, const ZVUser& owner,
                                                         const ZVBuildingDesign& currentBuildingDesign,
                                                         const ZVBuildingDesign& targetBuildingDesign) const;
    // As many steps as the design has and the player can pay one by one. Gives the cost of those taken.
    Ref<CostRewardObject> IncreaseSubLevel(const RuleContext& context, const ZVUser& user,
                                           const ZVBuildingDesign& currentBuildingDesign, int32_t increaseCount);
    bool HasAvailableUpgrade(const RuleContext& context) const;
    // The player's other rooms that keep this one from a design of which there may be only one.
    std::vector<Ref<ZVDivision>> BuildingDesignSingletonCheck(
        const RuleContext& context, const ZVBuildingDesign& targetBuildingDesign,
        const std::vector<Ref<ZVDivision>>& allPlayerDivisions) const;

    // ---- Who wants to move in (division_applicants.cpp). The server repeats the draws from the same seed.

    using TenantDesigns = std::vector<Ref<const ZVTenantDesign>>;

    TenantDesigns GenerateNewNpcApplicants(const RuleContext& context, int32_t tenantSeed,
                                           const std::vector<Text>& inUseTenantDesignIds,
                                           const TenantDesigns& npcTenantDesigns) const;
    // Whether the tenant could have been drawn and accepts the room.
    bool VerifyNpcApplicant(const RuleContext& context, int32_t tenantSeed,
                            const std::vector<Text>& inUseTenantDesignIds, std::string_view selectedTenantDesignId,
                            const TenantDesigns& npcTenantDesigns) const;
    // Absent when no friend wants to.
    Text GenerateNewFriendTenantUserId(int32_t tenantSeed, const std::vector<Ref<ZVFriendship>>& friendships,
                                       const std::vector<Text>& inUseTenantDesignIds) const;
    // The tenant that the friend would be; null when there is none.
    Ref<const ZVTenantDesign> GenerateNewFriendApplicants(const RuleContext& context, int32_t tenantSeed,
                                                          const std::vector<Text>& inUseTenantDesignIds,
                                                          const ZVUser& friendUser,
                                                          const TenantDesigns& friendTenantDesigns) const;
    bool VerifyFriendApplicant(const RuleContext& context, int32_t tenantSeed, const ZVUser& friendUser,
                               const std::vector<Text>& inUseTenantDesignIds, std::string_view selectedTenantDesignId,
                               const TenantDesigns& friendTenantDesigns) const;

    // ---- Money and happiness (division_rent.cpp)

    // Counts the neighbours that boost the rent. True when the boost changed.
    bool BoostUpdate(const RuleContext& context, const std::vector<Ref<ZVDivision>>& allPlayerDivisions);
    int32_t HappinessToReduceIfFired(const RuleContext& context) const;
    int32_t HappinessToGiveIfFinished(const RuleContext& context) const;
    int64_t PriceForUser(const RuleContext& context, int64_t& locationDistanceDuty, int64_t& stampDutyForUser) const;
    bool IsRentalReachMaximum(const RuleContext& context) const;
    int64_t DivisionScore(const RuleContext& context) const;
    Ref<CostRewardObject> DivisionScoreCostRewardObject(const RuleContext& context) const;
    Ref<CostRewardObject> DivisionScoreCostRewardObjectForDesign(const RuleContext& context,
                                                                 const ZVBuildingDesign& design) const;

    // ---- Tenant events (division_events.cpp)

    // Absent when the list of finished events is.
    List<Text> CurrentTenantFinishedEventDesignIds() const;
    std::vector<std::string> FinishedTenantEventLogs(const RuleContext& context) const;
    bool HasTenantEvents(const RuleContext& context) const;
    // Whether another event may still happen to the tenant here. Without a design, that of the tenant.
    bool CanGenerateEvent(const RuleContext& context, const ZVSingleUserTenant& singleUserTenant,
                          Ref<const ZVTenantDesign> tenantDesign = nullptr) const;

    // ---- Space, attributes and improvements (division_attributes.cpp)

    double Area() const;  // square metres
    int32_t TotalSpace(const RuleContext& context) const;
    int32_t UsedSpace(const RuleContext& context) const;
    // Negative when the room is over-full.
    int32_t AvailableSpace(const RuleContext& context) const;

    // What the items give. Once read, a value stays the same until CalculateAttributes, whatever happens to the items:
    // the server keeps it likewise.
    int32_t Luxury(const RuleContext& context) const override;
    int32_t Comfort(const RuleContext& context) const override;
    int32_t Technology(const RuleContext& context) const override;
    int32_t Food(const RuleContext& context) const override;
    int32_t Industry(const RuleContext& context) const override;
    int32_t Entertainment(const RuleContext& context) const override;
    int32_t Commerce(const RuleContext& context) const override;
    void CalculateAttributes(const RuleContext& context);
    int32_t GetAttribute(const RuleContext& context, size_t index) const;

    bool IsHavingImprovementDesign(std::string_view improvementDesignId) const;
    void AddImprovementDesign(Text improvementDesignId);
    // Also calculates the attributes.
    void CalculateImprovementBenefit(const RuleContext& context);
    double GetImprovementBenefit(ImprovementType improvementType) const;
    double GetImprovementBenefitModifier(ImprovementType improvementType) const {
        return 1 + GetImprovementBenefit(improvementType);
    }
    double GetTotalImprovementBenefit() const;
    Ref<CostRewardObject> CostOfImprovementDesign(const RuleContext& context,
                                                  const ZVImprovementDesign& improvementDesign) const;

    // ---- As a tenant and as a room among others

    Ref<const ZVTenantDesign> ZvTenantDesign(const RuleContext& context) const override {
        return TenantDesign(context);
    }
    const ZVDivision* ZvDivision() const override { return this; }
    std::string_view DivisionBuildingDesignId() const override { return buildingDesignId; }
    double DivisionArea(const RuleContext&) const override { return Area(); }
    std::string_view DivisionId() const override { return divisionId; }
    Ref<ZVRoomCard> DivisionRoomCard() const override { return roomCard; }
    std::string DivisionReadableAddress(const RuleContext&) const override { return ReadableAddress(); }
    Ref<ZVAddress> DivisionPlaceAddress() const override { return address; }
    std::string_view DivisionPlaceName() const override { return placeName; }
    int32_t DivisionSubLevel() const override { return divisionSubLevel; }
};

// What many rooms bring together.
namespace ZVDivisionExtensions {

// Of a day, let or not.
Ref<CostRewardObject> TotalDailyRent(const RuleContext& context, const std::vector<Ref<ZVDivision>>& divisions);
// Collectable now.
Ref<CostRewardObject> TotalRent(const RuleContext& context, const std::vector<Ref<ZVDivision>>& divisions);
int32_t BusinessTypeCount(const RuleContext& context, const std::vector<Ref<ZVDivision>>& divisions,
                          std::string_view tag);
inline bool HasBusinessType(const RuleContext& context, const std::vector<Ref<ZVDivision>>& divisions,
                            std::string_view tag) {
    return BusinessTypeCount(context, divisions, tag) > 0;
}

}  // namespace ZVDivisionExtensions

// What a rent collection brought from one room.
struct DivisionRentalDetail : Record {
    FIELDS(DivisionRentalDetail, Record,
        (Text,                    divisionId)
        (Date,                    collectedDateString)
        (bool,                    isCollected)
        (Ref<ZVSingleUserTenant>, singleUserTenant)
        (Ref<CostRewardObject>,   rewardObject)
        (Text,                    giftRewardString)
        (int64_t,                 tax)
        (bool,                    isTenantGiveAdditionalReward)
    )

    DivisionRentalDetail() = default;
    explicit DivisionRentalDetail(Text divisionId);

    Ref<CostRewardObject> TenantGiftRewardObject(const RuleContext& context) const;
    // Reported as an error when there is a tenant already.
    void AddSingleUserTenantInfo(const RuleContext& context, Ref<ZVSingleUserTenant> updatedSingleUserTenant);
};

// A day in the history of a player's wealth.
struct DailyReport : Record {
    FIELDS(DailyReport, Record,
        (int64_t,       cash)
        (int64_t,       divisionValue)
        (int64_t,       savings)
        (int64_t,       wealth)
        (Ref<UserRank>, userRank)
        (Date,          recordDate)
    )
};

}  // namespace game
