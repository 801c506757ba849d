#include "design/spirits.h"

#include "base/numbers.h"
#include "design/costs/cost_reward.h"
#include "design/designs.h"
#include "design/names/vocabulary.h"
#include "design/tables/spirit_design.h"
#include "model/rule_context.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace game {

double SpiritHelper::GetRate(const RuleContext& context, const List<ZVSpiritOnUser>& spirits, SpiritType type) {
    double rate = 1;
    for (const auto& spirit : spirits) {
        if (!spirit || spirit->expiredDate.Time() < context.UtcNow()) continue;
        const auto design = context.GetDesigns().spirits.FindById(spirit->spiritDesignId);
        if (!design) {
            context.Report({"Spirit design not found"});
            return 1;
        }
        if (design->spiritType == type) rate *= design->argument;
    }
    return rate;
}

void SpiritHelper::IncreaseRental(const RuleContext& context, const List<ZVSpiritOnUser>& spirits,
                                  CostRewardObject& rental) {
    if (spirits.IsAbsent() || !rental.HasItems()) return;
    const double rate = GetRate(context, spirits, SpiritType::RentalModifier);
    for (const auto& item : rental.allItems)
        if (item) item->count = RoundDown<int64_t>(rate * double(item->count));
}

int64_t SpiritHelper::IncreaseRental(const RuleContext& context, const List<ZVSpiritOnUser>& spirits, int64_t rental) {
    if (spirits.IsAbsent()) return rental;
    return RoundDown<int64_t>(GetRate(context, spirits, SpiritType::RentalModifier) * double(rental));
}

int64_t SpiritHelper::ReducePurchase(const RuleContext& context, const List<ZVSpiritOnUser>& spirits, int64_t price) {
    if (spirits.IsAbsent()) return price;
    return RoundDown<int64_t>(GetRate(context, spirits, SpiritType::PurchaseCostModifier) * double(price));
}

Ref<ZVUserDrone> SpiritHelper::TryInfinityDroneBattery(const ZVUser& player) {
    for (const auto& spirit : player.spirits)
        if (spirit && std::string_view(spirit->spiritDesignId) == SpiritSpecialDesignIds::InfinityDroneBattery)
            return player.userDrone ? player.userDrone : std::make_shared<ZVUserDrone>();
    return nullptr;
}

}  // namespace game
