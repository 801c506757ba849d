// The player.
#pragma once

#include "base/numbers.h"
#include "model/interfaces.h"
#include "model/user/reservations.h"
#include "model/user/user_ability.h"

namespace game {

class ImpactReceiver;
struct AddressData;
struct CostRewardItem;
struct CostRewardObject;
struct DesignRow;
struct ImpactedUserData;
struct MovingItemWithCount;
struct ZVBuildingDesign;
struct ZVConglomerate;
struct ZVConglomerateItem;
struct ZVDailyResetData;
struct ZVDeletedDesignIdMappingDesign;
struct ZVDeliveryTruck;
struct ZVDropping;
struct ZVLocation;
struct ZVPlatformUserInfo;
struct ZVPropertyAuction;
struct ZVResearchDesign;
struct ZVSpiritOnUser;
struct ZVTaskDesign;
struct ZVUserCollectedDailyReward;
struct ZVUserDefault;
struct ZVUserDrone;
struct ZVUserItem;
struct ZVUserTask;

struct ZVUser : IUser, Record {
    FIELDS(ZVUser, Record,
        (Dict<ZVUserItem>,                userItems, JsonOnly)   // by userItemId; kept when newer player data is copied in
        (Text,                            userId)
        (Text,                            userName)              // empty until chosen
        (Text,                            quorId)
        (Text,                            nameSearchPrimaryKey, NotInJson)
        (Text,                            nameSearchSortKey,    NotInJson)
        (Text,                            suburb)
        (Text,                            postCode)
        (Text,                            city)
        (Text,                            country)
        (Ref<AddressData>,                leaderBoardRegion)
        (RaceType,                        raceType)
        (TutorialPhase,                   tutorialPhase)
        (GenderType,                      genderType)
        (Text,                            userLookString)        // a UserLookConfig as JSON
        (UserType,                        userType)
        (int32_t,                         trophy)
        (Text,                            email)
        (Text,                            influenceCode)
        (bool,                            isEmailVerified)
        (Text,                            phone)
        (LocationSharingType,             locationSharingType)
        (MessagePrivacyType,              messagePrivacyType)
        (Ref<ZVDailyResetData>,           dailyResetData)
        (List<ZVUserTask>,                userTasks, Empty)
        (Text,                            ongoingUberJobDesignId)
        (Dict<ZVUserItem>,                specialItems, Empty)   // the server's own; see userItems for currencies
        (List<ZVConglomerateItem>,        itemsInConglomerate, Empty)
        (int64_t,                         followingCount)
        (int64_t,                         followerCount)
        (int32_t,                         spaceOfItemOnTheWay)
        (Date,                            lastInterestCollectDate)
        (int32_t,                         ownedDivisionCount)
        (List<ZVReservedResource>,        reservedResources, Empty)
        (Ref<ZVUserDrone>,                userDrone)
        (Text,                            vehicleItemDesignId)
        (Ref<ZVUserAbility>,              userAbility)
        (List<ZVSpiritOnUser>,            spirits, Empty)
        (Ref<ZVUserCollectedDailyReward>, collectedDailyReward)
        (int64_t,                         userSelfScore)
        (int64_t,                         userDivisionScore)
        (Text,                            conglomerateDivisionId)
        (int32_t,                         conglomerateDivisionLevel)
        (Text,                            conglomerateId)        // absent: in none
        (Text,                            conglomerateCountry)
        (Text,                            conglomerateName)
        (Text,                            appliedConglomerateId)
        (LanguageType,                    languageType)
        (Date,                            lastLoginDate)
        (bool,                            isEulaApproved)
        (int64_t,                         hintFlag)              // UserHintType bits
        (Text,                            firebaseToken)
        (Text,                            deviceKey)
        (DeviceType,                      deviceType)
        (Date,                            vipExpiredDate)        // empty or past: no VIP
        (int64_t,                         getOnTaxiEpoch)
        (int64_t,                         lastOnTaxiEpoch)
        (int64_t,                         chatBanUntilEpoch)
        (int64_t,                         totalGotInfluence)
        (int64_t,                         totalGemsPurchased)
        (int64_t,                         totalGemsSpent)
        (int64_t,                         dailyBasicRental)
        (Dict<ZVPlatformUserInfo>,        platformUserInfo, Empty)  // by sign-in provider
        (Text,                            devicePassword)
        (bool,                            isAcceptMarketingEmail)
    )

    std::string_view ModelId() const override { return userId; }
    std::string_view UserName(const RuleContext&) const override { return userName; }
    std::string_view UserId(const RuleContext&) const override { return userId; }
    GenderType GetGenderType() const override { return genderType; }

    // The default look when there is none yet. Newer player data do not change a look that was asked for before.
    Ref<const UserLookConfig> GetUserLookConfig() const override;
    void SetUserLookConfig(Ref<const UserLookConfig> look);

    // Name or gender still missing.
    bool IsNewUser() const { return userName.empty() || genderType == GenderType::Unknown; }
    bool IsAllowAdminPageLogin() const;
    int64_t TotalScore() const { return WrapAdd(userSelfScore, userDivisionScore); }

    void RegisterQuorID(Text newQuorId);
    void NewVIPExpiredDateReceive(UtcTime date);
    void UpdatePlayedPvpGameCount(int32_t count);
    void MarkHintAsFinished(UserHintType hint) { hintFlag |= int64_t(hint); }
    bool IsHintFinished(UserHintType hint) const { return (hintFlag & int64_t(hint)) > 0; }
    void CleanupConglomerateInfo();
    void RecordConglomerateInfo(const ZVConglomerate& conglomerate);

    // ---- Money, items and space (user_holdings.cpp). Amounts are what the player can still spend.

    int64_t Cash() const { return CountOf("cash"); }
    int64_t Gem() const { return CountOf("gem"); }
    int64_t Influence() const { return CountOf("influence"); }
    int64_t Savings() const { return CountOf("savings"); }
    int64_t ResearchPoint() const { return CountOf("researchpoint"); }
    int64_t TradingPoint() const { return CountOf("tradingpoint"); }
    game::UserXpObject UserXpObject() const;
    int32_t Level() const { return UserXpObject().currentLevel; }

    // The first stack of the design; null when there is none.
    Ref<ZVUserItem> GetUserItemByItemDesignId(std::string_view itemDesignId) const;
    Ref<ZVUserItem> GetUserItemByIUserItemId(std::string_view userItemId) const;
    Ref<const ZVItemDesign> GetCurrentVehicle(const RuleContext& context) const;

    // What the inventory shows, rarest first.
    std::vector<Ref<ZVUserItem>> GetUserInventoryItems(const RuleContext& context) const;
    std::vector<Ref<ZVUserItem>> GetUserDivisionItems(const RuleContext& context) const;
    std::vector<Ref<ZVUserTask>> GetUserDailyTasks() const;
    std::vector<Ref<ZVDeliveryTruck>> GetUserInventoryDeliveryTrucks(const RuleContext& context) const;
    std::vector<Ref<ZVDeliveryTruck>> GetUserDeliveryTrucks(const RuleContext& context) const;
    // The boost that adverts give; null when it is not running.
    Ref<ZVSpiritOnUser> GetAdBoostSpirit(const RuleContext& context) const;

    bool HasUnlockedResearch(const RuleContext& context, std::string_view researchDesignId) const;
    // Whether any vehicle of the type is unlocked. Never for trucks.
    bool hasUnlocked(const RuleContext& context, UberJobType type) const;

    int32_t UsedInventorySpace(const RuleContext& context) const;
    bool EnoughInventorySpaceFor(const RuleContext& context, const ZVItemDesign& itemDesign, int32_t count) const;
    bool EnoughInventorySpaceFor(const RuleContext& context, const Ref<const CostRewardObject>& reward) const;
    // A box makes room for its content.
    bool EnoughInventorySpaceToOpen(const RuleContext& context, const ZVItemDesign& box,
                                    const Ref<const CostRewardObject>& content) const;
    // A spirit that is there already needs none: it stays longer.
    bool HasPlaceForSpirit(const RuleContext& context, std::string_view spiritDesignId) const;

    struct SpacePrediction {
        bool fits = false;
        int32_t inventorySpace = 0;
        int32_t divisionUsedSpace = 0;
        int32_t itemSpaceOfToInventoryList = 0;
        int32_t itemSpaceOfToDivisionList = 0;
    };
    SpacePrediction TransferUserItemSpacePredict(const RuleContext& context, const ZVDivision& division,
                                                 const List<MovingItemWithCount>& toInventoryItems,
                                                 const List<MovingItemWithCount>& toDivisionItems) const;

    // What the server holds back for bids.
    int64_t ReservedCash() const { return ReservedAmount(CurrencyType::Cash); }
    int64_t ReservedGem() const { return ReservedAmount(CurrencyType::Gem); }
    Ref<ZVReservedResource> ReservedResourcesFor(const ZVPropertyAuction& auction) const;
    void UpdateReservedResources(const List<ZVReservedResource>& newReservedResources);

    // Replaces or drops stacks of deleted designs. True when it changed anything.
    bool TryFixDesignIssues(const RuleContext& context, const Dict<ZVDeletedDesignIdMappingDesign>& deletedDesigns);

    // ---- What requests under way are about to spend (user_reservations.cpp). Null when the player has no such stack;
    //      what a cost reserved before it came to that stack stays reserved until the key is released.

    using Reservation = Ref<const ClientReservedResources>;
    Reservation ReserveClientResource(const Ref<ZVUserItem>& item, std::string_view key, int64_t value,
                                      ReleaseMode releaseMode, bool replaceIfExists);
    Reservation ReserveClientResource(const CostRewardObject& cost, std::string_view key, ReleaseMode releaseMode,
                                      bool replaceIfExists);
    // Cash and gems only.
    Reservation ReserveClientResource(CurrencyType type, std::string_view key, int64_t value, ReleaseMode releaseMode,
                                      bool replaceIfExists);
    void ReleaseReservedClientResource(std::string_view key);
    int64_t ClientReservedResourceCount(const ZVUserItem& item) const;

    // ---- What the server changed (user_changes.cpp). New records are taken over, not copied.

    void UserImpactComesIn(const RuleContext& context, ImpactReceiver& receiver, const ImpactedUserData* newData);
    void NewUserItemDataReceieve(const List<ZVUserItem>& newUserItems);
    void NewUserTaskDataReceive(ImpactReceiver& receiver, const List<ZVUserTask>& newUserTasks);
    void NewUserSpiritDataReceive(const List<ZVSpiritOnUser>& newUserSpirits);
    void NewUserResearchDataReceive(const RuleContext& context, const ZVResearchDesign& researchDesign);

    // ---- Requirements and costs (user_requirements.cpp). An empty one is met. They throw what the parser throws.

    bool IsMeetRequirement(const RuleContext& context, std::string_view requirementString,
                           const ZVDivision* division = nullptr) const;
    bool HasEnoughResourceToUpgrade(const RuleContext& context, const ZVDivision& division,
                                    const ZVBuildingDesign& buildingDesign) const;
    bool HasEnoughResources(const RuleContext& context, std::string_view costString) const;
    bool HasEnoughResources(const RuleContext& context, const Ref<const CostRewardObject>& cost) const;
    bool HasEnoughResources(const RuleContext& context, const CostRewardItem& cost) const;
    // Whether the string can be evaluated at all.
    bool ValidateRequirementString(const RuleContext& context, std::string_view requirementString) const;

    // The text with all that stands for a value of the player replaced by it, wherever it stands.
    std::string ReplacePredefinedSymbol(const RuleContext& context, std::string_view requirementString) const;
    // Only level, free space, rent, tax rate and gender. Cost strings need these alone.
    std::string ReplaceUserAttributes(const RuleContext& context, std::string_view requirementString) const;

    // ---- Drone, shops, items to use, missions, account (user_rules.cpp)

    // Charges now. `actualChargedTime` is the moment up to which they count.
    int32_t RemainingDroneBattery(const RuleContext& context, UtcTime* actualChargedTime = nullptr) const;

    struct DroneUse {
        bool accepted = false;
        Ref<ZVUserDrone> droneAfter;
        std::string info;  // what speaks against the client
    };
    // The server's judgement of a pick-up.
    DroneUse TryUseDrone(const RuleContext& context, const ZVLocation* playerLocation,
                         const ZVLocation* droppingLocation, bool isClientUsingDrone) const;

    // Nothing when it may be; otherwise why not.
    bool IsMember(const RuleContext& context) const;
    std::optional<std::string> VipBuyableCheck(const RuleContext& context, const DesignRow& design) const;
    std::optional<std::string> CanUseItemOnDivision(const RuleContext& context, const ZVItemDesign& itemDesign,
                                                    const ZVDivision& target) const;
    bool CanUseItemOnPlayer(const RuleContext& context, const ZVItemDesign& itemDesign) const;
    // Whether it is a blueprint that would teach nothing new.
    bool KnowsBlueprint(const RuleContext& context, const ZVItemDesign& itemDesign) const;
    bool MayBidFor(const RuleContext& context, const ZVPropertyAuction& auction) const;

    // The open task that a mission's drop belongs to; null when there is none.
    Ref<ZVUserTask> AssociateTask(const ZVDropping& drop) const;
    bool ShouldShowWithTaskExamine(const RuleContext& context, const ZVDropping& drop) const;
    bool CanMissionBeStart(std::string_view missionDesignId) const;

    // One of the two.
    struct ActionableTask {
        Ref<const ZVTaskDesign> design;
        Ref<ZVUserTask> task;
    };
    std::vector<ActionableTask> GetAllActionableTasks(const RuleContext& context) const;

    // Fills the look's empty parts. True when there were any.
    bool GiveDefaultForMissiongParts(const ZVUserDefault& userDefault);

    // "google, facebook"
    std::string GetAuthPlatformString() const;
    std::vector<Text> SignInProviders() const;
    // "a******z@example.com"
    std::string HashedEmail() const;

private:
    int32_t InventoryCapacity() const { return userAbility ? userAbility->inventoryCapacity : 0; }
    int64_t CountOf(std::string_view itemDesignId) const;
    int64_t ReservedAmount(CurrencyType type) const;
    void NewUserItemDataReceieve(const Ref<ZVUserItem>& stack);
    void ShowReservations(ZVUserItem& stack) const;
    void BringBackWithheld(const Text& userItemId);

    mutable Ref<const UserLookConfig> look_;      // userLookString as read
    Dict<ClientReservedResources> reservations_;  // by key
    Dict<ZVUserItem> withheld_;  // not empty, but all promised to requests: they come back if those fail
};

}  // namespace game
