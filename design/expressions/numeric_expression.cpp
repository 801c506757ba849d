/*
 * Turns a formula text into a flat array of nodes and evaluates it by walking down from the last
 * node. ExpressionReader does the reading: it swaps brackets for tokens such as "&0;", splits the
 * rest at the loosest operator, and reads a bracket's content when its token turns up as a piece.
 * Functions and constants are looked up in the parser's tables while reading but called while
 * evaluating. The finished Expression carries its own parameter values, which the Invoke methods
 * change and the evaluation reads.
 */
#include "design/expressions/numeric_expression.h"

#include <cmath>

#include "base/numbers.h"
#include "base/random.h"
#include "base/texts.h"

namespace game {
namespace {

using Values = std::span<const double>;

// For functions that take a missing argument as 0: min(5) is the smaller of 5 and 0, hence 0.
double OrZero(Values p, size_t index) { return index < p.size() ? p[index] : 0; }

double Needed(Values p, size_t index) {
    if (index >= p.size()) throw ParameterException("A function needs more parameters.");
    return p[index];
}

double Random(Values p) {
    // One generator per thread, so concurrent evaluations don't share its state.
    thread_local SeededRandom random;
    const double r = random.NextDouble();
    // One argument scales the draw, two give a range: random(5, 6) is 5 + r * 1. With none, or
    // more than two, the bare draw is returned.
    return p.size() == 1 ? r * p[0] : p.size() == 2 ? p[0] + r * (p[1] - p[0]) : r;
}

double InverseLerp(Values p) {
    if (p.size() < 3) throw ParameterException("Inverse Lerp need 3 parameters.");
    // Clamps the value into the range first: for (10, 20, 25) it becomes 20, and the result is 10
    // / 10 = 1. With reversed bounds (20, 10, 15) it becomes 10, which is below from, so the
    // result is 0.
    const double from = p[0], to = p[1], value = Smaller(to, Larger(p[2], from));
    return value < from ? 0 : value > to ? 1 : (value - from) / (to - from);
}

// Built at the first call and then shared. Parsers start from a copy, so removing max from one
// leaves it in the others. Arguments beyond those a function reads are ignored.
const FunctionTable& BuiltInFunctions() {
    static const FunctionTable functions{
        {"floor", [](Values p) { return std::floor(OrZero(p, 0)); }},
        {"ceiling", [](Values p) { return std::ceil(OrZero(p, 0)); }},
        {"round", [](Values p) { return RoundHalfToEven(OrZero(p, 0)); }},
        {"min", [](Values p) { return Smaller(OrZero(p, 0), OrZero(p, 1)); }},
        {"max", [](Values p) { return Larger(OrZero(p, 0), OrZero(p, 1)); }},
        {"exp", [](Values p) { return std::exp(Needed(p, 0)); }},
        {"ln", [](Values p) { return std::log(Needed(p, 0)); }},
        {"log10", [](Values p) { return std::log10(Needed(p, 0)); }},
        {"sqrt", [](Values p) { return std::sqrt(Needed(p, 0)); }},
        {"pow", [](Values p) { return std::pow(Needed(p, 0), Needed(p, 1)); }},
        {"lerp", [](Values p) { return Needed(p, 0) + (Needed(p, 1) - p[0]) * Needed(p, 2); }},
        {"random", Random},
        {"inverselerp", InverseLerp},
    };
    return functions;
}

const FunctionTable& NoFunctions() {
    static const FunctionTable none;
    return none;
}

}  // namespace

// Builds the nodes of one expression.
class ExpressionReader {
public:
    explicit ExpressionReader(const ExpressionParser& parser) : parser_(parser) {
        // Nodes hold bare pointers to table entries, and an expression may outlive its parser, so
        // it takes both tables along.
        result_.functions_ = parser.functions_;
        result_.constants_ = parser.constants_;
    }

    // Moves the result out, so a reader serves for one text; the && makes callers give it up.
    Expression Read(std::string_view text) && {
        Parse(text);
        return std::move(result_);
    }

private:
    using Kind = Expression::Kind;
    using Node = Expression::Node;

    struct Operator {
        char sign;
        Kind whole;
        Kind laterPiece;  // what each piece but the first becomes; Number: it stays as it is
        bool skipsEmptyPieces, wrapsOnePiece;
    };
    // The order is the precedence, loosest first, since the first sign found in a text splits it.
    // Minus and division have no node for two operands: 10-2-3 becomes the sum of 10, -2 and -3,
    // and 10/4/5 the product of 10, 1/4 and 1/5. Only "*" refuses empty pieces, which is why "2*"
    // is an error but "8 - -3" is 8 - 3.
    static constexpr Operator operators[] = {
        {',', Kind::MultiParameterList, Kind::Number, true, true},
        {'+', Kind::OperationSum, Kind::Number, true, false},
        {'-', Kind::OperationSum, Kind::OperationNegate, true, false},
        {'*', Kind::OperationProduct, Kind::Number, false, false},
        {'/', Kind::OperationProduct, Kind::OperationReciprocal, true, true},
    };

    // Each of these adds nodes and returns the last one, which is the whole text.
    uint32_t Parse(std::string_view text) {
        text = Trimmed(text);
        // Whole texts, pieces and bracket contents all come through here, so the limit sees deep
        // nesting as well as repeated reading. Without it "(&0;)" would never end: its content is
        // the token that stands for itself.
        const ReadingLimit::Step step(limit_, text.size());
        if (text.find('(') == text.npos) return ParseWithoutBrackets(text);
        // From here on, the operators left in the text are those outside brackets: "max(1,2)*3"
        // becomes "max&0;*3", which splits at "*" and not at the comma.
        return ParseWithoutBrackets(brackets_.CutOut(text, "&"));
    }

    uint32_t ParseWithoutBrackets(std::string_view text) {
        for (const Operator& by : operators)
            if (text.find(by.sign) != text.npos) return ParsePieces(text, by);
        // Splitting at the first "^" makes powers group from the right: 2^3^2 is 2^(3^2) = 512.
        // Signs were split off before, so -2^2 is -(2^2) = -4.
        if (const size_t at = text.find('^'); at != text.npos) {
            const uint32_t base = Parse(text.substr(0, at)), power = Parse(text.substr(at + 1));
            return Add({Kind::OperationPower}, {{base, power}});
        }
        return ParseAtom(text);
    }

    uint32_t ParsePieces(std::string_view text, const Operator& by) {
        // Collected here and stored by Add at the end, because reading a piece appends parts of
        // its own, and a node's parts must lie side by side.
        std::vector<uint32_t> pieces;
        for (size_t from = 0, end = 0; end != text.npos; from = end + 1) {
            end = text.find(by.sign, from);
            const std::string_view piece = text.substr(from, end - from);
            // A text of nothing but separators leaves no pieces: "+" becomes an empty sum, worth
            // 0, and "/" an empty product, which throws when evaluated.
            if (by.skipsEmptyPieces && Trimmed(piece).empty()) continue;
            const uint32_t node = Parse(piece);
            // What counts is the position in the text, not whether a piece came before: in "-2"
            // the empty first piece is skipped, and the 2 is still negated.
            pieces.push_back(from == 0 || by.laterPiece == Kind::Number ? node : Add({by.laterPiece}, {{node}}));
        }
        // A lone piece stands for itself, except after "," and "/". Thus "5," remains a list, and
        // MultiValue gives its one value.
        return pieces.size() == 1 && !by.wrapsOnePiece ? pieces[0] : Add({by.whole}, pieces);
    }

    uint32_t ParseAtom(std::string_view text) {
        const size_t mark = text.find('&'), end = text.find(';');
        // The name must touch the bracket and match exactly. "max (1,2)" and "Max(1,2)" find no
        // function and end up in ParseBracket, which ignores what stands before the token, so both
        // are worth 1.
        if (mark != text.npos && mark > 0)
            if (const auto* function = parser_.functions_.Find(text.substr(0, mark)))
                return ParseCall(function, text.substr(mark));
        // Constants are tried before numbers and names, so a constant wins over either.
        if (const auto* constant = parser_.constants_.Find(text))
            return Add({.kind = Kind::CustomFunction, .function = constant});
        // The shortest token, "&0;", has its ";" at index 2.
        if (mark != text.npos && end != text.npos && end >= 2) return ParseBracket(text, mark, end);
        if (const auto number = ParseDecimal(text)) return Add({.kind = Kind::Number, .number = *number});
        if (parser_.ValidIdentifier(text)) return Add({.kind = Kind::Parameter, .parameter = FindParameter(text)});
        throw ParseException("Reached unexpected end within the parsing tree");
    }

    uint32_t ParseCall(const FunctionTable::Functions::value_type* function, std::string_view parameters) {
        const uint32_t node = Parse(parameters);
        const Node list = result_.nodes_[node];
        if (list.kind != Kind::MultiParameterList)
            return Add({.kind = Kind::CustomFunction, .function = function}, {{node}});
        // The call takes over the list's parts, so that max(1,2) gets two arguments and not the
        // list's single value. The list node stays in the array, but nothing refers to it.
        return Add({Kind::CustomFunction, 0, 0, function, list.firstPart, list.partCount});
    }

    uint32_t ParseBracket(std::string_view text, size_t mark, size_t end) {
        // A mark behind the ";", something other than a whole number, or a number without a
        // bracket, as in "ab&7;", all end in the same exception.
        const auto number = mark < end ? ParseWhole<size_t>(text.substr(mark + 1, end - mark - 1)) : std::nullopt;
        const std::string_view* content = number ? brackets_.Find(*number) : nullptr;
        if (!content) throw ParseException("Can't parse substitude token");
        return Parse(*content);
    }

    size_t FindParameter(std::string_view name) {
        // The size is taken before the insertion, so a new name gets the index that the push_back
        // below fills. A repeated name gets its old index back.
        const auto [known, isNew] = parameters_.try_emplace(std::string(name), parameters_.size());
        if (isNew) result_.Parameters.push_back({known->first});
        return known->second;
    }

    // Without parts the node's own range is left alone, which ParseCall relies on. Children must
    // be added before their parent, because evaluation starts at the last node.
    uint32_t Add(Node node, std::span<const uint32_t> parts = {}) {
        if (!parts.empty()) {
            node.firstPart = uint32_t(result_.parts_.size());
            node.partCount = uint32_t(parts.size());
            result_.parts_.insert(result_.parts_.end(), parts.begin(), parts.end());
        }
        result_.nodes_.push_back(node);
        return uint32_t(result_.nodes_.size() - 1);
    }

    const ExpressionParser& parser_;
    Expression result_;
    std::map<std::string, size_t> parameters_;  // their places in the result
    // Shared by all levels of the recursion, as a token cut out at one level is looked up at a
    // deeper one.
    BracketHeap brackets_;
    ReadingLimit limit_;
};

void Expression::SetVariable(std::string_view name, double value) {
    for (Parameter& parameter : Parameters)
        if (parameter.Name == name) parameter.Value = value;
}

void Expression::SetVariables(const Arguments& values, const Names& names) {
    // The shorter list decides; surplus values or names are ignored.
    for (size_t i = 0; i < std::min(values.size(), names.size()); ++i) SetVariable(names[i], values[i]);
}

// The values stay set afterwards. As this changes the expression, threads that share one should
// use ValueWith.
double Expression::Invoke(const Arguments& values, const Names& names) {
    SetVariables(values, names);
    return Value();
}

std::optional<std::vector<double>> Expression::InvokeMultiResult(const Arguments& values, const Names& names) {
    SetVariables(values, names);
    return MultiValue();
}

std::function<double(const Expression::Arguments&)> Expression::ToDelegate(Names names) const {
    // The function owns its copy and changes it, so values last from call to call: a call with
    // fewer values keeps the earlier ones for the rest. For the same reason simultaneous calls of
    // one such function would interfere.
    return [formula = *this, names](const Arguments& values) mutable { return formula.Invoke(values, names); };
}

auto Expression::ToMultiResultDelegate(Names names) const
    -> std::function<std::optional<std::vector<double>>(const Arguments&)> {
    return
        [formula = *this, names](const Arguments& values) mutable { return formula.InvokeMultiResult(values, names); };
}

std::vector<double> Expression::OwnValues() const {
    std::vector<double> values;
    for (const Parameter& parameter : Parameters) values.push_back(parameter.Value);
    return values;
}

std::vector<double> Expression::PartValues(const Node& node, Values parameters) const {
    std::vector<double> values;
    values.reserve(node.partCount);
    for (const uint32_t part : PartsOf(node)) values.push_back(ValueOf(part, parameters));
    return values;
}

double Expression::ValueOf(size_t index, Values parameters) const {
    const Node& node = nodes_[index];
    const auto parts = PartsOf(node);
    switch (node.kind) {
        case Kind::Number: return node.number;
        // There is no range check: ValueWith needs at least as many values as there are
        // Parameters.
        case Kind::Parameter: return parameters[node.parameter];
        case Kind::OperationSum: {
            double sum = 0;
            for (const uint32_t part : parts) sum += ValueOf(part, parameters);
            return sum;
        }
        case Kind::OperationProduct: {
            if (parts.empty()) throw ParameterException("There is nothing to multiply.");
            // Starts with the first factor, so an empty product has no value to fall back on and
            // throws above.
            double product = ValueOf(parts[0], parameters);
            for (const uint32_t part : parts.subspan(1)) product *= ValueOf(part, parameters);
            return product;
        }
        case Kind::OperationPower: return std::pow(ValueOf(parts[0], parameters), ValueOf(parts[1], parameters));
        case Kind::OperationNegate: return -ValueOf(parts[0], parameters);
        // Division by zero doesn't throw: 1/0 is 1 times infinity. Since a / b is a * (1 / b), the
        // last digit can differ from a direct division: 49/49 gives slightly less than 1.
        case Kind::OperationReciprocal: return 1 / ValueOf(parts[0], parameters);
        // Inside a larger formula a list counts as its first item, so (1,2)+(3,4) is 1 + 3 = 4.
        // The other items aren't evaluated.
        case Kind::MultiParameterList: return parts.empty() ? 0 : ValueOf(parts[0], parameters);
        case Kind::CustomFunction: return node.function->second(PartValues(node, parameters));
    }
    return 0;
}

std::optional<std::vector<double>> Expression::MultiValue() const {
    // Only a list at the root counts. "1, 2+3" gives {1, 5}, while "(1,2)+3" gives nothing.
    if (nodes_.back().kind != Kind::MultiParameterList) return std::nullopt;
    return PartValues(nodes_.back(), OwnValues());
}

std::string Expression::TextOfParts(const Node& node, std::string_view between) const {
    std::string text;
    for (const uint32_t part : PartsOf(node)) text.append(text.empty() ? "" : between).append(TextOf(part));
    return text;
}

std::string Expression::TextOf(size_t index) const {
    const Node& node = nodes_[index];
    switch (node.kind) {
        case Kind::Number: return PlainDecimal(node.number);
        case Kind::Parameter: {
            const Parameter& parameter = Parameters[node.parameter];
            // Shows the current value beside the name, as in "sqm[4]", so the text changes with
            // SetVariable.
            return parameter.Name + '[' + PlainDecimal(parameter.Value) + ']';
        }
        case Kind::OperationSum: return "( " + TextOfParts(node, " + ") + " )";
        case Kind::OperationProduct: return "( " + TextOfParts(node, " * ") + " )";
        case Kind::OperationPower: return "( " + TextOfParts(node, "^") + " )";
        case Kind::OperationNegate: return "( -" + TextOfParts(node, "") + " )";
        case Kind::OperationReciprocal: return "( 1/" + TextOfParts(node, "") + " )";
        case Kind::MultiParameterList: return TextOfParts(node, ", ");
        case Kind::CustomFunction: return node.function->first + "( " + TextOfParts(node, ", ") + " )";
    }
    return "";
}

ExpressionParser::ExpressionParser() : functions_(BuiltInFunctions()), constants_(NoFunctions()) {}

void ExpressionParser::AddConst(std::string name, std::function<double()> value) {
    // The function is asked at each evaluation, not while reading, so the value may change under a
    // finished expression.
    constants_.Set(std::move(name), [value = std::move(value)](Values) { return value(); });
}

Expression ExpressionParser::EvaluateExpression(std::string_view text) const {
    // The result keeps no view into the text: numbers are converted and names copied, so the text
    // may go away.
    return ExpressionReader(*this).Read(text);
}

bool ExpressionParser::ValidIdentifier(std::string_view name) const {
    name = Trimmed(name);
    if (name.empty() || name.find(' ') != name.npos) return false;
    const char first = Lowered(name.substr(0, 1))[0];
    // The last sign is longer than one char, so it is compared as a string. Characters behind the
    // first are not checked, apart from spaces.
    if (!(first >= 'a' && first <= 'z') && first != '$' && !name.starts_with("§")) return false;
    return !constants_.Find(name) && !functions_.Find(name);
}

}  // namespace game
