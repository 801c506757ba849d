// Any text is a cost or reward: what makes no sense is reported, nothing is thrown, and the value can be worked with.
#include "design/costs/cost_reward_string.h"
#include "model/testing/fuzzing.h"

using namespace game;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static const Landlord context;
    context.reports.clear();
    const std::string_view text = AsText(data, size);
    const auto plain = CostRewardStringHelper::ExtractFromString(context, text);
    const auto ofRoom = CostRewardStringHelper::ExtractFromString(context, text, *context.room);
    const auto ofTenant = CostRewardStringHelper::ExtractFromString(
        context, text, *context.tenants->tenants.begin()->second, *context.room);

    Require(Subtract(plain, plain)->GetCostRewardItemCount() == 0);
    ofRoom->Merge(*ofTenant);
    ofRoom->MultiplyHappiness(1e12);
    Divide(Multiply(ofRoom, 1e15), 0)->ToString(context);
    ofRoom->Value(context);
    ofRoom->RemoveItemsThatTakeSpace(context);
    return 0;
}
