// Levels, gems for time, taxes, bank, market, tenants' chances, drone and trucks.
#include <algorithm>
#include <cmath>
#include <limits>

#include "base/numbers.h"
#include "design/config/default_config.h"
#include "design/config/feature_settings.h"
#include "design/formulas/formulas.h"
#include "design/formulas/formulas_tiers.h"
#include "design/names/place_helper.h"
#include "design/names/vocabulary.h"
#include "model/division/division.h"
#include "model/map/delivery_truck.h"
#include "model/others/market.h"
#include "model/rule_context.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace game {

using namespace std::chrono;

namespace {

// Computes the numbers of a player's progress: levels from XP, gems for skipped time or missing
// currency, taxes, bank interest, market prices, tenants' chances, battery charge and truck
// arrivals. Tiered amounts pass through ValueFromTieredList, which the taxes and the pig reward
// share, and the two tenant checks share one chance. Time formulas compare stored dates with the
// context's clock and handle a date on the wrong side of it. Nothing is stored: results, new dates
// included, go back to the caller.
double SecondsBetween(UtcTime from, UtcTime to) { return duration<double>(to - from).count(); }

// 0 once the date has come, which also is an error.
int64_t GemCostUntil(const RuleContext& context, UtcTime date, const char* whenPast) {
    // Negative seconds need no case of their own for the price, as GemCostForRush gives 0 for
    // everything under 300.
    const double seconds = SecondsBetween(context.UtcNow(), date);
    if (seconds < 0) context.Report({whenPast});
    return Formulas::GemCostForRush(Truncate<int32_t>(seconds));
}

// Rounded up, so a started gem is paid in full: 101 at a rate of 100 costs 2 gems.
int64_t GemsFor(int64_t amount, double rate) { return RoundUp<int64_t>(double(amount) / rate); }

// In per cent.
double TenantChance(int64_t happiness, RarityType building, RarityType tenant, int32_t divisionCount) {
    // The XOR flips the bit worth 2, so the score moves by 2 up or down. Happiness 60 with a
    // building value of 3 and a tenant value of 2 gives 30 + 24 - 2 = 52, which becomes 54.
    const int64_t score = (happiness / 2 + int64_t(building) * 8 - int64_t(tenant)) ^ 2;  // no square, the bits
    // The limit of 80 holds for the score only. The part from the rooms is a lower bound without a
    // limit: 4 rooms guarantee 20, and above 64 rooms it exceeds 80. It also lifts a negative
    // score.
    return std::max(double(std::min<int64_t>(score, 80)), std::sqrt(double(divisionCount)) * 10);
}

}  // namespace

UserXpObject Formulas::UserLevel(int64_t xp) {
    // Level L starts at 5 * L * (L - 1) XP, and this solves that for L. 0 XP gives 0.5 + 0.5 = 1,
    // 10 XP gives 1.5 + 0.5 = 2.
    const int32_t level = RoundDown<int32_t>(std::pow(double(xp) / 5 + 0.25, 0.5) + 0.5);
    const int32_t xpBefore = WrapMultiply(level, level - 1) / 2;
    // The level, the XP it takes from start to end, and the XP gained inside it. 35 XP is level 3,
    // which starts at 30 and takes 30, so the last value is 5.
    return {level, int64_t(level) * 10, WrapSubtract(xp, int64_t(xpBefore) * 10)};
}

int64_t Formulas::AddXp(int64_t xp, int64_t additional) {
    const int32_t level = UserLevel(xp).currentLevel;
    // The start of the level two above the current one; one XP less is the most an addition can
    // reach. From 35 XP, level 3, it is 5 * 4 / 2 * 10 = 100, so adding 500 ends at 99 and the
    // surplus is lost.
    const int32_t firstOfLevelAfterNext = WrapMultiply(WrapMultiply(level + 2, level + 1) / 2, 10);
    return std::min<int64_t>(WrapSubtract(firstOfLevelAfterNext, 1), WrapAdd(xp, additional));
}

// The root is cut to a whole number and then divided as one: a rent of 1000000 gives 1000 / 100 =
// 10 XP, and below 10000 there is none.
int64_t Formulas::RentalToXp(int64_t rent) { return Truncate<int64_t>(std::sqrt(double(rent))) / 100; }
// Same steps with a smaller divisor: a cost of 10000 gives 100 / 30 = 3 XP, and below 900 there is
// none.
int64_t Formulas::UpgradeCostToXp(int64_t cost) { return Truncate<int64_t>(std::sqrt(double(cost))) / 30; }

Ref<CostRewardObject> Formulas::LevelUpReward(int32_t level) {
    auto reward = std::make_shared<CostRewardObject>();
    // Level 1 gets 0 of both; level 3 gets 100000 cash and 10 research points.
    reward->SetCount("cash", WrapMultiply(WrapSubtract(level, 1), 50000));
    reward->SetCount("researchpoint", WrapMultiply(WrapSubtract(level, 1), 5));
    return reward;
}

int64_t Formulas::UserSelfScore(const ZVUser& player) { return WrapAdd(player.Cash(), player.Savings()); }

int64_t Formulas::GemCostForRush(int32_t seconds) {
    // Under five minutes is free, then the price starts at 4. Seconds are cut to whole minutes
    // first, so 300 and 359 cost the same. An hour gives 60 ^ 0.73 = 19.9, cut to 19, plus 1, so
    // 20 gems.
    return seconds < 300 ? 0 : RoundDown<int64_t>(std::pow(double(seconds / 60), 0.73)) + 1;
}
int64_t Formulas::RushTruckGemCost(const RuleContext& context, const ZVDeliveryTruck& truck) {
    return GemCostUntil(context, truck.arrivalTime.Time(), "Truck already arrived");
}
int64_t Formulas::RushResearchGemCost(const RuleContext& context, const ZVUnderResearch& research) {
    return GemCostUntil(context, research.finishDate.Time(), "Research already finished");
}

int64_t Formulas::NeedGemForCash(const RuleContext& context, int64_t amount) {
    return GemsFor(amount, context.Config().gemToCashRate);
}
int64_t Formulas::NeedGemForInfluence(const RuleContext& context, int64_t amount) {
    return GemsFor(amount, context.Config().gemToInfluenceRate);
}
int64_t Formulas::NeedGemForResearchPoint(const RuleContext& context, int64_t amount) {
    return GemsFor(amount, context.Config().gemToResearchPointRate);
}

int64_t Formulas::ValueFromTieredList(int64_t amount, const List<ZVTiered>& tiers, int64_t& rangeStart,
                                      int64_t& rangeEnd) {
    // Preset to the widest range, which stays for an empty list and at the open ends of the first
    // and the last tier.
    rangeStart = 0;
    rangeEnd = std::numeric_limits<int64_t>::max();
    if (tiers.empty()) return 0;
    const size_t index = TierIndex(tiers, amount);
    const auto& tier = tiers.Get()[index];
    if (index > 0) rangeStart = tier->startFrom;
    if (index + 1 < tiers.size()) rangeEnd = tiers.Get()[index + 1]->startFrom - 1;
    // Only the part above the tier's start is multiplied by its rate. With 10 % from 0 and 20 %
    // from 1000, the latter with 100 for the tier before, 1500 gives 0.2 * 500 + 100 = 200. An
    // amount below the start would turn negative, hence the max with 0 below.
    const auto value = Truncate<int64_t>(tier->currentTierRate * double(WrapSubtract(amount, tier->startFrom)));
    return WrapAdd(tier->fullValueForPreviousTier, std::max<int64_t>(value, 0));
}

int64_t Formulas::ValueFromTieredList(int64_t amount, const List<ZVTiered>& tiers) {
    int64_t rangeStart, rangeEnd;
    return ValueFromTieredList(amount, tiers, rangeStart, rangeEnd);
}

double Formulas::GetCurrentTierFromTieredList(int64_t amount, const List<ZVTiered>& tiers) {
    const ZVTiered* tier = FindTier(tiers, amount);
    return tier ? tier->currentTierRate : 0;
}

int64_t Formulas::TaxOfIncome(int64_t income, const List<ZVTiered>& tiers) {
    return ValueFromTieredList(income, tiers);
}

int64_t Formulas::TaxOfReward(const RuleContext& context, int64_t incomeSoFarToday, int64_t newIncome) {
    const auto& tiers = context.Config().dailyIncomeTaxTiers;
    // The tax on the day's total less the tax on what came before, so splitting income into parts
    // does not change the sum. With the same tiers, 700 after 800 costs 200 - 80 = 120.
    return WrapSubtract(TaxOfIncome(WrapAdd(incomeSoFarToday, newIncome), tiers), TaxOfIncome(incomeSoFarToday, tiers));
}

int64_t Formulas::InstantPigReward(const RuleContext& context, const Divisions& divisions, int64_t incomeSoFarToday,
                                   int64_t& tax) {
    const int64_t reward =
        ValueFromTieredList(UserDailyBasicRental(context, divisions), context.Config().adsInstantPigRewardTiers);
    // The tax is taken on the gross reward on top of today's income, so the same reward can leave
    // less later in the day.
    tax = TaxOfReward(context, incomeSoFarToday, reward);
    return WrapSubtract(reward, tax);
}

int32_t Formulas::TradingPointAfterTax(const RuleContext& context, RarityType rarity) {
    return Truncate<int32_t>(RarityTypeExtension::ConglomerateTradingPrice(context, rarity) * 0.8);
}
int64_t Formulas::AuctionIncomeAfterTax(int64_t price) { return Truncate<int64_t>(double(price) * 0.8); }

int64_t Formulas::SavingAfterBankInterest(int64_t savings, double interestRatePerDay, UtcTime lastCollectDate,
                                          UtcTime today, double modifier) {
    // Interest stops growing after one day, however long the savings wait.
    const double seconds = std::min(SecondsBetween(lastCollectDate, today), double(SecondsOfDay));
    if (seconds <= 0) return savings;
    // 100000 at 0.02 a day for half a day with modifier 1 grows by 1000. The fraction of the new
    // total is cut off.
    return RoundDown<int64_t>(double(savings) * interestRatePerDay * (seconds / SecondsOfDay) * modifier +
                              double(savings));
}

int64_t Formulas::TaxiFee(const RuleContext& context, int64_t seconds) {
    return WrapMultiply<int64_t>(seconds, context.Config().taxiFeePerSecond);
}

int32_t Formulas::DayWeightValue(const RuleContext& context, UtcTime date) {
    // Today weighs 31 and each full 24 hours take off one, so 30 days give 1. Beyond 31 days it
    // would turn negative; CalculateMarketPrice drops such records first.
    return date > context.UtcNow() ? 0 : 31 - int32_t((context.UtcNow() - date) / days(1));
}

List<ZVItemPriceHistory> Formulas::CalculateMarketPrice(const RuleContext& context,
                                                        const List<ZVItemPriceHistory>& history, int32_t& gemPrice,
                                                        int32_t& cashPrice) {
    gemPrice = cashPrice = 0;
    if (history.IsAbsent()) return {};
    List<ZVItemPriceHistory> recent = Empty;
    // Counted from midnight UTC, so records do not drop out during the day. Those kept are less
    // than 31 days old and weigh at least 1 unless dated in the future.
    const UtcTime limit = floor<days>(context.UtcNow()) - days(30);
    // Weights start at 1, so the divisors cannot start at 0; this lowers the average a little: one
    // cash price of 100 today gives 3100 / 32 = 96. The gem total starts at 1 as well, so a single
    // price of 1 gem gives 32 / 32 = 1 instead of 0.
    int32_t cashTotal = 0, cashWeight = 1, gemTotal = 1, gemWeight = 1;
    for (const auto& point : history) {
        if (!point || point->recordDate.Time() <= limit) continue;
        recent.Edit().push_back(point);
        const int32_t weight = DayWeightValue(context, point->recordDate.Time());
        // A record without a price in one currency is left out of that average only and does not
        // pull it down.
        if (point->cashPrice > 0) {
            cashTotal = WrapAdd(cashTotal, WrapMultiply(weight, point->cashPrice));
            cashWeight = WrapAdd(cashWeight, weight);
        }
        if (point->gemPrice > 0) {
            gemTotal = WrapAdd(gemTotal, WrapMultiply(weight, point->gemPrice));
            gemWeight = WrapAdd(gemWeight, weight);
        }
    }
    // Without recent records both prices must stay 0; the division below would make the gem price
    // 1.
    if (recent.empty()) return recent;
    cashPrice = DivideOrZero(cashTotal, cashWeight);
    gemPrice = DivideOrZero(gemTotal, gemWeight);
    return recent;
}

int32_t Formulas::PlayableStoreSellCount(int32_t droppingWeight) { return std::max(droppingWeight / 100, 1); }

bool Formulas::IsTenantGivingAdditionalReward(int64_t happiness, RarityType building, RarityType tenant,
                                              int32_t divisionCount, SeededRandom& random) {
    // A fifth of the chance to extend: 54 becomes 10.8 %. Each check draws one number, so the
    // order of the checks matters to whoever shares the seed.
    return TenantChance(happiness, building, tenant, divisionCount) / 5 > random.NextDouble() * 100;
}
bool Formulas::IsTenantAutoExtend(int64_t happiness, RarityType building, RarityType tenant, int32_t divisionCount,
                                  SeededRandom& random) {
    return TenantChance(happiness, building, tenant, divisionCount) > random.NextDouble() * 100;
}

int32_t Formulas::PullBack(double seconds, double value, int64_t& wholeValue) {
    wholeValue = RoundDown<int64_t>(value);
    // 2.5 units in 100 seconds give 2 whole units and 80 seconds; the other 20 belong to the
    // unfinished unit. A value of 0 would divide by 0.
    return value == 0 ? 0 : Truncate<int32_t>(double(wholeValue) / value * seconds);
}

int32_t Formulas::RechargedPowerFromLastUsageToNow(const RuleContext& context, int32_t capacity,
                                                   const ZVUserDrone& drone, UtcTime& chargedTo) {
    const UtcTime lastUsage = drone.lastUsageDate.Time();
    const double seconds = SecondsBetween(lastUsage, context.UtcNow());
    chargedTo = context.UtcNow();
    if (seconds <= 0) return drone.lastUsageRemainingBattery;
    const auto& config = context.Config().droneConfig;
    // Charge grows evenly and stops at one full battery: capacity 10, a period of 1000 seconds and
    // 250 seconds passed give 2.5. Without a drone config the quotient is infinite and the min
    // turns it into a full charge.
    const double gained = std::min(seconds / (config ? config->fullRechargePeriodInSeconds : 0), 1.0) * capacity;
    if (gained + drone.lastUsageRemainingBattery > capacity) return capacity;
    int64_t whole = 0;
    // Only the seconds of whole charges are used up. In the example 2 charges take 200 seconds,
    // and the 50 left count towards the next one if the caller keeps chargedTo as the new start.
    chargedTo = lastUsage + std::chrono::seconds(PullBack(seconds, gained, whole));
    return WrapAdd(drone.lastUsageRemainingBattery, int32_t(whole));
}

UtcTime Formulas::TruckDeliveryArrivalTime(const RuleContext& context, const ZVLocation& from, const ZVLocation& to,
                                           double speed, int32_t baseDurationInMinutes, double playableRadius) {
    return TruckDeliveryArrivalTime(context, PlaceHelper::DistanceBetween(from.lat, from.lng, to.lat, to.lng), speed,
                                    baseDurationInMinutes, playableRadius);
}

UtcTime Formulas::TruckDeliveryArrivalTime(const RuleContext& context, double distance, double speed,
                                           int32_t baseDurationInMinutes, double playableRadius) {
    // Inside the playable radius the truck is there at once, without even the base duration.
    if (distance < playableRadius) return context.UtcNow();
    constexpr double century = 100.0 * 365 * 24 * 60;  // a truck that does not move arrives then
    // The speed is in degrees per minute: 0.6 degrees at 0.02 take 30 minutes, plus the base
    // duration. A speed of 0 gives infinity, which must be limited before the conversion to whole
    // milliseconds.
    const double minutes = std::clamp(distance / speed + baseDurationInMinutes, -century, century);
    return context.UtcNow() + milliseconds(Truncate<int64_t>(minutes * 60000));
}

}  // namespace game
