// The texts of designs ask for a room's values by name. The names are replaced in a fixed order and wherever they
// stand, even within ids: the server does the same, and both must come to the same verdict.
#include <algorithm>
#include <map>

#include "base/numbers.h"
#include "base/texts.h"
#include "design/designs.h"
#include "design/expressions/logic_expression.h"
#include "design/expressions/numeric_expression.h"
#include "design/formulas/building_factors.h"
#include "design/tables/building_design.h"
#include "design/tables/item_design.h"
#include "model/division/division.h"
#include "model/division/room_names.h"
#include "model/rule_context.h"
#include "model/statements.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

namespace game {
namespace {

// The names that stand for a building design's or the room's own figures. A value is asked for only if its name occurs.
std::string ReplaceKeywords(const DesignedRoom& room, std::string_view requirement) {
    // Lowered first, since the names are searched for as the table spells them.
    std::string text = Lowered(requirement);
    // The order of the table is the order of replacement, so a name that contains another must be
    // judged by its place there.
    for (const auto& [name, valueIn] : RoomFigureNames())
        if (text.find(name) != text.npos) text = Replaced(text, name, std::to_string(valueIn(room)));
    return text;
}

std::string ReplaceAttributes(const DesignedRoom& room, std::string text) {
    for (const auto& [name, valueIn] : RoomAttributeNames()) {
        const int64_t value = valueIn(room);  // whether it occurs or not, since a value once read stays
        // The value goes in as a plain number, so the parser later meets no name here.
        if (text.find(name) != text.npos) text = Replaced(text, name, std::to_string(value));
    }
    return text;
}

std::string ReplaceBuildingDesignSymbol(const ZVDivision& division, std::string text) {
    // The statements are gathered before the first replacement. One that occurs twice is replaced
    // in both places at once, and its second turn finds nothing left.
    for (const auto& statement : FindBuildingDesignStatements(text)) {
        const std::string id = StatementBody(statement, "buildingdesign");
        const bool isIt = id == std::string_view(division.buildingDesignId);
        // The answer is written as a comparison, so that it fits where a condition stands: the
        // statement for the room's own building becomes 2>1, for another 2<1.
        text = Replaced(text, "buildingdesign(" + id + ")", isIt ? "2>1" : "2<1");
    }
    return text;
}

// Takes the count of the first stack with this id and does not add up further stacks.
int64_t CountItems(const ZVDivision& division, std::string_view itemDesignId) {
    for (const auto& item : division.buildingItems)
        if (item && std::string_view(item->itemDesignId) == itemDesignId) return item->count();
    return 0;
}

int64_t CountTag(const RuleContext& context, const ZVDivision& division, std::string_view tag,
                 const ZVBuildingDesign* buildingDesign) {
    // The building itself counts as one: a tagged building with a stack of 3 tagged items gives 4.
    int64_t count = buildingDesign && buildingDesign->HasDesignTag(tag) ? 1 : 0;
    for (const auto& item : division.buildingItems) {
        const auto design = item ? item->ItemDesign(context) : nullptr;
        if (design && design->HasDesignTag(tag)) count = CheckedAdd(count, item->count());
    }
    return count;
}

// Empty when a statement is malformed: nothing then meets the requirement.
std::string ReplaceCountStatements(const RuleContext& context, const ZVDivision& division, std::string text,
                                   const ZVBuildingDesign* buildingDesign) {
    for (const auto& statement : FindStatements(text, "count")) {
        const std::string body = StatementBody(statement, "count");
        const auto parts = Split(body, ":");
        // The body must be a kind and an id with one colon between them, such as tag:garden.
        // Anything else empties the whole text, not just this statement.
        if (parts.size() != 2) {
            context.Report({"Invalid requirement statement in 'count'(" + statement + ")"});
            return {};
        }
        const std::string kind = Lowered(parts[0]), id = Lowered(parts[1]);
        // The statement stays in the text as it stands. IsMeetRequirement lets the owner replace
        // names before the room does.
        if (kind == "useritem") continue;  // the player's part
        if (kind == "divisionitem") {
            text = Replaced(text, statement, std::to_string(CountItems(division, id)));
        } else if (kind == "tag") {
            text = Replaced(text, statement, std::to_string(CountTag(context, division, id, buildingDesign)));
        } else {
            // An unknown kind ends like a malformed statement, with a report and an empty text.
            context.Report({"Not implemented: " + statement});
            return {};
        }
    }
    return text;
}

// The name of one of the factors and the value it is compared with; no name for all else.
std::pair<std::string, double> ExtractAttributeRequirement(const RuleContext& context, std::string_view expression) {
    expression = Trimmed(expression);
    const auto sides = SidesOf(expression);
    if (sides.size() != 2) context.Report({"Invalid requirement string " + std::string(expression)});
    // Three or more sides are reported but still read by their first two; fewer leave nothing to
    // compare.
    if (sides.size() < 2) return {};
    const auto& legal = BuildingDesignFactorRequirement::Factors::LegalAttributes;
    const std::string name = Lowered(Trimmed(sides[0]));
    // Leaves before the right side is evaluated, so text that is no number does no harm in clauses
    // about other names.
    if (std::find(std::begin(legal), std::end(legal), name) == std::end(legal)) return {};
    // The operator is lost here: more than 5 and at least 5 both give 5.
    return {name, ExpressionParser::Eval(sides[1])};
}

}  // namespace

bool ZVDivision::IsMeetRequirement(const RuleContext& context, std::string_view requirementString,
                                   const ZVUser* owner) const {
    // No requirement is always met.
    if (requirementString.empty()) return true;
    std::string text = Lowered(requirementString);
    // The owner's names go first, while the room's are still in the text. Without an owner they
    // remain for the parser.
    if (owner) text = owner->ReplacePredefinedSymbol(context, text);
    return LogicExpressionParser::Parser().Parse(ReplacePredefinedSymbol(context, text)).GetResult();
}

// Asks whether the text can be read, not whether it is met: the results are ignored and an
// exception means no. The try around the whole body covers the replacing as well as the parsing.
bool ZVDivision::ValidateRequirementString(const RuleContext& context, std::string_view requirementString) const try {
    if (requirementString.empty()) return true;
    const std::string text = ReplacePredefinedSymbol(context, requirementString);
    LogicExpressionParser::Parser().Parse(text).GetResult();
    // Goes the usual way once more with the text already replaced, so that a failure there counts
    // too.
    IsMeetRequirement(context, text);
    return true;
} catch (const std::exception&) {
    // Catches std::exception and what derives from it; other things thrown pass on to the caller.
    return false;
}

std::string ZVDivision::ReplacePredefinedSymbol(const RuleContext& context, std::string_view requirementString) const {
    if (requirementString.empty()) return {};
    const auto design = BuildingDesign(context);
    // Must come first: it lowers the text, and the steps after it look for their statements in
    // lower case. Names inside ids are replaced here as well, before the ids are read.
    std::string text = ReplaceBasicData(context, requirementString, design.get());
    // From the inside out: first the building design statements, then the counts.
    return ReplaceCountStatements(context, *this, ReplaceBuildingDesignSymbol(*this, std::move(text)), design.get());
}

std::string ZVDivision::ReplaceBasicData(const RuleContext& context, std::string_view requirementString) const {
    return ReplaceBasicData(context, requirementString, BuildingDesign(context).get());
}

// Takes the design from the caller, so that ReplacePredefinedSymbol looks it up once for all its
// steps.
std::string ZVDivision::ReplaceBasicData(const RuleContext& context, std::string_view requirementString,
                                         const ZVBuildingDesign* buildingDesign) const {
    if (requirementString.empty()) return {};
    const DesignedRoom room{context, *this, buildingDesign};
    // The figures are replaced before the attributes, as the inner call runs first.
    return ReplaceAttributes(room, ReplaceKeywords(room, requirementString));
}

// Turns a requirement into the least value wanted of each factor, instead of a yes or no.
BuildingDesignFactorRequirement ZVDivision::BaseRequirement(const RuleContext& context,
                                                            std::string_view requirementString) const {
    std::map<std::string, double, std::less<>> factors;
    if (requirementString.empty()) return BuildingDesignFactorRequirement(factors);
    // A room without a building is measured by the design called vacant.
    const auto design =
        context.GetDesigns().buildings.FindById(buildingDesignId.IsAbsent() ? "vacant" : buildingDesignId.str());
    // Only the figures are replaced. The attribute names must stay, as they are what the clauses
    // are sorted by.
    const std::string text = ReplaceKeywords({context, *this, design.get()}, requirementString);
    for (const auto clause : ClausesOf(text)) {
        const auto [name, value] = ExtractAttributeRequirement(context, clause);
        // Clauses about other things than the factors are passed over.
        if (name.empty()) continue;
        const auto [known, isNew] = factors.insert({name, value});
        // The stricter demand wins: 3 and then 5 for the same factor gives 5, in either order.
        if (!isNew) known->second = std::max(known->second, value);
    }
    return BuildingDesignFactorRequirement(factors);
}

}  // namespace game
