#include "design/tables/uber_job_design.h"

#include <cmath>

#include "design/costs/cost_reward_string.h"
#include "model/rule_context.h"

namespace game {

double ZVUberJobDesign::TotalDistance() const {
    return (pickupPoint ? pickupPoint->distanceToPreviousStop : 0) +
           (deliverPoint ? deliverPoint->distanceToPreviousStop : 0);
}

double ZVUberJobDesign::TotalTime() const {
    switch (uberJobType) {
        case UberJobType::Bike:
        case UberJobType::Scooter: return std::ceil(TotalDistance() * 4);
        case UberJobType::Car: return std::ceil(TotalDistance());
        default: return std::ceil(TotalDistance() * 12);
    }
}

Ref<CostRewardObject> ZVUberJobDesign::Reward(const RuleContext& context) const {
    return CostRewardStringHelper::ExtractFromString(context, rewardString);
}

}  // namespace game
