// The enumerations of records and designs, in alphabetical order. They travel as their numbers.
#pragma once

#include <cstdint>

namespace game {

// Starts at 2, so neither 0 nor 1 is a kind of data.
enum class AdditionalDataType : int32_t {
    UserResearch = 2, Storyline = 3, Tenant = 4, Applicants = 5, ItemsOnSale = 6, NextNotification = 7,
    ItemDesign = 8, ChatReports = 9, ConglomerateInventory = 10, ConglomerateMembers = 11, UserInventory = 12,
    UserUberJobPool = 13, BuildingDesign = 14, CosmeticDesign = 15, UserIapInfo = 16,
};
// 0 is no asset type; a zeroed value matches none of these.
enum class AssetType : int32_t { Material = 1, Model = 2, Sprite = 3, Sounds = 4, Texture = 5 };
// Numbered differently from the attributes in ImprovementType: Comfort is 1 here and 6 there,
// Luxury 6 here and 5 there. No fixed offset leads from one to the other, so a conversion has to
// name each pair.
enum class AttributeType : int32_t {
    None = 0, Comfort = 1, Commerce = 2, Entertain = 3, Food = 4, Industry = 5, Luxury = 6, Technology = 7,
};
// The numbers have gaps, at 15 and after 18, so they cannot serve as indexes into a dense table.
enum class AuditType : int32_t {
    UserPickup = 1, ExpiredTask = 2, TruckDelivery = 3, UseItem = 4, ChatMessage = 5, DailyRecord = 6,
    InBoxMessage = 7, AdsReward = 8, IAP = 9, IAPWithInGameResource = 10, PropertyAuction = 11, BuyDivision = 12,
    CollectRental = 13, CollectDeliveryTruck = 14, ChatReport = 16, ResearchFinished = 17, UberJobFinished = 18,
    CalenderNews = 100, AdminRewardToPlayer = 110, RewardedAddedByAdmin = 111,
};
// 2 is not in use. A design with boostByType 3 is boosted by building design, and its
// boostArgument is then such an id.
enum class BoostByType : int32_t { None = 0, ByTag = 1, ByBuildingDesignId = 3 };
enum class BoostRangeType : int32_t { Distance = 1, StreetName = 2 };
// The numbers rise from applicant to president without a gap. A role between two others would need
// the higher ones renumbered, and with them the records that carry the old numbers.
enum class ConglomerateMemberRole : int32_t {
    PendingApproval = 1, Member = 2, Manager = 3, VicePresident = 4, President = 5,
};
enum class CosmeticType : int32_t { HairStyle = 1, Shirt = 2, Pant = 3, Shoes = 4, Makeup = 5 };
// The numbers appear as they are in JSON: a reserved resource with currencyType 1 is Cash.
enum class CurrencyType : int32_t { Unknown = 0, Cash = 1, Gem = 2, TradingPoint = 3, InfluencePoint = 4 };
enum class DeletedDesignType : int32_t { ItemDesign = 1, BuildingDesign = 2, TenantDesign = 3 };
// Zero is Pending, so a zeroed status does not pass for collected.
enum class DeliveryCollectStatus : int32_t { Pending = 0, Collected = 1 };
enum class DeliveryTargetType : int32_t { Division = 1, Inventory = 2, OtherUser = 3 };
// Numbered in steps of ten; 1 to 9 name no device.
enum class DeviceType : int32_t { Unknown = 0, Android = 10, iOS = 20 };
enum class DroppingScopeType : int32_t { ToGlobal = 0, ToIndividual = 1 };
// Tells how a drop's additionalObjectJson is to be read: with 50 it holds mission data such as a
// missionDesignId. The values 2 and 5 to 49 are not in use.
enum class DroppingType : int32_t { Item = 1, Event = 3, Spirit = 4, MissionRelated = 50 };
enum class EventRandomType : int32_t {
    NoRandom = 0, TotalRandom = 1, WeightedRandom = 2, PseudoByDroppingId = 3, PseudoByDateTime = 4,
};
enum class FcmNotificationType : int32_t { None = 0, DailyRank = 1, RentalFull = 2 };
// Unknown is 1 here, not 0 as in DeviceType or GenderType, so a zeroed value is not Unknown but no
// enumerator at all.
enum class FileType : int32_t { Unknown = 1, AssetBundle = 2, Image = 20, NewsImage = 30 };
// Neither status is 0, so a zeroed value says nothing about following.
enum class FriendshipStatus : int32_t { FollowingTheOther = 1, NotFollowingTheOther = 2 };
enum class FriendType : int32_t { InGameFriend = 1, FacebookFriend = 2 };
enum class GenderType : int32_t { Unknown = 0, Male = 1, Female = 2 };
enum class GetItemEffectType : int32_t { WhiteShining = 0, DimShining = 1 };
// The numbers also serve as text keys in a room's improvementBenefits, where {"1":0.1,"6":0.5}
// gives RentalIncrease 0.1 and ImproveDivisionComfort 0.5. Renumbering would move stored benefits
// to other improvements.
enum class ImprovementType : int32_t {
    RentalIncrease = 1, RentalDurationExtend = 2, RentalProtection = 3, ImproveTenantHappiness = 4,
    ImproveDivisionLuxury = 5, ImproveDivisionComfort = 6, ImproveDivisionTechnology = 7, ImproveDivisionFood = 8,
    ImproveDivisionIndustry = 9, ImproveDivisionEntertainment = 10, ImproveDivisionCommerce = 11,
};
// 0 is Unknown, and the kinds follow from 1 to 11 without a gap; the next free number is 12.
enum class InBoxMessageType : int32_t {
    Unknown = 0, Mail = 1, LevelUp = 2, DailyReport = 3, TenantLeft = 4, TenantEventComplete = 5,
    MarketPlaceItemSold = 6, MarketPlaceItemExpired = 7, MarketPlaceItemCancelled = 8, Notification = 9,
    CollectInterest = 10, ResearchDesignFinished = 11,
};
// Their names are part of file names.
enum class LanguageType : int32_t {
    // Counted on from en = 0, so the position is the value: af is 1 and hi is 21. A new language
    // goes after hi, since one put in between would shift those behind it. Renaming an enumerator
    // changes file names.
    en = 0, af, ar, zhCN, zhTW, cs, nl, fr, de, id, it, ja, ko, pl, pt, ru, esES, ss, th, tr, vi, hi,
};
enum class LocationSharingType : int32_t { NoSharing = 0, SharedWithFriends = 1, SharedWithWorld = 2 };
enum class MessagePrivacyType : int32_t { AllowAll = 0, OnlyPlayerFollowings = 1 };
// 1, 6 and 9 are not in use, and the order of the numbers is not the order in which a mission
// runs: TaskFinish is 5, but Introduction is 3 and Choice 2.
enum class MissionEventType : int32_t {
    Choice = 2, Introduction = 3, Task = 4, TaskFinish = 5, RandomChoice = 7, ConditionalSwitch = 8, Ending = 10,
};
enum class NewsType : int32_t { Daily = 1, Scheduled = 2 };
enum class NpcEmotionType : int32_t { None = 0, Happy = 1, Sad = 2, Angry = 3, Explaining = 4 };
// Each value but the last is a single bit, so objectives can be joined: SpendMoney with
// CollectRental is 1 + 16 = 17. Test a flag with a bitwise and, not with equality. Some bits below
// 31 are free, such as 64 and 16384.
enum class ObjectiveFlag : int64_t {
    SpendMoney = 1, EarnMoney = 2, LoseMoney = 4, VisitPlayableLocation = 8, CollectRental = 16,
    UseItemOnPlayer = 32, UseItem = 1024, TransferUserItem = 2048, PickupItem = 4096, BuyItem = 8192,
    HaveItem = 32768, PickupSpirit = 65536, BuyProperty = 1048576, SellProperty = 2097152, DoResearch = 4194304,
    UnlockBuildingDesign = 8388608, UnlockCosmeticDesign = 16777216, GlobalLeaderBoard = 268435456,
    CountryLeaderBoard = 536870912, SuburbLeaderBoard = 1073741824,
    // The widened sign sets bits 31 to 63. A new flag above bit 31 would therefore overlap with
    // this one, and a mask holding it is negative.
    FollowerCount = -2147483648LL,  // bit 31, widened with its sign
};
// As the maps service numbers them.
enum class PlaceType : int32_t {
    // Just the first has a number and the rest count on from it: AIRPORT is 7, ATM is 11. Adding,
    // removing or sorting names in the middle changes the meaning of the numbers behind them.
    ACCOUNTING = 1, ADMINISTRATIVE_AREA_LEVEL_1, ADMINISTRATIVE_AREA_LEVEL_2, ADMINISTRATIVE_AREA_LEVEL_3,
    ADMINISTRATIVE_AREA_LEVEL_4, ADMINISTRATIVE_AREA_LEVEL_5, AIRPORT, AMUSEMENT_PARK, AQUARIUM, ART_GALLERY, ATM,
    BAKERY, BANK, BAR, BEAUTY_SALON, BICYCLE_STORE, BOOK_STORE, BOWLING_ALLEY, BUS_STATION, CAFE, CAMPGROUND,
    CAR_DEALER, CAR_RENTAL, CAR_REPAIR, CAR_WASH, CASINO, CEMETERY, CHURCH, CITY_HALL, CLOTHING_STORE,
    COLLOQUIAL_AREA, CONVENIENCE_STORE, COUNTRY, COURTHOUSE, DENTIST, DEPARTMENT_STORE, DOCTOR, ELECTRICIAN,
    ELECTRONICS_STORE, EMBASSY, ESTABLISHMENT, FINANCE, FIRE_STATION, FLOOR, FLORIST, FOOD, FUNERAL_HOME,
    FURNITURE_STORE, GAS_STATION, GENERAL_CONTRACTOR, GEOCODE, GROCERY_OR_SUPERMARKET, GYM, HAIR_CARE,
    HARDWARE_STORE, HEALTH, HINDU_TEMPLE, HOME_GOODS_STORE, HOSPITAL, INSURANCE_AGENCY, INTERSECTION, JEWELRY_STORE,
    LAUNDRY, LAWYER, LIBRARY, LIQUOR_STORE, LOCALITY, LOCAL_GOVERNMENT_OFFICE, LOCKSMITH, LODGING, MEAL_DELIVERY,
    MEAL_TAKEAWAY, MOSQUE, MOVIE_RENTAL, MOVIE_THEATER, MOVING_COMPANY, MUSEUM, NATURAL_FEATURE, NEIGHBORHOOD,
    NIGHT_CLUB, OTHER, PAINTER, PARK, PARKING, PET_STORE, PHARMACY, PHYSIOTHERAPIST, PLACE_OF_WORSHIP, PLUMBER,
    POINT_OF_INTEREST, POLICE, POLITICAL, POSTAL_CODE, POSTAL_CODE_PREFIX, POSTAL_CODE_SUFFIX, POSTAL_TOWN,
    POST_BOX, POSTOFFICE, PREMISE, REAL_ESTATE_AGENCY, RESTAURANT, ROOFING_CONTRACTOR, ROOM, ROUTE, RV_PARK, SCHOOL,
    SHOE_STORE, SHOPPING_MALL, SPA, STADIUM, STORAGE, STORE, STREET_ADDRESS, SUBLOCALITY, SUBLOCALITY_LEVEL_1,
    SUBLOCALITY_LEVEL_2, SUBLOCALITY_LEVEL_3, SUBLOCALITY_LEVEL_4, SUBLOCALITY_LEVEL_5, SUBPREMISE, SUBWAY_STATION,
    SUPERMARKET, SYNAGOGUE, TAXI_STAND, TRAIN_STATION, TRANSIT_STATION, TRAVEL_AGENCY, UNIVERSITY, VETERINARY_CARE,
    ZOO,
};
enum class PlaceUpdateType : int32_t { Other = 0, DivisionSold = 1 };
// A third numbering of places, apart from PlaceType and PlayableType: Bank is 2 here.
enum class PlaceUsageType : int32_t {
    Unspecified = 0, Bar = 1, Bank = 2, Lodging = 3, Cafe = 4, Restaurant = 5, EventVenue = 6,
    TouristDestination = 7, Shopping = 8, School = 9,
};
// What one can do at a place, as the maps service numbers it.
enum class PlayableType : int32_t {
    // Counts on from 0. Many names also occur in PlaceType with other numbers, AIRPORT being 1
    // here and 7 there, ATM 4 and 11, so a cast between the two gives a different place.
    NOT_INCLUDED_IN_DOC = 0, AIRPORT, AMUSEMENT_PARK, ARTS, ATM, BANK, NAME, BEACH, BOATING, BRIDGE, CAFE,
    CAMPGROUND, CAR_RENTAL, CASINO, EMBASSY, EVENT_SPACE, FARM, FIRE_STATION, FISHING, GARDEN, GAS_STATION,
    GOLF_COURSE, GOVERNMENT, GROCERY_STORE, HISTORIC, HOSPITAL, HOT_SPRING, INDOOR, INDUSTRIAL, LIBRARY, LIGHTHOUSE,
    LODGING, MILITARY, MOVIE, MUSEUM, PARK, PARKING_LOT, PHARMACY, PLACE_OF_WORSHIP, BUDDHIST_TEMPLE, CHURCH,
    GURDWARA, HINDU_TEMPLE, JAIN_TEMPLE, MORMON_TEMPLE, MOSQUE, SHINTO_SHRINE, SYNAGOGUE, POLICE_STATION,
    POST_OFFICE, RESTAURANT, RESTROOM, REST_STOP, ROAD, SCHOOL, SHOPPING, SPORTS, STADIUM, TOURIST_ATTRACTION,
    // The last two have numbers of their own far above the counted ones, so names added after ZOO
    // do not move them.
    TOWN_SQUARE, TRAILHEAD, TRANSIT, UNIVERSITY, WINERY, ZOO, AROUND_PLAYER = 99999, AROUND_ANY_BUILDING = 100000,
};
// Starts at 1: a zeroed status is not even Processing.
enum class ProgressStatus : int32_t { Processing = 1, Finished = 2, RewardCollected = 3 };
// Two processing states lie between the settled ones, so "at least Sold" also takes in sales that
// are being removed.
enum class PurchaseState : int32_t {
    None = 0, PurchaseProcessing = 1, Sold = 2, RemovalProcessing = 3, RemovedFromSale = 4,
};
enum class RaceType : int32_t { Unknown = 0, Asian = 1 };
// The number is a label as well as an order: Special, 6, sorts between Hero and Legendary.
enum class RarityType : int32_t {
    None = 0, Common = 1, Elite = 2, Unique = 3, Epic = 4, Hero = 5, Special = 6, Legendary = 7,
};
// With None a reserved resource names no moment of its own for release.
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
// The tests rely on the difference: an open DivisionEvent lets a room generate an event, while an
// open LogEvent does not.
enum class TenantEventType : int32_t { MissionEvent = 1, DivisionEvent = 2, LogEvent = 3 };
enum class TenantType : int32_t {
    Single = 1, Couple = 2, Family = 3, Brother = 4, Sister = 5, Group = 6, Creature = 7, Siblings = 8,
};
// Numbered along the tutorial up to Finish = 25. TapOnLeaderboard is 101 and so compares greater
// than Finish, which matters to code that asks whether a phase is past the end.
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
enum class UseItemEventType : int32_t { OnPlayer = 1, OnDivision = 2, OnPlace = 3 };
// Single bits from 2 to 1048576, so hints can be joined in one number: Drone with TenantEvent is
// 6. Bit 0 is not in use; the next free bit above is 2097152.
enum class UserHintType : int64_t {
    None = 0, Drone = 2, TenantEvent = 4, CutTree = 8, RobTruck = 16, CosmeticBlueprint = 32,
    BuildingBlueprint = 64, TakeTaxi = 128, LookUpLeaderBoard = 256, TenantLeft = 512, OutOfCashFirstTime = 1024,
    GettingBike = 2048, BoardGame = 4096, StampDuty = 8192, OutOfCashSecondTime = 16384, OutOfCashThirdTime = 32768,
    BuyMoreApartment = 65536, BuyMoreHouse = 131072, BuyMoreRestaurant = 262144, BuyMoreOffice = 524288,
    CovidWalk = 1048576,
};
// Normal is 10, not 1, and 0 is Unknown, so the number is neither an index nor a flag.
enum class UserType : int32_t { Unknown = 0, Normal = 10, Administrator = 20, CommunityManager = 21 };
// Zero is Pending, so a zeroed status does not count as Approved.
enum class VerifyStatus : int32_t { Pending = 0, Approved = 1, Denied = 2 };

}  // namespace game
