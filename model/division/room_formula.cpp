#include "model/division/room_formula.h"

#include <algorithm>

#include "base/texts.h"
#include "model/division/division.h"
#include "model/division/room_names.h"

namespace game {
namespace {

constexpr std::string_view signs = " +-*/^,()";

std::optional<size_t> FindName(std::string_view word) {
    const auto names = RoomNames();
    const auto found = std::find_if(names.begin(), names.end(), [&](const RoomName& one) { return one.name == word; });
    return found == names.end() ? std::nullopt : std::optional(size_t(found - names.begin()));
}

const ExpressionParser& Parser() {
    static const ExpressionParser parser = [] {
        ExpressionParser plain;
        plain.RemoveFunc("floor");  // the room's floor
        return plain;
    }();
    return parser;
}

// Whether replacing can do no more than turn whole words into numbers: each word is digits, a function with its
// bracket, or a name of the room with no bracket beside it, since the parser drops what it finds there.
bool HasOnlyPlainWords(std::string_view text) {
    for (size_t from = text.find_first_not_of(signs), end; from != text.npos;
         from = text.find_first_not_of(signs, end)) {
        end = std::min(text.find_first_of(signs, from), text.size());
        const std::string_view word = text.substr(from, end - from);
        const bool opens = Trimmed(text.substr(end)).starts_with('(');
        const bool followsBracket = Trimmed(text.substr(0, from)).ends_with(')');
        const bool isNumber = word.find_first_not_of("0123456789.") == word.npos;
        const bool isFunction = opens && Parser().HasFunc(word);
        if (!isNumber && !isFunction && (!FindName(word) || opens || followsBracket)) return false;
    }
    return true;
}

}  // namespace

RoomFormula::RoomFormula(std::string_view text) : source_(text) {
    constexpr size_t longest = 1000;  // far from where the parser gives up, also with numbers in place of names
    const std::string lowered = Lowered(text);
    if (text.size() > longest || !HasOnlyPlainWords(lowered)) return;
    try {
        Expression expression = Parser().EvaluateExpression(lowered);
        for (const auto& parameter : expression.Parameters) {
            const auto name = FindName(parameter.Name);
            if (!name) return;
            names_.push_back(*name);
        }
        parsed_ = std::move(expression);
    } catch (const ParseException&) {  // ValueFor will come across it again
    }
}

double RoomFormula::ValueFor(const RuleContext& context, const ZVDivision& division) const {
    const auto readAnew = [&] { return ExpressionParser::Eval(division.ReplacePredefinedSymbol(context, source_)); };
    // Replacing also makes a room work out the attributes that it does not know yet.
    if (!parsed_ || division.attributes.size() < RoomAttributeNames().size()) return readAnew();
    const auto design = division.BuildingDesign(context);
    std::vector<double> values(names_.size());
    for (size_t i = 0; i < names_.size(); ++i) {
        values[i] = double(RoomNames()[names_[i]].valueIn({context, division, design.get()}));
        if (values[i] < 0) return readAnew();
    }
    return parsed_->ValueWith(values);
}

}  // namespace game
