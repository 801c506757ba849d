// The enumerations of records and designs, in alphabetical order. They travel as their numbers.
#pragma once

#include <cstdint>

namespace game {

enum class AssetType : int32_t { Material = 1, Model = 2, Sprite = 3, Sounds = 4, Texture = 5 };
enum class AttributeType : int32_t {
    None = 0, Comfort = 1, Commerce = 2, Entertain = 3, Food = 4, Industry = 5, Luxury = 6, Technology = 7,
};
enum class BoostByType : int32_t { None = 0, ByTag = 1, ByBuildingDesignId = 3 };
enum class BoostRangeType : int32_t { Distance = 1, StreetName = 2 };
enum class ConglomerateMemberRole : int32_t {
    PendingApproval = 1, Member = 2, Manager = 3, VicePresident = 4, President = 5,
};
enum class CosmeticType : int32_t { HairStyle = 1, Shirt = 2, Pant = 3, Shoes = 4, Makeup = 5 };
enum class CurrencyType : int32_t { Unknown = 0, Cash = 1, Gem = 2, TradingPoint = 3, InfluencePoint = 4 };
enum class DeletedDesignType : int32_t { ItemDesign = 1, BuildingDesign = 2, TenantDesign = 3 };
enum class DeliveryCollectStatus : int32_t { Pending = 0, Collected = 1 };
enum class DeliveryTargetType : int32_t { Division = 1, Inventory = 2, OtherUser = 3 };
enum class DeviceType : int32_t { Unknown = 0, Android = 10, iOS = 20 };
enum class DroppingScopeType : int32_t { ToGlobal = 0, ToIndividual = 1 };
enum class DroppingType : int32_t { Item = 1, Event = 3, Spirit = 4, MissionRelated = 50 };
enum class EventRandomType : int32_t {
    NoRandom = 0, TotalRandom = 1, WeightedRandom = 2, PseudoByDroppingId = 3, PseudoByDateTime = 4,
};
enum class FileType : int32_t { Unknown = 1, AssetBundle = 2, Image = 20, NewsImage = 30 };
enum class GenderType : int32_t { Unknown = 0, Male = 1, Female = 2 };
enum class GetItemEffectType : int32_t { WhiteShining = 0, DimShining = 1 };
enum class ImprovementType : int32_t {
    RentalIncrease = 1, RentalDurationExtend = 2, RentalProtection = 3, ImproveTenantHappiness = 4,
    ImproveDivisionLuxury = 5, ImproveDivisionComfort = 6, ImproveDivisionTechnology = 7, ImproveDivisionFood = 8,
    ImproveDivisionIndustry = 9, ImproveDivisionEntertainment = 10, ImproveDivisionCommerce = 11,
};
enum class InBoxMessageType : int32_t {
    Unknown = 0, Mail = 1, LevelUp = 2, DailyReport = 3, TenantLeft = 4, TenantEventComplete = 5,
    MarketPlaceItemSold = 6, MarketPlaceItemExpired = 7, MarketPlaceItemCancelled = 8, Notification = 9,
    CollectInterest = 10, ResearchDesignFinished = 11,
};
enum class LanguageType : int32_t {
    en = 0, af = 1, ar = 2, zhCN = 3, zhTW = 4, cs = 5, nl = 6, fr = 7, de = 8, id = 9, it = 10, ja = 11, ko = 12,
    pl = 13, pt = 14, ru = 15, esES = 16, ss = 17, th = 18, tr = 19, vi = 20, hi = 21,
};
enum class LocationSharingType : int32_t { NoSharing = 0, SharedWithFriends = 1, SharedWithWorld = 2 };
enum class MessagePrivacyType : int32_t { AllowAll = 0, OnlyPlayerFollowings = 1 };
enum class MissionEventType : int32_t {
    Choice = 2, Introduction = 3, Task = 4, TaskFinish = 5, RandomChoice = 7, ConditionalSwitch = 8, Ending = 10,
};
enum class NewsType : int32_t { Daily = 1, Scheduled = 2 };
enum class NpcEmotionType : int32_t { None = 0, Happy = 1, Sad = 2, Angry = 3, Explaining = 4 };
enum class ObjectiveFlag : int64_t {
    SpendMoney = 1, EarnMoney = 2, LoseMoney = 4, VisitPlayableLocation = 8, CollectRental = 16,
    UseItemOnPlayer = 32, UseItem = 1024, TransferUserItem = 2048, PickupItem = 4096, BuyItem = 8192,
    HaveItem = 32768, PickupSpirit = 65536, BuyProperty = 1048576, SellProperty = 2097152, DoResearch = 4194304,
    UnlockBuildingDesign = 8388608, UnlockCosmeticDesign = 16777216, GlobalLeaderBoard = 268435456,
    CountryLeaderBoard = 536870912, SuburbLeaderBoard = 1073741824,
    FollowerCount = -2147483648LL,  // bit 31, widened with its sign
};
enum class PlaceUpdateType : int32_t { Other = 0, DivisionSold = 1 };
enum class PlaceUsageType : int32_t {
    Unspecified = 0, Bar = 1, Bank = 2, Lodging = 3, Cafe = 4, Restaurant = 5, EventVenue = 6,
    TouristDestination = 7, Shopping = 8, School = 9,
};
enum class PlayableType : int32_t {
    NOT_INCLUDED_IN_DOC = 0, AIRPORT = 1, AMUSEMENT_PARK = 2, ARTS = 3, ATM = 4, BANK = 5, NAME = 6, BEACH = 7,
    BOATING = 8, BRIDGE = 9, CAFE = 10, CAMPGROUND = 11, CAR_RENTAL = 12, CASINO = 13, EMBASSY = 14,
    EVENT_SPACE = 15, FARM = 16, FIRE_STATION = 17, FISHING = 18, GARDEN = 19, GAS_STATION = 20, GOLF_COURSE = 21,
    GOVERNMENT = 22, GROCERY_STORE = 23, HISTORIC = 24, HOSPITAL = 25, HOT_SPRING = 26, INDOOR = 27,
    INDUSTRIAL = 28, LIBRARY = 29, LIGHTHOUSE = 30, LODGING = 31, MILITARY = 32, MOVIE = 33, MUSEUM = 34, PARK = 35,
    PARKING_LOT = 36, PHARMACY = 37, PLACE_OF_WORSHIP = 38, BUDDHIST_TEMPLE = 39, CHURCH = 40, GURDWARA = 41,
    HINDU_TEMPLE = 42, JAIN_TEMPLE = 43, MORMON_TEMPLE = 44, MOSQUE = 45, SHINTO_SHRINE = 46, SYNAGOGUE = 47,
    POLICE_STATION = 48, POST_OFFICE = 49, RESTAURANT = 50, RESTROOM = 51, REST_STOP = 52, ROAD = 53, SCHOOL = 54,
    SHOPPING = 55, SPORTS = 56, STADIUM = 57, TOURIST_ATTRACTION = 58, TOWN_SQUARE = 59, TRAILHEAD = 60,
    TRANSIT = 61, UNIVERSITY = 62, WINERY = 63, ZOO = 64, AROUND_PLAYER = 99999, AROUND_ANY_BUILDING = 100000,
};
enum class ProgressStatus : int32_t { Processing = 1, Finished = 2, RewardCollected = 3 };
enum class PurchaseState : int32_t {
    None = 0, PurchaseProcessing = 1, Sold = 2, RemovalProcessing = 3, RemovedFromSale = 4,
};
enum class RaceType : int32_t { Unknown = 0, Asian = 1 };
enum class RarityType : int32_t {
    None = 0, Common = 1, Elite = 2, Unique = 3, Epic = 4, Hero = 5, Special = 6, Legendary = 7,
};
enum class ReleaseMode : int32_t { None = 0, OnAPIRequest = 1, OnAPISuccess = 2, OnAnyAPIState = 3 };
enum class RepeatableType : int32_t { Repeatable = 1, DailyOnce = 2, AccountOnce = 3 };
enum class ResearchType : int32_t {
    InventoryCapacity = 1, PropertyCapacity = 2, DroneBatteryCapacity = 3, BuildingDesignUnlock = 4,
    CosmeticDesignUnlock = 5, BankInterestRateIncrease = 6, UiControl = 7,
};
enum class SaleBundleType : int32_t { Promotion = 1, Normal = 2, Subscription = 3 };
enum class SpiritType : int32_t { RentalModifier = 1, PurchaseCostModifier = 2, InfinityBattery = 3 };
enum class SubCosmeticType : int32_t {
    Eyeshadow = 1, Blush = 2, Lipstick = 3, HairColor = 4, EyeColor = 5, BeardStyle = 6, BeardColor = 7,
};
enum class TagType : int32_t { BuildingDesignBusinessType = 1 };
enum class TaskDesignType : int32_t { Daily = 1, MissionTask = 2 };
enum class TaskNpcLocationGenerateType : int32_t {
    AroundPublisher = 1, AroundPlayableLocation = 2, SameAsPublisher = 3,
};
enum class TenantEventType : int32_t { MissionEvent = 1, DivisionEvent = 2, LogEvent = 3 };
enum class TenantType : int32_t {
    Single = 1, Couple = 2, Family = 3, Brother = 4, Sister = 5, Group = 6, Creature = 7, Siblings = 8,
};
enum class TutorialPhase : int32_t {
    NotStarted = 0, HelloWorld = 1, TapOnExtruded = 2, BuyBuilding = 3, SignContract = 4, CollectItem = 5,
    TapOnAssetPanel = 6, TapPlayerAsset = 7, TapEditButton = 8, PutItemIntoBuilding = 9, TapOnPutInOk = 10,
    TapOnUpgradeButton = 11, TapOnAvailableBuildingDesign = 12, TapOnAssetPanel2 = 13,
    TapOnViewApplicantButton = 14, TapOnFirstTenant = 15, TapOnAssetPanel3 = 16, TapOnCollectRental = 17,
    TapOnProfileButton = 18, TapOnAchievementTab = 19, TapOnCollectAchievementReward = 20, TapOnProfileButton2 = 21,
    TapOnResearchTab = 22, TapOnResearchDrone = 23, TapOnStartResearch = 24, Finish = 25, TapOnLeaderboard = 101,
};
enum class UberJobType : int32_t { Walking = 0, Bike = 1, Scooter = 2, Car = 3, Truck = 4 };
enum class UsableSubtype : int32_t { Unknown = 0, StealMoney = 1 };
enum class UserHintType : int64_t {
    None = 0, Drone = 2, TenantEvent = 4, CutTree = 8, RobTruck = 16, CosmeticBlueprint = 32,
    BuildingBlueprint = 64, TakeTaxi = 128, LookUpLeaderBoard = 256, TenantLeft = 512, OutOfCashFirstTime = 1024,
    GettingBike = 2048, BoardGame = 4096, StampDuty = 8192, OutOfCashSecondTime = 16384, OutOfCashThirdTime = 32768,
    BuyMoreApartment = 65536, BuyMoreHouse = 131072, BuyMoreRestaurant = 262144, BuyMoreOffice = 524288,
    CovidWalk = 1048576,
};
enum class UserType : int32_t { Unknown = 0, Normal = 10, Administrator = 20, CommunityManager = 21 };
enum class VerifyStatus : int32_t { Pending = 0, Approved = 1, Denied = 2 };

}  // namespace game
