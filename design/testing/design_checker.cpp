#include "design/testing/design_checker.h"

#include <algorithm>
#include <functional>

#include "base/json.h"
#include "base/record_table.h"
#include "base/texts.h"
#include "design/asset_design.h"
#include "design/building_design.h"
#include "design/cosmetic_design.h"
#include "design/cost_reward_string.h"
#include "design/default_config.h"
#include "design/improvement_design.h"
#include "design/item_design.h"
#include "design/logic_expression.h"
#include "design/npc_design.h"
#include "design/numeric_expression.h"
#include "design/research_design.h"
#include "design/spirit_design.h"
#include "design/task_design.h"
#include "design/tenant_design.h"
#include "design/uber_job_design.h"
#include "design/vocabulary.h"
#include "model/rule_context.h"
#include "model/statements.h"
#include "model/tenants.h"

namespace game {
namespace {

bool IsOneOf(std::string_view word, std::initializer_list<std::string_view> words) {
    return std::find(words.begin(), words.end(), word) != words.end();
}

class Checker {
public:
    explicit Checker(const Designs& designs) : designs_(designs) {}

    std::vector<std::string> Run() {
        CheckFields(*designs_.config, "defaultConfig");
        const auto check = [this](const auto&... tables) { (CheckTable(tables), ...); };
        check(designs_.achievements, designs_.assets, designs_.buildings, designs_.cosmetics, designs_.files,
              designs_.improvements, designs_.items, designs_.npcs, designs_.research, designs_.spirits, designs_.tags,
              designs_.tasks, designs_.tenants, designs_.tenantEvents, designs_.uberJobs);
        for (const auto& [id, item] : designs_.items.AllDesigns()) CheckPayload(*item);
        return std::move(complaints_);
    }

private:
    using Find = std::function<bool(std::string_view)>;
    template <class Row> Find In(const DesignTable<Row>& table) const {
        return [&table](std::string_view id) { return table.FindById(id) != nullptr; };
    }

    void Complain(std::string_view problem) { complaints_.push_back(path_ + ": " + std::string(problem)); }

    template <class Row> void CheckTable(const DesignTable<Row>& table) {
        for (const auto& [id, row] : table.AllDesigns()) {
            path_ = std::string(row->Type().name) + ' ' + id;
            if (row->ModelId() != id) Complain("has another id inside");
            if constexpr (!std::is_same_v<Row, ZVAssetDesign>) CheckId(id);  // no formula names assets
            CheckFields(*row, path_);
        }
    }

    /// Names are replaced blindly, also inside of ids.
    void CheckId(std::string_view id) {
        if (SpecialItemDesignIds::IsSpecialItem(id)) return;
        const auto check = [&](std::span<const std::string_view> names) {
            for (const std::string_view name : names)
                if (name != "xp" && id.find(name) != id.npos) Complain("id contains \"" + std::string(name) + '"');
        };
        check(ExpressionStringHelper::UserPredefinedVariableNames());
        check(ExpressionStringHelper::DivisionPredefinedVariableNames());
    }

    void CheckFields(const Record& record, const std::string& path) {
        for (const Field& field : record.Type().fields)
            CheckValue(*field.type, field.In(record), field.name, path + '.' + std::string(field.name));
    }

    void CheckValue(const ValueType& type, const void* value, std::string_view field, const std::string& path) {
        if (type.isAbsent && type.isAbsent(value)) return;
        if (type.kind == Kind::Record) return CheckFields(*static_cast<const Record*>(type.at(value, 0)), path);
        if (type.kind == Kind::List || type.kind == Kind::Dict)
            for (size_t i = 0; i < type.size(value); ++i) CheckValue(*type.element, type.at(value, i), field, path);
        if (type.kind != Kind::Text) return;
        path_ = path;
        const Text& text = *static_cast<const Text*>(value);
        if (!text.empty()) CheckText(field, text);
    }

    void CheckText(std::string_view field, std::string_view text) {
        if (field.find("DesignId") != field.npos) return CheckReference(field, text);
        if (IsOneOf(field, {"rentalString", "boostString", "improvementString", "rentalModifierString",
                            "happinessCostStringToReduceIfFired", "happinessRewardStringToGiveIfFinished"}))
            CheckFormula(text);
        else if (field.ends_with("equirementString") || field.find("ondition") != field.npos) CheckCondition(text);
        else if (field.ends_with("ostString") || field.ends_with("ewardString") || field == "combineFormula") CheckReward(text);
        else if (field.ends_with("String")) Complain("nobody knows this language");
    }

    void CheckReference(std::string_view field, std::string_view id) {
        struct Kind { std::string_view part; Find has; };
        const Kind kinds[] = {
            {"ssetDesignId", In(designs_.assets)}, {"backgroundFileDesignId", In(designs_.assets)},
            {"iconAssetDesignIdVariations", In(designs_.assets)}, {"fileDesignId", In(designs_.files)},
            {"uildingDesignId", In(designs_.buildings)}, {"temDesignId", In(designs_.items)},
            {"rentalObjectDesignId", In(designs_.items)}, {"mprovementDesignId", In(designs_.improvements)},
            {"piritDesignId", In(designs_.spirits)}, {"esearchDesignId", In(designs_.research)},
            {"osmeticDesignId", In(designs_.cosmetics)}, {"Default", In(designs_.cosmetics)},
            {"enantDesignId", In(designs_.tenants)}, {"npcDesignId", In(designs_.npcs)},
            {"googleAchievementDesignId", [](auto) { return true; }}, {"chievementDesignId", In(designs_.achievements)},
        };
        for (const auto& [part, has] : kinds)
            if (field.find(part) != field.npos) {
                if (!has(id)) Complain("nothing has the id " + std::string(id));
                return;
            }
    }

    void CheckFormula(std::string_view text) {
        try {
            ExpressionParser::Eval(WithoutNames(text));
        } catch (const ExpressionError& error) {
            Complain(error.what());
        }
    }

    void CheckCondition(std::string_view text) {
        try {
            LogicExpressionParser::Parser().Parse(WithoutNames(text)).GetResult();
        } catch (const ExpressionError& error) {
            Complain(error.what());
        }
    }

    /// Only what stands behind "=" may use names.
    void CheckReward(std::string_view text) {
        std::string statements;
        for (const std::string_view statement : Split(text, "&&")) {
            const size_t equals = std::min(statement.find('='), statement.size());
            statements += (statements.empty() ? "" : "&&") + Replaced(statement.substr(0, equals), "#general#", AnyTenant());
            if (equals < statement.size()) statements += '=' + WithoutNames(statement.substr(equals + 1));
        }
        const auto reward = CostRewardStringHelper::ReadStatements(statements, [this](const RuleError& error) { Complain(error.message); });
        for (const auto& item : reward->allItems) Expect(In(designs_.items), item->itemDesignId);
        for (const Text& id : reward->unlockedBuildingDesignIds) Expect(In(designs_.buildings), id);
        for (const Text& id : reward->unlockedResearchDesignIds) Expect(In(designs_.research), id);
        for (const Text& id : reward->unlockedCosmeticDesignIds) Expect(In(designs_.cosmetics), id);
        for (const Text& id : reward->spiritDesignIds) Expect(In(designs_.spirits), id);
        for (const auto& change : reward->tenantHappinessRewards) Expect(In(designs_.tenants), change->tenantDesignId);
    }

    void Expect(const Find& has, std::string_view id) {
        if (!has(id)) Complain("nothing has the id " + std::string(id));
    }

    std::string AnyTenant() const {
        const auto& tenants = designs_.tenants.AllDesigns();
        return tenants.empty() ? "" : tenants.begin()->first;
    }

    /// The text with 1 in the place of everything that has a value in the game.
    std::string WithoutNames(std::string_view source) {
        std::string text = Replaced(Lowered(source), "#general#", AnyTenant());
        for (const std::string_view keyword : {"status", "unlock", "count", "finished", "happiness"})
            for (const std::string& statement : FindStatements(text, keyword)) {
                CheckStatement(StatementBody(statement, keyword));
                text = Replaced(text, statement, "1");
            }
        for (const std::string& statement : FindBuildingDesignStatements(text)) {
            CheckStatement("building:" + StatementBody(statement, "buildingdesign"));
            text = Replaced(text, statement, "1");
        }
        std::vector<std::string_view> names{"male"};
        for (const auto more : {ExpressionStringHelper::UserPredefinedVariableNames(), ExpressionStringHelper::DivisionPredefinedVariableNames()})
            names.insert(names.end(), more.begin(), more.end());
        std::sort(names.begin(), names.end(), [](auto a, auto b) { return a.size() > b.size(); });
        for (const std::string_view name : names) text = Replaced(text, name, "1");
        CheckWords(text);
        return text;
    }

    void CheckStatement(std::string_view body) {
        const auto parts = Split(body, ":");
        if (parts.size() != 2) return Complain("malformed statement " + std::string(body));
        const struct { std::string_view kind; Find has; } kinds[] = {
            {"useritem", In(designs_.items)}, {"divisionitem", In(designs_.items)}, {"building", In(designs_.buildings)},
            {"research", In(designs_.research)}, {"cosmetic", In(designs_.cosmetics)}, {"tenant", In(designs_.tenants)},
            {"task", In(designs_.tasks)}, {"tag", In(designs_.tags)}, {"mission", [](auto) { return true; }},
            {"iap", [this](auto id) { return designs_.config->FindSaleBundleByBundleID(id) != nullptr; }},
        };
        for (const auto& [kind, has] : kinds)
            if (kind == parts[0]) return Expect(has, parts[1]);
        Complain("no statement knows " + std::string(parts[0]));
    }

    /// What is left of a text must be functions and operators.
    void CheckWords(std::string_view text) {
        const auto isLetter = [](char c) { return c >= 'a' && c <= 'z'; };
        for (size_t from = 0; from < text.size(); ++from) {
            if (!isLetter(text[from])) continue;
            size_t end = from;
            while (end < text.size() && isLetter(text[end])) ++end;
            const std::string_view word = text.substr(from, end - from);
            if (!IsOneOf(word, {"min", "max", "floor", "ceiling", "round", "sqrt", "pow", "clamp", "and", "or", "not", "gender"}))
                Complain("unknown name " + std::string(word));
            from = end;
        }
    }

    void CheckPayload(const ZVItemDesign& item) {
        path_ = "ZVItemDesign " + item.itemDesignId.str() + ".additionalObjectJson";
        if (item.IsGiftBox() || item.IsUsableOnPlayer()) {
            if (item.additionalObjectJson.empty()) return Complain("missing");
            if (item.IsGiftBox()) CheckFields(*item.GetAdditionalObject<GiftBox>(), path_);
            else CheckFields(*item.GetAdditionalObject<ItemEffectCaster>(), path_);
        }
    }

    const Designs& designs_;
    std::string path_;
    std::vector<std::string> complaints_;
};

}  // namespace

std::vector<std::string> CheckDesigns(const Designs& designs) { return Checker(designs).Run(); }

}  // namespace game
