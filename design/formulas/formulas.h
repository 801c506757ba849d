// The balance of the game: prices, duties, rent, levels, taxes, rates and chances. Client and server compute the same
// numbers, so the order of operations, the widths and each rounding are part of the rule.
#pragma once

#include "base/random.h"
#include "base/record.h"
#include "design/costs/cost_reward.h"
#include "model/enums.h"
#include "model/user/user_ability.h"

namespace game {

struct ZVBuildingDesign;
struct ZVDeliveryTruck;
struct ZVDivision;
struct ZVItemPriceHistory;
struct ZVLocation;
struct ZVPlace;
struct ZVPlaceSize;
struct ZVSingleUserTenant;
struct ZVSpiritOnUser;
struct ZVTiered;
struct ZVUnderResearch;
struct ZVUser;
struct ZVUserDrone;

namespace Formulas {

inline constexpr int32_t SecondsOfDay = 86400;
using Divisions = std::vector<Ref<ZVDivision>>;

// ---- buildings and rooms

int32_t FloorCount(double height);  // metres
int32_t DivisionCountPerFloor(double width, double length, std::string_view placeId);
int32_t LastCharHashCode(std::string_view text);
Ref<ZVPlaceSize> DivisionSizeFromPlace(const ZVPlace& place, int32_t modifier);
Ref<ZVPlaceSize> DivisionSizeFromPlace(const ZVPlaceSize& placeSize, int32_t divisionCount, int32_t modifier);

// ---- prices of rooms

int64_t BasePriceFor(const RuleContext& context, int32_t width, int32_t height, int32_t length, int32_t floor,
                     int32_t divisionsPerFloor);
int64_t BasePriceForDivisionArea(const RuleContext& context, int32_t divisionArea, int32_t floor,
                                 int32_t totalFloorCount);
int64_t StampDuty(const RuleContext& context, int64_t basePrice, int32_t divisionCount);
// What the player pays for the next room: the more rooms and running bids, the more.
int64_t StampDutyOf(const RuleContext& context, int64_t basePrice, const ZVUser* player,
                    const Divisions& playersDivisions);
int64_t LocationDistanceDuty(const RuleContext& context, int64_t basePrice, int32_t distanceInMetres);
int64_t LocationDistanceDuty(const RuleContext& context, int64_t basePrice, const ZVLocation& player,
                             const ZVLocation& place);

// With the duties, which are also given back by themselves.
int64_t SalePriceFor(const RuleContext& context, int32_t divisionsPerFloor, int32_t width, int32_t height,
                     int32_t length, int32_t floor, const ZVUser* player, const Divisions& playersDivisions,
                     int32_t distanceInMetres, int64_t& locationDistanceDuty, int64_t& stampDuty);
int64_t SalePriceFor(const RuleContext& context, const ZVDivision& division, const ZVUser* player,
                     const Divisions& playersDivisions, int32_t distanceInMetres, int64_t& locationDistanceDuty,
                     int64_t& stampDuty);
int64_t SalePriceFor(const RuleContext& context, const ZVPlace& place, int32_t floor, const ZVUser* player,
                     const Divisions& playersDivisions, int32_t distanceInMetres, int64_t& locationDistanceDuty,
                     int64_t& stampDuty);

int64_t SellToSystemPrice(const RuleContext& context, const ZVDivision& division);
Ref<CostRewardItem> SellToSystemPriceCostRewardItem(const RuleContext& context, const ZVDivision& division);
int64_t MergeCost(const RuleContext& context, const Divisions& divisions);

// ---- rent; `reward` gets the whole value, the result is its cash

double DailyRentalValueOf(const RuleContext& context, const ZVDivision& division, const ZVBuildingDesign* design,
                          Ref<CostRewardObject>& reward, int32_t modifier);
double GetDailyRentalWithoutImprovementsValueOf(const RuleContext& context, const ZVDivision& division,
                                                const ZVBuildingDesign* design, Ref<CostRewardObject>& reward);
Ref<CostRewardObject> GenerateCashRewardObject(const ZVBuildingDesign& design, int64_t value);

// The part of the seconds that the whole units of the value took.
int32_t PullBack(double seconds, double value, int64_t& wholeValue);

// The rent that can be collected at a moment. Returns the room's new last collection date.
UtcTime RentalOf(const RuleContext& context, const ZVDivision& division, UtcTime collectDate,
                 const ZVSingleUserTenant* tenant, const List<ZVSpiritOnUser>& spirits, Ref<CostRewardObject>& reward);
// For the current player.
UtcTime RentalOf(const RuleContext& context, const ZVDivision& division, UtcTime collectDate,
                 Ref<CostRewardObject>& reward);

double CalculateDivisionValue(const RuleContext& context, const ZVDivision& division, Ref<CostRewardObject>& reward);
double CalculateDivisionValue(const RuleContext& context, const ZVDivision& division, const ZVBuildingDesign* design,
                              Ref<CostRewardObject>& reward);
int64_t UserDailyBasicRental(const RuleContext& context, const Divisions& divisions);

// ---- levels and scores

UserXpObject UserLevel(int64_t xp);
// One addition lifts a player by one level at most.
int64_t AddXp(int64_t xp, int64_t additional);
int64_t RentalToXp(int64_t rent);
int64_t UpgradeCostToXp(int64_t cost);
Ref<CostRewardObject> LevelUpReward(int32_t level);
int64_t UserSelfScore(const ZVUser& player);
int64_t UserDivisionsScore(const RuleContext& context, const Divisions& divisions);

// ---- gems for time and for other currencies

int64_t GemCostForRush(int32_t seconds);
int64_t RushTruckGemCost(const RuleContext& context, const ZVDeliveryTruck& truck);
int64_t RushResearchGemCost(const RuleContext& context, const ZVUnderResearch& research);
int64_t NeedGemForCash(const RuleContext& context, int64_t amount);
int64_t NeedGemForInfluence(const RuleContext& context, int64_t amount);
int64_t NeedGemForResearchPoint(const RuleContext& context, int64_t amount);

// ---- tiers and taxes

// `rangeStart` and `rangeEnd` are the first and last amount of the tier that applies.
int64_t ValueFromTieredList(int64_t amount, const List<ZVTiered>& tiers, int64_t& rangeStart, int64_t& rangeEnd);
int64_t ValueFromTieredList(int64_t amount, const List<ZVTiered>& tiers);
double GetCurrentTierFromTieredList(int64_t amount, const List<ZVTiered>& tiers);
int64_t TaxOfIncome(int64_t income, const List<ZVTiered>& tiers);
int64_t TaxOfReward(const RuleContext& context, int64_t incomeSoFarToday, int64_t newIncome);
// After tax.
int64_t InstantPigReward(const RuleContext& context, const Divisions& divisions, int64_t incomeSoFarToday,
                         int64_t& tax);
int32_t TradingPointAfterTax(const RuleContext& context, RarityType rarity);
int64_t AuctionIncomeAfterTax(int64_t price);

// ---- bank, taxi, market, stores

int64_t SavingAfterBankInterest(int64_t savings, double interestRatePerDay, UtcTime lastCollectDate, UtcTime today,
                                double modifier);
int64_t TaxiFee(const RuleContext& context, int64_t seconds);
int32_t DayWeightValue(const RuleContext& context, UtcTime date);
// Returns the prices of the last 30 days.
List<ZVItemPriceHistory> CalculateMarketPrice(const RuleContext& context, const List<ZVItemPriceHistory>& history,
                                              int32_t& gemPrice, int32_t& cashPrice);
int32_t PlayableStoreSellCount(int32_t droppingWeight);

// ---- tenants, drone, trucks

bool IsTenantGivingAdditionalReward(int64_t happiness, RarityType building, RarityType tenant, int32_t divisionCount,
                                    SeededRandom& random);
bool IsTenantAutoExtend(int64_t happiness, RarityType building, RarityType tenant, int32_t divisionCount,
                        SeededRandom& random);
// The battery's charges now; `chargedTo` is the moment up to which they count.
int32_t RechargedPowerFromLastUsageToNow(const RuleContext& context, int32_t batteryCapacity, const ZVUserDrone& drone,
                                         UtcTime& chargedTo);
// Distances, speed and radius in degrees.
UtcTime TruckDeliveryArrivalTime(const RuleContext& context, const ZVLocation& from, const ZVLocation& to, double speed,
                                 int32_t baseDurationInMinutes, double playableRadius);
UtcTime TruckDeliveryArrivalTime(const RuleContext& context, double distance, double speed,
                                 int32_t baseDurationInMinutes, double playableRadius);

}  // namespace Formulas

}  // namespace game
