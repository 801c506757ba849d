// What a room brings and costs: boosts by neighbours, the tenant's happiness, prices, and rent that waits.
#include <algorithm>
#include <cmath>

#include "base/numbers.h"
#include "base/texts.h"
#include "design/costs/cost_reward.h"
#include "design/costs/cost_reward_string.h"
#include "design/expressions/numeric_expression.h"
#include "design/formulas/formulas.h"
#include "design/names/place_helper.h"
#include "design/names/vocabulary.h"
#include "design/tables/building_design.h"
#include "design/tables/tenant_design.h"
#include "model/division/division.h"
#include "model/division/tenants.h"
#include "model/lists.h"
#include "model/rule_context.h"
#include "model/user/user.h"

namespace game {
namespace {

// A boost that moves by less than this counts as unchanged in BoostUpdate.
constexpr double leastBoostChange = 0.0001;

// A room whose building design is not found has no tags.
bool HasTag(const RuleContext& context, const ZVDivision& room, std::string_view tag) {
    const auto design = room.BuildingDesign(context);
    return design && design->HasDesignTag(tag);
}

std::vector<Ref<ZVDivision>> OfBoostingKind(const RuleContext& context, const ZVBuildingDesign& boosted,
                                            const std::vector<Ref<ZVDivision>>& rooms) {
    // Holds a tag or a building design id, depending on boostByType; an unknown type throws
    // instead of boosting nothing.
    const Text& kind = boosted.boostArgument;
    switch (boosted.boostByType) {
        case BoostByType::ByTag:
            return Select(rooms, [&](const ZVDivision& room) { return HasTag(context, room, kind); });
        case BoostByType::ByBuildingDesignId:
            return Select(rooms, [&](const ZVDivision& room) { return room.buildingDesignId == kind; });
        default: throw RequestProcessException({"Unknown boostByType"});
    }
}

// Rooms with a blank street name are not neighbours, even of each other. The suburb must match
// too, as one street name can occur in several.
bool IsInSameStreet(const ZVDivision& a, const ZVDivision& b) {
    return a.address && b.address && !b.address->streetName.empty() && b.address->streetName == a.address->streetName &&
           b.address->suburb == a.address->suburb;
}

bool IsInBoostRange(const ZVBuildingDesign& boosted, const ZVDivision& room, const ZVDivision& other) {
    // Range types other than StreetName are measured by distance.
    if (boosted.boostRangeType == BoostRangeType::StreetName) return IsInSameStreet(room, other);
    // A neighbour exactly at the radius is outside, and so is one without a location.
    return room.location && other.location && other.location->DistanceTo(*room.location) < boosted.boostRadius;
}

// Serves both happiness methods: the pointer to member says which of the tenant's formulas to
// read. No tenant or an empty formula gives 0.
int32_t Happiness(const RuleContext& context, const ZVDivision& division, const Text ZVTenantDesign::* formula) {
    const auto tenant = division.TenantDesign(context);
    if (!tenant || ((*tenant).*formula).empty()) return 0;
    // The room's values must be put in before Eval, which gets nothing but the text. A result of
    // 2.9 counts as 2.
    return RoundDown<int32_t>(ExpressionParser::Eval(division.ReplacePredefinedSymbol(context, (*tenant).*formula)));
}

}  // namespace

// Returns true when a new modifier was stored, so the caller can tell whether the room has
// changed.
bool ZVDivision::BoostUpdate(const RuleContext& context, const std::vector<Ref<ZVDivision>>& allPlayerDivisions) {
    const auto design = BuildingDesign(context);
    // Without a boost formula the stored modifier is left as it was.
    if (!design || design->boostString.empty()) return false;
    const auto alike = OfBoostingKind(context, *design, allPlayerDivisions);
    const auto count = std::count_if(alike.begin(), alike.end(), [&](const auto& other) {
        // The list holds all the player's rooms, so this one must be left out or it would boost
        // itself.
        return other->divisionId != divisionId && IsInBoostRange(*design, *this, *other);
    });
    // The number of neighbours is put in here, because ReplacePredefinedSymbol sees this room
    // alone. With three in range, a formula of a tenth for each gives 0.3.
    const auto formula =
        Replaced(Lowered(design->boostString),
                 ExpressionStringHelper::DivisionPredefinedVariableNames::BoostDivisionCount, std::to_string(count));
    const double modifier = ExpressionParser::Eval(ReplacePredefinedSymbol(context, formula));
    // Compared with the modifier last stored, so small steps add up: from 1.0, a move to 1.00006
    // is passed over, but a further one to 1.00012 is stored.
    if (std::abs(boostedModifier - modifier) < leastBoostChange) return false;
    boostedModifier = modifier;
    return true;
}

int32_t ZVDivision::HappinessToReduceIfFired(const RuleContext& context) const {
    return Happiness(context, *this, &ZVTenantDesign::happinessCostStringToReduceIfFired);
}

int32_t ZVDivision::HappinessToGiveIfFinished(const RuleContext& context) const {
    return Happiness(context, *this, &ZVTenantDesign::happinessRewardStringToGiveIfFinished);
}

// The two references are handed on to the sale price formula, so the caller gets the duties beside
// the price. The price depends on the current user, the rooms that user has and the distance to
// the player.
int64_t ZVDivision::PriceForUser(const RuleContext& context, int64_t& locationDistanceDuty,
                                 int64_t& stampDutyForUser) const {
    return Formulas::SalePriceFor(context, *this, context.CurrentUser(), context.CurrentUserDivisions(),
                                  MetresToPlayer(context, location.get()), locationDistanceDuty, stampDutyForUser);
}

bool ZVDivision::IsRentalReachMaximum(const RuleContext& context) const {
    const auto design = BuildingDesign(context);
    // Seconds with their fraction, to be compared with a capacity in seconds.
    const std::chrono::duration<double> waiting = context.UtcNow() - lastCollectionDate.Time();
    // Rent stops growing for two reasons: the capacity is reached, to the second, or the tenant's
    // date has passed. Without a building design only the date decides.
    return (design && waiting.count() >= design->rentHoldingCapacityInSeconds) ||
           tenantLeavingDate.Time() < context.UtcNow();
}

int64_t ZVDivision::DivisionScore(const RuleContext& context) const {
    // The formula fills a breakdown in any case; here it is dropped and the value, cut to a whole
    // number, is kept.
    Ref<CostRewardObject> breakdown;
    return Truncate<int64_t>(
        Formulas::CalculateDivisionValue(context, *this, BuildingDesign(context).get(), breakdown));
}

Ref<CostRewardObject> ZVDivision::DivisionScoreCostRewardObject(const RuleContext& context) const {
    // The same calculation as DivisionScore, but here the breakdown is kept and the value dropped.
    Ref<CostRewardObject> breakdown;
    Formulas::CalculateDivisionValue(context, *this, BuildingDesign(context).get(), breakdown);
    return breakdown;
}

Ref<CostRewardObject> ZVDivision::DivisionScoreCostRewardObjectForDesign(const RuleContext& context,
                                                                         const ZVBuildingDesign& design) const {
    Ref<CostRewardObject> breakdown;
    // Values the room as if it had been built to the given design; the room itself does not
    // change.
    Formulas::CalculateDivisionValue(context, *this, &design, breakdown);
    return breakdown;
}

Ref<CostRewardObject> ZVDivisionExtensions::TotalDailyRent(const RuleContext& context,
                                                           const std::vector<Ref<ZVDivision>>& divisions) {
    // Begins with an object of its own, so an empty list gives an empty total and not null.
    auto total = std::make_shared<CostRewardObject>();
    for (const auto& division : divisions) {
        // Null entries are skipped, but rooms without a tenant count, unlike in TotalRent.
        if (!division) continue;
        Ref<CostRewardObject> rent;
        Formulas::DailyRentalValueOf(context, *division, division->BuildingDesign(context).get(), rent, 1);
        // Rent is null until the formula sets it, so the formula must do so for a room without a
        // design as well.
        total->Merge(*rent);
    }
    return total;
}

Ref<CostRewardObject> ZVDivisionExtensions::TotalRent(const RuleContext& context,
                                                      const std::vector<Ref<ZVDivision>>& divisions) {
    auto total = std::make_shared<CostRewardObject>();
    for (const auto& division : divisions) {
        // Only let rooms have rent waiting, reckoned up to now.
        if (!division || !division->HasTenant()) continue;
        Ref<CostRewardObject> rent;
        Formulas::RentalOf(context, *division, context.UtcNow(), rent);
        total->Merge(*rent);
    }
    return total;
}

int32_t ZVDivisionExtensions::BusinessTypeCount(const RuleContext& context,
                                                const std::vector<Ref<ZVDivision>>& divisions, std::string_view tag) {
    // Goes by the tags of the building designs, not by those of the items in the rooms.
    return int32_t(Select(divisions, [&](const ZVDivision& room) { return HasTag(context, room, tag); }).size());
}

// Gives the detail a reward object from the start, so rewards can be merged into it without a
// check for null.
DivisionRentalDetail::DivisionRentalDetail(Text id) : rewardObject(std::make_shared<CostRewardObject>()) {
    divisionId = std::move(id);
}

Ref<CostRewardObject> DivisionRentalDetail::TenantGiftRewardObject(const RuleContext& context) const {
    return CostRewardStringHelper::ExtractFromString(context, giftRewardString, nullptr);
}

void DivisionRentalDetail::AddSingleUserTenantInfo(const RuleContext& context,
                                                   Ref<ZVSingleUserTenant> updatedSingleUserTenant) {
    // The first tenant info stays: a second one is reported and dropped, whatever it holds.
    if (singleUserTenant)
        return context.Report({"Cannot merge two Rental Detail that have different tenant design id"});
    singleUserTenant = std::move(updatedSingleUserTenant);
}

}  // namespace game
