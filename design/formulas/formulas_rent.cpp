// What rooms earn.
#include <algorithm>

#include "base/numbers.h"
#include "design/designs.h"
#include "design/expressions/numeric_expression.h"
#include "design/formulas/formulas.h"
#include "design/formulas/tiers.h"
#include "design/spirits.h"
#include "design/tables/building_design.h"
#include "design/tables/tenant_design.h"
#include "model/division/division.h"
#include "model/division/room_formula.h"
#include "model/division/tenants.h"
#include "model/rule_context.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace game {

using namespace std::chrono;

namespace {

// Works out what rooms earn, from the rent of one day to the amount that can be collected at a
// moment and the value of a room. PlainDailyRent evaluates the building's rent expression,
// DailyRentalValueOf adds boosts and improvements, and both collecting and valuing build on that.
// Methods hand out a reward object through a reference and return a number or date beside it.
// RentalOf changes neither the room nor the player, so the caller has to store the returned date
// for the same time not to be paid twice.
constexpr int32_t divisionDesignDataIssue = 20;

// PlainDailyRent uses the calculator without a check, so its callers ask this first.
bool EarnsRent(const ZVBuildingDesign* design) {
    return design && design->rentalCalculator && !design->rentalCalculator->rentalString.empty();
}

// The rent of a day before any boost.
int64_t PlainDailyRent(const RuleContext& context, const ZVDivision& division, const ZVBuildingDesign& design) {
    const ZVRentalCalculator& rent = *design.rentalCalculator;
    // The parsed expression counts only while it still matches the text. Otherwise the symbols are
    // replaced in the text and it is evaluated anew, so a changed rent string takes effect.
    if (rent.parsedRental && rent.parsedRental->Source() == rent.rentalString.str())
        return Truncate<int64_t>(rent.parsedRental->ValueFor(context, division));
    return Truncate<int64_t>(ExpressionParser::Eval(division.ReplacePredefinedSymbol(context, rent.rentalString)));
}

// Holds a cash entry of 0, unlike NoReward below, whose list is present but has no entries.
Ref<CostRewardObject> NoCash() {
    auto reward = std::make_shared<CostRewardObject>();
    reward->SetCount("cash", 0);
    return reward;
}

Ref<CostRewardObject> NoReward() {
    auto reward = std::make_shared<CostRewardObject>();
    reward->allItems = Empty;
    return reward;
}

}  // namespace

Ref<CostRewardObject> Formulas::GenerateCashRewardObject(const ZVBuildingDesign& design, int64_t value) {
    auto reward = std::make_shared<CostRewardObject>();
    // Rent need not be cash: the building's calculator names what is paid, and cash is only the
    // fallback without a calculator.
    reward->SetCount(design.rentalCalculator ? design.rentalCalculator->rentalObjectDesignId : Text("cash"), value);
    return reward;
}

double Formulas::DailyRentalValueOf(const RuleContext& context, const ZVDivision& division,
                                    const ZVBuildingDesign* design, Ref<CostRewardObject>& reward, int32_t modifier) {
    if (!EarnsRent(design)) {
        reward = NoCash();
        return 0;
    }
    reward = GenerateCashRewardObject(*design, PlainDailyRent(context, division, *design));
    // One after the other, since each cuts off its fraction.
    reward = Multiply(reward, division.boostedModifier);
    // The modifier is a factor of the caller, 1 for collecting and 20 for valuing. With a rent of
    // 15 and a boost of 1.5 the value is already 22 here, so times 20 it is 440, not 450.
    reward = Multiply(reward, modifier);
    reward = Multiply(reward, division.GetImprovementBenefitModifier(ImprovementType::RentalIncrease));
    return double(reward->Cash());
}

double Formulas::GetDailyRentalWithoutImprovementsValueOf(const RuleContext& context, const ZVDivision& division,
                                                          const ZVBuildingDesign* design,
                                                          Ref<CostRewardObject>& reward) {
    if (!EarnsRent(design)) {
        reward = NoCash();
        return 0;
    }
    // Works on a copy, since the room itself must keep its improvements. The boost is not
    // multiplied in here either.
    const auto plain = Clone(division);
    plain->improvementDesignIds = {};
    // Clearing the ids is not enough: the benefits derived from them have to be computed again
    // before the rent expression reads the room.
    plain->CalculateImprovementBenefit(context);
    reward = GenerateCashRewardObject(*design, PlainDailyRent(context, *plain, *design));
    return double(reward->Cash());
}

UtcTime Formulas::RentalOf(const RuleContext& context, const ZVDivision& division, UtcTime collectDate,
                           const ZVSingleUserTenant* tenant, const List<ZVSpiritOnUser>& spirits,
                           Ref<CostRewardObject>& reward) {
    // Set first, so that each early return below leaves the caller an empty reward and not the old
    // one.
    reward = NoReward();
    // An empty room returns the collection date itself, so its time without a tenant is not paid
    // later.
    if (division.tenantDesignId.empty()) return collectDate;
    // Rent stops on the day the tenant leaves, however late it is collected.
    collectDate = std::min(collectDate, division.tenantLeavingDate.Time());
    const auto design = context.GetDesigns().buildings.FindById(division.buildingDesignId);
    if (!design) {
        context.Report({"Building design not found", divisionDesignDataIssue});
        return context.UtcNow();
    }
    const UtcTime last = division.lastCollectionDate.Time();
    // With no rent, or a moment before the last collection, the date stays as it was and never
    // moves back.
    if (!EarnsRent(design.get()) || collectDate < last) return last;

    const milliseconds total = collectDate - last;
    // The room holds rent for a limited time only; time beyond it earns nothing.
    const milliseconds held = std::min<milliseconds>(total, seconds(design->rentHoldingCapacityInSeconds));
    const double counted = duration<double>(held).count();
    const auto tenantDesign = context.GetDesigns().tenants.FindById(division.tenantDesignId);
    const ZVSingleUserTenant unknown;
    const double modifier =
        tenantDesign ? tenantDesign->TenantRentalModifier(context, division, tenant ? *tenant : unknown) : 1;
    Ref<CostRewardObject> unused;
    // Only the number is needed. The daily reward is dropped, because the real one is made from
    // the whole units below.
    const double daily = DailyRentalValueOf(context, division, design.get(), unused, 1);
    int64_t whole = 0;
    // With 1000 a day, modifier 1 and 1000 seconds counted, 11.57 are earned: 11 are paid and they
    // took 950 seconds. If 5000 seconds had passed, the new date is 4000 + 950 after the last one,
    // so 50 seconds still count next time.
    const int32_t paidSeconds = PullBack(counted, daily * (modifier * (counted / SecondsOfDay)), whole);
    reward = GenerateCashRewardObject(*design, whole);
    // Spirits raise the reward after the seconds are settled, so their bonus does not shift the
    // collection date.
    SpiritHelper::IncreaseRental(context, spirits, *reward);
    // What was earned beyond the room's capacity is lost; the fraction of a coin stays for the next time.
    return last + (total - held) + seconds(paidSeconds);
}

UtcTime Formulas::RentalOf(const RuleContext& context, const ZVDivision& division, UtcTime collectDate,
                           Ref<CostRewardObject>& reward) {
    ZVUserTenant* tenants = context.UserTenant();
    // Without a tenant table, a tenant or a record the pointer is null, and the other overload
    // then uses a default tenant. Without a player there are no spirits.
    const auto tenant =
        tenants && !division.tenantDesignId.empty() ? tenants->FindByTenantDesignId(division.tenantDesignId) : nullptr;
    const ZVUser* player = context.CurrentUser();
    return RentalOf(context, division, collectDate, tenant.get(), player ? player->spirits : List<ZVSpiritOnUser>(),
                    reward);
}

double Formulas::CalculateDivisionValue(const RuleContext& context, const ZVDivision& division,
                                        Ref<CostRewardObject>& reward) {
    return CalculateDivisionValue(context, division, division.BuildingDesign(context).get(), reward);
}

double Formulas::CalculateDivisionValue(const RuleContext& context, const ZVDivision& division,
                                        const ZVBuildingDesign* design, Ref<CostRewardObject>& reward) {
    const double rent = DailyRentalValueOf(context, division, design, reward, 20);  // of twenty days
    const auto& size = division.placeSize;
    // Without a size or a room card the price is 0 and the rent alone decides the value.
    const int64_t price = size && division.roomCard
                              ? BasePriceFor(context, size->width, size->height, size->length, division.roomCard->floor,
                                             division.placeDivisionPerFloor)
                              : 0;
    // Eight times the holding time, at most a day, is the share of a day that counts. 5400 seconds
    // make 43200, so half: a rent of 900 a day is worth 900 * 20 * 0.5 = 9000.
    const int32_t held = design ? WrapMultiply(design->rentHoldingCapacityInSeconds, 8) : 0;
    const double partOfDay = double(std::min(SecondsOfDay, held)) / SecondsOfDay;
    // The reward carries the rent part only. The result may be higher, since the base price is its
    // lower bound.
    reward = Multiply(reward, partOfDay);
    return std::max(rent * partOfDay, double(price));
}

int64_t Formulas::UserDailyBasicRental(const RuleContext& context, const Divisions& divisions) {
    int64_t sum = 0;
    for (const auto& division : divisions) {
        Ref<CostRewardObject> reward;
        CalculateDivisionValue(context, *division, reward);
        // Uses the reward and not the returned value, so base prices stay out of the sum. Dividing
        // by 20 undoes the twenty days, but the share of the day remains: the room above adds 450,
        // not 900.
        sum = WrapAdd(sum, Divide(reward, 20.0)->Cash());
    }
    return sum;
}

int64_t Formulas::UserDivisionsScore(const RuleContext& context, const Divisions& divisions) {
    int64_t sum = 0;
    for (const auto& division : divisions) sum = WrapAdd(sum, division->DivisionScore(context));
    return sum;
}

}  // namespace game
