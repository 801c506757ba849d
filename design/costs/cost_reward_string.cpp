/*
 * Turns a text of statements joined by "&&" into one CostRewardObject. ExtractFromString puts the
 * player's values in place of their names, and ReadStatements then splits the text, has
 * StatementReader read each statement into an object of its own and merges these in order.
 * SetReward picks the field that a kind belongs to, with the tables at the top as its guide. What
 * cannot be read goes to the ErrorReport passed along, and reading goes on with the next
 * statement.
 */
#include "design/costs/cost_reward_string.h"

#include "base/numbers.h"
#include "base/texts.h"
#include "design/expressions/numeric_expression.h"
#include "design/names/vocabulary.h"
#include "design/tables/tenant_design.h"
#include "model/division/tenants.h"
#include "model/rule_context.h"
#include "model/user/user.h"
#include "model/user/user_ability.h"

namespace game {
namespace {

namespace Names = ExpressionStringHelper::UserPredefinedVariableNames;

constexpr size_t mostStatements = 1000;  // each is looked for among those before it

// Kinds that are item ids themselves: "cash=10" adds the item "cash". Savings is not among them,
// so "savings=10" is reported as unknown.
constexpr std::string_view currencies[] = {Names::Cash, Names::Xp, Names::Gem, Names::ResearchPoint, Names::Influence};

// Each kind with the list that takes its id. The number plays no part, so "unlock(cosmetic:c)=0"
// unlocks c as well.
constexpr struct {
    std::string_view kind;
    List<Text> CostRewardObject::* ids;
} idKinds[] = {
    {"building", &CostRewardObject::unlockedBuildingDesignIds},
    {"research", &CostRewardObject::unlockedResearchDesignIds},
    {"cosmetic", &CostRewardObject::unlockedCosmeticDesignIds},
    {"mission", &CostRewardObject::finishedStoryLineMissionDesignIds},
    {"spirit", &CostRewardObject::spiritDesignIds},
};
constexpr struct {
    std::string_view kind;
    int32_t ZVUserAbility::* capacity;
} capacityKinds[] = {
    {Names::InventoryCapacity, &ZVUserAbility::inventoryCapacity},
    {Names::BuildingCapacity, &ZVUserAbility::buildingCapacity},
    {Names::DroneBatteryCapacity, &ZVUserAbility::droneBatteryCapacity},
};
// Rates keep their fraction, whereas the capacities above are rounded down to whole numbers.
constexpr struct {
    std::string_view kind;
    double ZVUserAbility::* rate;
} rateKinds[] = {
    {Names::TenantDurationModifier, &ZVUserAbility::tenantDurationModifier},
    {Names::SetBankInterest, &ZVUserAbility::bankInterestRatePerDay},
};

// Rounds down rather than towards 0 and stays within 32 bits: -2.5 gives -3, and 5000000000 gives
// 2147483647.
void AddItem(CostRewardObject& reward, const Text& id, double count) {
    reward.allItems.Edit().push_back(std::make_shared<CostRewardItem>(id, RoundDown<int32_t>(count)));
}

// Whether the kind is known. Only the field of the kind is set.
bool SetReward(CostRewardObject& reward, std::string_view kind, const Text& id, double number) {
    for (const std::string_view currency : currencies)
        if (kind == currency) {
            AddItem(reward, currency, number);
            return true;
        }
    if (kind == "useritem") {
        AddItem(reward, id, number);
        return true;
    }
    for (const auto& [known, ids] : idKinds)
        if (kind == known) {
            (reward.*ids).Edit().push_back(id);
            return true;
        }
    if (kind == "tenant") {
        auto change = std::make_shared<TenantHappinessReward>();
        change->tenantDesignId = id;
        change->happiness = RoundDown<int32_t>(number);
        reward.tenantHappinessRewards.Edit().push_back(change);
        return true;
    }
    // Goes into the reward only once a kind matches, so an unknown kind leaves no ability change
    // behind.
    auto ability = std::make_shared<ZVUserAbility>();
    for (const auto& [known, capacity] : capacityKinds)
        if (kind == known) {
            (*ability).*capacity = RoundDown<int32_t>(number);
            reward.userAbilityDelta = ability;
            return true;
        }
    for (const auto& [known, rate] : rateKinds)
        if (kind == known) {
            (*ability).*rate = number;
            reward.userAbilityDelta = ability;
            return true;
        }
    return false;
}

// Reads single statements.
class StatementReader {
public:
    explicit StatementReader(const ErrorReport& report) : report_(report) {}

    void ExtractOneSubStatement(std::string_view statement, CostRewardObject& reward) const {
        // Lower case and without blanks, ids included; shown keeps the spelling for the reports.
        const std::string text = Lowered(Replaced(Trimmed(statement), " ", "")), shown(statement);
        for (const std::string_view keyword : {"count", "unlock", "happiness", "finished"})
            if (text.starts_with(keyword)) return ExtractInnerValues(text, keyword, reward);
        const auto sides = Split(text, "=");
        if (sides.size() < 2) return Fail("Invalid cost/reward sub-statement in (" + shown + ")");
        // Reported, yet still read with the second part: "cash=1=2" adds 1 cash.
        if (sides.size() > 2) Fail("Invalid requirement string " + shown);
        ExtractComplexCostReward(sides[0], {}, CalculateNumber(sides[1], shown), reward);
    }

private:
    // "count(useritem:sofa)=2". Which keyword it is makes no difference.
    void ExtractInnerValues(const std::string& text, std::string_view keyword, CostRewardObject& reward) const {
        const auto sides = Split(text, "=");
        // Without "=" the number is 1, the comparison's true turned into a double; with more than
        // one "=" it is 0.
        const double number = sides.size() == 2 ? CalculateNumber(sides[1], text) : sides.size() == 1;
        if (sides.size() > 2) Fail("Invalid value for " + text);
        const std::string inner = Replaced(Replaced(Replaced(Trimmed(sides[0]), keyword, ""), "(", ""), ")", "");
        const auto parts = Split(inner, ":");
        if (parts.size() != 2)
            Fail("Invalid cost/reward sub-statement in '" + std::string(keyword) + "'(" + text + ")");
        // Rounded here already, so that even a rate given in brackets gets a whole number. A third
        // part is reported but otherwise ignored, and without a colon nothing is added.
        if (parts.size() > 1) ExtractComplexCostReward(parts[0], parts[1], RoundDown<int32_t>(number), reward);
    }

    void ExtractComplexCostReward(std::string_view kind, const Text& id, double number,
                                  CostRewardObject& reward) const {
        kind = Trimmed(kind);
        if (SetReward(reward, kind, id, number)) return;
        if (kind == "achievement" || kind == "userlevel") Fail("The method or operation is not implemented.");
        else Fail("Unknown cost reward string type " + std::string(kind));
    }

    // A formula that cannot be evaluated counts as 0 after the report, so "cash=2*-3" still adds a
    // cash item with a count of 0.
    double CalculateNumber(std::string_view formula, const std::string& statement) const {
        try {
            return ExpressionParser::Eval(formula);
        } catch (const ExpressionError& error) {
            Fail("Invalid value for " + statement + "(" + error.what() + ")");
            return 0;
        }
    }

    void Fail(std::string message) const { report_({std::move(message)}); }

    // Only a reference: the report must outlive the reader.
    const ErrorReport& report_;
};

Ref<CostRewardObject> ReadFor(const RuleContext& context, std::string_view text) {
    return CostRewardStringHelper::ReadStatements(text, [&](const RuleError& error) { context.Report(error); });
}

}  // namespace

Ref<CostRewardObject> CostRewardStringHelper::ReadStatements(std::string_view text, const ErrorReport& report) {
    auto reward = std::make_shared<CostRewardObject>();
    // Present though empty, so that a text without items does not give an absent list.
    reward->allItems = Empty;
    if (text.empty()) return reward;
    const StatementReader reader(report);
    const auto statements = Split(Trimmed(text), "&&");
    // Over the limit, nothing at all is read, not even the first 1000.
    if (statements.size() > mostStatements) {
        report({"Too many cost/reward statements"});
        return reward;
    }
    for (const std::string_view statement : statements) {
        // A fresh object for each, as Merge does the adding up: "xp=10&&xp=5" ends as one xp item
        // of 15.
        CostRewardObject one;
        reader.ExtractOneSubStatement(statement, one);
        reward->Merge(one);
    }
    return reward;
}

Ref<CostRewardObject> CostRewardStringHelper::ExtractFromString(const RuleContext& context, std::string_view text,
                                                                const ZVUser* player) {
    return ReadFor(context, player && !text.empty() ? player->ReplaceUserAttributes(context, text) : std::string(text));
}

Ref<CostRewardObject> CostRewardStringHelper::ExtractFromString(const RuleContext& context, std::string_view text) {
    return ExtractFromString(context, text, context.CurrentUser());
}

std::string ZVExtensions::CollateCostRewardStrings(const List<ZVTenantAdditionReward>& rewards) {
    std::string all;
    // An empty string is left out, since a bare " && " would make an empty statement, which is
    // reported.
    for (const auto& reward : rewards)
        if (!reward->rewardString.empty()) all += (all.empty() ? "" : " && ") + reward->rewardString.str();
    return all;
}

}  // namespace game
