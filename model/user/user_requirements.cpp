// Requirement and cost strings. All that stands for a value of the player is replaced by the value, blindly and step by
// step; what is left is an expression. The server does the same, so order and odd results are part of the rule.
#include "base/texts.h"
#include "design/config/default_config.h"
#include "design/costs/cost_reward.h"
#include "design/expressions/logic_expression.h"
#include "design/formulas/formulas.h"
#include "design/formulas/tiers.h"
#include "design/names/vocabulary.h"
#include "design/tables/building_design.h"
#include "model/division/division.h"
#include "model/division/tenants.h"
#include "model/lists.h"
#include "model/rule_context.h"
#include "model/statements.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"
#include "model/user/user_items.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

namespace game {
namespace {

namespace Names = ExpressionStringHelper::UserPredefinedVariableNames;

// Finds the value only where the text needs it: some take long.
template <class Value> void Replace(std::string& text, std::string_view symbol, const Value& value) {
    if (text.find(symbol) != text.npos) text = Replaced(text, symbol, value());
}

// "gender   ==" with any number of blanks between.
void ReplaceSpaced(std::string& text, std::string_view before, std::string_view after, const std::string& by) {
    std::string result;
    size_t copied = 0;
    for (size_t at = text.find(before); at != text.npos; at = text.find(before, std::max(at + 1, copied))) {
        const size_t next = text.find_first_not_of(' ', at + before.size());
        if (next == text.npos || text.compare(next, after.size(), after) != 0) continue;
        result.append(text, copied, at - copied).append(by);
        copied = next + after.size();
    }
    if (copied > 0) text = result.append(text, copied);
}

double CurrentTaxRate(const RuleContext& context, const ZVUser& user) {
    const int64_t income = user.dailyResetData ? user.dailyResetData->dailyInCome : 0;
    return Formulas::GetCurrentTierFromTieredList(income, context.Config().dailyIncomeTaxTiers);
}

void ReplaceSpecialItemDesigns(const ZVUser& user, std::string& text) {
    Replace(text, Names::ResearchPoint, [&] { return std::to_string(user.ResearchPoint()); });
    Replace(text, Names::Cash, [&] { return std::to_string(user.Cash()); });
    Replace(text, Names::TradingPoint, [&] { return std::to_string(user.Gem()); });  // gems indeed
    Replace(text, Names::Gem, [&] { return std::to_string(user.Gem()); });
    Replace(text, Names::Influence, [&] { return std::to_string(user.Influence()); });
}

void ReplaceGenderStatements(const ZVUser& user, std::string& text) {
    ReplaceSpaced(text, "gender", "==", std::to_string(int32_t(user.genderType)) + "==");
    ReplaceSpaced(text, "==", "male", "==1");
    ReplaceSpaced(text, "==", "female", "==2");
}

void ReplaceAllStatements(std::string& text, std::string_view keyword, std::string_view by) {
    for (const auto& statement : FindStatements(text, keyword)) text = Replaced(text, statement, by);
}

// "status(task:id)"; throws for any other kind.
void ReplaceStatusStatements(const RuleContext& context, const ZVUser& user, std::string& text) {
    if (user.userTasks.IsAbsent()) return ReplaceAllStatements(text, "status", "0");
    for (const auto& statement : FindStatements(text, "status")) {
        const std::string body = StatementBody(statement, "status");
        const auto parts = Split(body, ":");
        if (parts.size() != 2) context.Report({"Invalid requirement statement in 'status'(" + statement + ")"});
        if (Lowered(parts[0]) != "task") {
            const RuleError error{"Not implemented: " + statement};
            context.Report(error);
            throw RequestProcessException(error);  // no text is left for the later steps
        }
        const auto task = FindFirst(user.userTasks, [id = Lowered(parts[1])](const ZVUserTask& task) {
            return std::string_view(task.taskDesignId) == id;
        });
        text = Replaced(text, statement, std::to_string(task ? int32_t(task->progressStatus) : 0));
    }
}

// What becomes of the whole text when a statement makes no sense.
struct StatementRule {
    std::string keyword;
    std::string_view ifMalformed, ifUnknownKind;
    std::string pattern = {};  // as the report of an unknown kind calls it; empty: that kind is "not implemented"
};

// `valueOf` gives a statement's value from kind, id and the statement itself; nothing for an unknown kind.
template <class ValueOf> void ReplaceStatements(const RuleContext& context, std::string& text,
                                                const StatementRule& rule, const ValueOf& valueOf) {
    for (const auto& statement : FindStatements(text, rule.keyword)) {
        const std::string body = StatementBody(statement, rule.keyword);
        const auto parts = Split(body, ":");
        if (parts.size() != 2) {
            context.Report({"Invalid requirement statement in '" + rule.keyword + "'(" + body + ")"});
            text = rule.ifMalformed;
            return;
        }
        const std::optional<std::string> value = valueOf(Lowered(parts[0]), Lowered(parts[1]), statement);
        if (!value) {
            context.Report({rule.pattern.empty() ? "Not implemented: " + statement
                                                 : "Unknown pattern in '" + rule.pattern + "' (" + body + ")"});
            text = rule.ifUnknownKind;
            return;
        }
        text = Replaced(text, statement, *value);
    }
}

std::string Truth(bool value) { return value ? "1 > 0" : "0 > 1"; }

// The player's lists by kind; null when the kind is unknown.
const List<Text>* UnlockedIds(const RuleContext& context, std::string_view kind) {
    static const List<Text> none;
    const auto idsOf = [](const auto* table, auto ids) { return table ? &(table->*ids) : &none; };
    if (kind == "research") return idsOf(context.UserResearch(), &ZVUserResearch::unlockDesignIds);
    if (kind == "building") return idsOf(context.BuildingDesignUnlocked(), &ZVUserUnlock::unlockDesignIds);
    if (kind == "cosmetic") return idsOf(context.CosmeticDesignUnlocked(), &ZVUserUnlock::unlockDesignIds);
    if (kind == "iap") return idsOf(context.UserIapInfo(), &ZVUserIapInfo::purchasedBundleIds);
    return nullptr;
}

void ReplaceUnlockStatements(const RuleContext& context, std::string& text) {
    const StatementRule rule{"unlock", "0 > 1", " 0 > 1", "unlock"};
    ReplaceStatements(context, text, rule, [&](const auto& kind, const auto& id, const auto&) {
        const List<Text>* ids = UnlockedIds(context, kind);
        return ids ? std::optional(Truth(Contains(*ids, id))) : std::nullopt;
    });
}

void ReplaceCountStatements(const RuleContext& context, const ZVUser& user, std::string& text) {
    const StatementRule rule{"count", "", ""};
    ReplaceStatements(context, text, rule, [&](const auto& kind, const auto& id, const auto& statement) {
        if (kind == "divisionitem" || kind == "tag") return std::optional(statement);  // the room's part
        if (kind != "useritem") return std::optional<std::string>();
        const auto stack = user.GetUserItemByItemDesignId(id);
        return std::optional(std::to_string(stack ? stack->count() : 0));
    });
}

void ReplaceFinishedStatements(const RuleContext& context, std::string& text) {
    const ZVUserStoryline* story = context.UserStoryline();
    if (!story || story->finishedStorylineMissionDesignIds.empty())
        return ReplaceAllStatements(text, "finished", "0 > 1");
    const StatementRule rule{"finished", "0 > 1", " 0 > 1", "mission"};
    ReplaceStatements(context, text, rule, [&](const auto& kind, const auto& id, const auto&) {
        const bool isFinished = Contains(story->finishedStorylineMissionDesignIds, id);
        return kind == "mission" ? std::optional(Truth(isFinished)) : std::nullopt;
    });
}

void ReplaceTenantHappinessStatements(const RuleContext& context, std::string& text) {
    const StatementRule rule{"happiness", "", ""};
    ReplaceStatements(context, text, rule, [&](const auto& kind, const auto& id, const auto&) {
        if (kind != "tenant") return std::optional<std::string>();
        ZVUserTenant* table = context.UserTenant();  // gains a record for a tenant that it does not know
        return std::optional(std::to_string(table ? table->FindByTenantDesignId(id)->happiness : 0));
    });
}

std::string CostAsRequirement(std::string_view costString) {
    return ExpressionStringHelper::CostStringToRequirementString(Lowered(costString));
}

}  // namespace

std::string ZVUser::ReplaceUserAttributes(const RuleContext& context, std::string_view requirementString) const {
    std::string text(requirementString);
    Replace(text, Names::UserLevel, [&] { return std::to_string(Level()); });
    Replace(text, Names::AvailableInventorySpace, [&] {
        if (!userAbility) return std::string();
        return std::to_string(std::max(WrapSubtract(userAbility->inventoryCapacity, UsedInventorySpace(context)), 0));
    });
    Replace(text, Names::DailyBasicRental, [&] { return std::to_string(dailyBasicRental); });
    Replace(text, Names::TaxRate, [&] { return PlainDecimal(CurrentTaxRate(context, *this)); });
    ReplaceGenderStatements(*this, text);
    return text;
}

std::string ZVUser::ReplacePredefinedSymbol(const RuleContext& context, std::string_view requirementString) const {
    std::string text = Lowered(requirementString);
    ReplaceSpecialItemDesigns(*this, text);
    text = ReplaceUserAttributes(context, text);
    ReplaceStatusStatements(context, *this, text);
    ReplaceUnlockStatements(context, text);
    ReplaceCountStatements(context, *this, text);
    ReplaceFinishedStatements(context, text);
    ReplaceTenantHappinessStatements(context, text);
    return text;
}

bool ZVUser::IsMeetRequirement(const RuleContext& context, std::string_view requirementString,
                               const ZVDivision* division) const {
    if (requirementString.empty()) return true;
    const std::string text(division ? division->ReplaceBasicData(context, requirementString) : requirementString);
    return LogicExpressionParser::Parser().Parse(ReplacePredefinedSymbol(context, text)).GetResult();
}

bool ZVUser::HasEnoughResourceToUpgrade(const RuleContext& context, const ZVDivision& division,
                                        const ZVBuildingDesign& buildingDesign) const {
    return IsMeetRequirement(context, CostAsRequirement(buildingDesign.upgradeCostString), &division);
}

bool ZVUser::HasEnoughResources(const RuleContext& context, std::string_view costString) const {
    return IsMeetRequirement(context, CostAsRequirement(costString));
}

bool ZVUser::HasEnoughResources(const RuleContext& context, const Ref<const CostRewardObject>& cost) const {
    return !cost || std::all_of(cost->allItems.begin(), cost->allItems.end(),
                                [&](const auto& item) { return !item || HasEnoughResources(context, *item); });
}

// A currency is asked for as in a string. There, any other name would stand for nothing, however much the player has.
bool ZVUser::HasEnoughResources(const RuleContext& context, const CostRewardItem& cost) const {
    const std::string id = Lowered(cost.itemDesignId);
    if (!SpecialItemDesignIds::IsSpecialItem(id)) return CountOf(id) >= cost.count;
    return HasEnoughResources(context, id + " = " + std::to_string(cost.count));
}

bool ZVUser::ValidateRequirementString(const RuleContext& context, std::string_view requirementString) const try {
    if (requirementString.empty()) return true;
    const std::string text = ReplacePredefinedSymbol(context, requirementString);
    LogicExpressionParser::Parser().Parse(text).GetResult();
    IsMeetRequirement(context, text);
    return true;
} catch (const std::exception&) {
    return false;
}

}  // namespace game
