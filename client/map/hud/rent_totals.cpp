#include "client/map/hud/rent_totals.h"

#include "design/formulas/formulas.h"

namespace client {

using namespace game;

void RentTotals::Add(const RuleContext& rules, const std::vector<Ref<ZVDivision>>& rooms) {
    waiting += CountOf(ZVDivisionExtensions::TotalRent(rules, rooms));
    daily += CountOf(ZVDivisionExtensions::TotalDailyRent(rules, rooms));
    for (const auto& room : rooms) {
        Ref<CostRewardObject> rent;
        if (room->HasTenant()) Formulas::RentalOf(rules, *room, room->tenantLeavingDate.Time(), rent);
        most += CountOf(rent);
    }
}

}  // namespace client
