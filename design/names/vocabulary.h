// Words with a fixed meaning: tags, special ids, and the names that design strings may use.
#pragma once

#include <string>
#include <string_view>

#include "model/enums.h"

namespace game {

class RuleContext;
struct ZVBuildingDesign;

namespace ItemDesignTags {
inline constexpr std::string_view System = "system", UsableOnSelf = "usableonself", UsableOnPlayer = "usableonplayer",
                                  UsableOnPlace = "usableonplace", UsableOnDivision = "usableondivision",
                                  GiftBox = "giftbox", ShouldShowInInventory = "shouldshowininventory",
                                  CanPutInDivision = "canputindivision", StoreSellable = "storesellable",
                                  DailyRewardable = "dailyrewardable", VipDailyRewardable = "vipdailyrewardable",
                                  ForRobTruck = "forrobtruck", ForTapTree = "fortaptree", Singleton = "singleton",
                                  Tradable = "tradable", Walking = "walking", Car = "car", Bicycle = "bicycle",
                                  Scooter = "scooter", Truck = "truck", VipOnly = "viponly";
}

namespace BuildingDesignTags {
inline constexpr std::string_view Conglomerate = "conglomerate", Singleton = "singleton", CannotSell = "cannotsell";

// What a guild's building is worth to the guild.
int32_t RewardPointsCount(const RuleContext& context, const ZVBuildingDesign& design);
}  // namespace BuildingDesignTags

namespace CosmeticSpecialTags {
inline constexpr std::string_view Female = "female", Male = "male", StoreSellable = "storesellable", Hat = "hats",
                                  Earrings = "earrings", Watch = "watch", Onboarding = "onboarding",
                                  HairColor = "haircolor", EyeColor = "eyecolor", LipStick = "lipstick",
                                  Blush = "blush", BeardColor = "beardcolor", BeardStyle = "beardstyle",
                                  EyeShadow = "eyeshadow", NoHat = "nohat";
}

namespace SpecialItemDesignIds {
inline constexpr std::string_view CashItemDesignId = "cash", SavingsItemDesignId = "savings", XpItemDesignId = "xp",
                                  GemItemDesignId = "gem", ResearchPointDesignId = "researchpoint",
                                  TradingPointDesignId = "tradingpoint", InfluenceDesignId = "influence",
                                  BasicBikeDesignId = "bike";

// The seven currencies.
bool IsSpecialItem(std::string_view itemDesignId);
}  // namespace SpecialItemDesignIds

namespace ResearchSpecialTags {
inline constexpr std::string_view ShouldShowInResearchPanel = "shouldshowinresearchpanel";
}

namespace SpecialResearchDesignIds {
inline constexpr std::string_view ShowTenantGift = "privatedetective1", ShowTenantHappiness = "privatedetective2",
                                  ShouldShowMergeLot = "shouldshowmergelot";

std::string ResearchRequirementString(std::string_view researchDesignId);
}  // namespace SpecialResearchDesignIds

namespace SpiritSpecialDesignIds {
inline constexpr std::string_view IncreaseRental = "1.2-times-rental", InfinityDroneBattery = "infinitydronebattery";
}

namespace TenantDesignTags {
inline constexpr std::string_view FriendTenant = "friendtenant";
}

namespace UberJobSpecialTags {
inline constexpr std::string_view Walking = "walking", Bicycle = "bicycle", Scooter = "scooter", Car = "car",
                                  Truck = "truck";
}

namespace ExpressionStringHelper {

// The names in design strings that numbers replace before the string is read.

namespace UserPredefinedVariableNames {
inline constexpr std::string_view UserLevel = "userlevel", Cash = "cash", Xp = "xp", Gem = "gem",
                                  ResearchPoint = "researchpoint", TradingPoint = "tradingpoint",
                                  Influence = "influence", InventoryCapacity = "inventorycapacity",
                                  BuildingCapacity = "buildingcapacity", DroneBatteryCapacity = "dronebatterycapacity",
                                  TenantDurationModifier = "tenantdurationmodifier",
                                  AvailableInventorySpace = "availablespace", SetBankInterest = "setbankinterest",
                                  DailyBasicRental = "dailybasicrental", TaxRate = "taxrate";
}

namespace DivisionPredefinedVariableNames {
inline constexpr std::string_view BuildingDesign = "buildingdesign", DivisionLevel = "divisionlevel",
                                  DivisionSubLevel = "divisionsublevel",
                                  RentHoldingCapacityInSeconds = "rentholdingcapacityinseconds", Luxury = "luxury",
                                  Comfort = "comfort", Technology = "technology", Food = "food", Industry = "industry",
                                  Entertainment = "entertainment", Commerce = "commerce", TotalSpace = "totalspace",
                                  AvailableSpace = "availablespace", BaseSqmPrice = "baserentalpersqm",
                                  DivisionBasePrice = "divisionbaseprice", Sqm = "sqm", TotalFloor = "totalfloor",
                                  Floor = "floor", TopFloor = "topfloor", BoostDivisionCount = "boostdivisioncount";
}

namespace SingleUserTenantPredefinedVariableNames {
inline constexpr std::string_view Happiness = "happiness", GeneralTenantDesignId = "#general#";
}

namespace DroppingDesignPredefinedVariableNames {
inline constexpr std::string_view RegionItemCount = "regionitemcount";
}

// "cash=10" becomes "cash>=10": that the player can pay.
std::string CostStringToRequirementString(std::string_view costString);

}  // namespace ExpressionStringHelper

namespace EnumExtensions {
// "Rent", "Purchase Cost" or nothing. Throws std::out_of_range for others.
std::string_view ToReadableString(SpiritType spiritType);
}  // namespace EnumExtensions

namespace RarityTypeExtension {

// Throws std::invalid_argument for rarities that friends cannot have.
int32_t RarityToFriendLevel(RarityType rarity);
RarityType FriendLevelToRarity(int32_t friendLevel);
// In trading points.
int32_t ConglomerateTradingPrice(const RuleContext& context, RarityType rarity);

}  // namespace RarityTypeExtension

}  // namespace game
