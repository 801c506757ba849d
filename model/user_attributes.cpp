// The player's own values in design strings. The other names, of items and unlocks, are in user_requirements.cpp.
#include "base/numbers.h"
#include "base/texts.h"
#include "design/default_config.h"
#include "design/formulas.h"
#include "model/rule_context.h"
#include "model/user.h"
#include "model/user_ability.h"
#include "model/user_audits.h"

namespace game {
namespace {

/// `first`, any blanks, `second`.
std::string ReplacedPair(std::string_view text, std::string_view first, std::string_view second, std::string_view by) {
    std::string result;
    size_t from = 0;
    for (size_t at = text.find(first); at != text.npos; at = text.find(first, at + 1)) {
        const size_t behind = text.find_first_not_of(' ', at + first.size());
        if (behind == text.npos || !text.substr(behind).starts_with(second)) continue;
        result.append(text, from, at - from).append(by);
        from = behind + second.size();
        at = from - 1;
    }
    return result.append(text, from);
}

}  // namespace

std::string ZVUser::ReplaceUserAttributes(const RuleContext& context, std::string_view text) const {
    std::string result = Replaced(text, "userlevel", std::to_string(Level()));
    if (result.find("availablespace") != result.npos)
        result = Replaced(result, "availablespace",
                          userAbility ? std::to_string(userAbility->inventoryCapacity - UsedInventorySpace(context)) : "");
    result = Replaced(result, "dailybasicrental", std::to_string(dailyBasicRental));
    if (result.find("taxrate") != result.npos) {
        const int64_t income = dailyResetData ? dailyResetData->dailyInCome : 0;
        const double rate = Formulas::GetCurrentTierFromTieredList(income, context.Config().dailyIncomeTaxTiers);
        result = Replaced(result, "taxrate", PlainDecimal(rate));
    }
    result = ReplacedPair(result, "gender", "==", std::to_string(int32_t(genderType)) + "==");
    return ReplacedPair(ReplacedPair(result, "==", "male", "==1"), "==", "female", "==2");
}

}  // namespace game
