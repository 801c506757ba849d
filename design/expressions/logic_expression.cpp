#include "design/expressions/logic_expression.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "base/numbers.h"
#include "base/random.h"
#include "base/texts.h"

namespace game::LogicExpressionParser {
namespace {

using Values = std::span<const double>;

// A parameter that is missing reads as 0.
double At(Values p, size_t index) { return index < p.size() ? p[index] : 0; }

double Random(Values p) {
    thread_local SeededRandom random;
    const double r = random.NextDouble();
    return p.size() > 1 ? p[0] + r * (p[1] - p[0]) : r * At(p, 0);
}

double InverseLerp(Values p) {
    if (p.size() < 3) throw ParameterException("InverseLerp need 3 parameters.");
    return p[2] < p[0] ? 0 : p[2] > p[1] ? 1 : (p[2] - p[0]) / (p[1] - p[0]);
}

double Clamp(double value, double from, double to) { return value < from ? from : value > to ? to : value; }

const FunctionTable& BuiltInFunctions() {
    static const FunctionTable functions{
        {"floor", [](Values p) { return std::floor(At(p, 0)); }},
        {"ceiling", [](Values p) { return std::ceil(At(p, 0)); }},
        {"round", [](Values p) { return RoundHalfToEven(At(p, 0)); }},
        {"min", [](Values p) { return Smaller(At(p, 0), At(p, 1)); }},
        {"max", [](Values p) { return Larger(At(p, 0), At(p, 1)); }},
        {"exp", [](Values p) { return std::exp(At(p, 0)); }},
        {"ln", [](Values p) { return std::log(At(p, 0)); }},
        {"log10", [](Values p) { return std::log10(At(p, 0)); }},
        {"sqrt", [](Values p) { return std::sqrt(At(p, 0)); }},
        {"pow", [](Values p) { return std::pow(At(p, 0), At(p, 1)); }},
        {"lerp", [](Values p) { return At(p, 0) + (At(p, 1) - At(p, 0)) * At(p, 2); }},
        {"inverselerp", InverseLerp},
        {"random", Random},
        {"clamp", [](Values p) { return Clamp(At(p, 0), At(p, 1), At(p, 2)); }},
        {"clamp01", [](Values p) { return At(p, 0) < 0 ? 0 : Smaller(At(p, 0), 1); }},
    };
    return functions;
}

ExpressionVariable Constant(double value) {
    ExpressionVariable constant;
    constant.Set(value);
    return constant;
}

}  // namespace

const ExpressionVariable* ExpressionContext::FindConstant(std::string_view name) const {
    static const std::map<std::string, ExpressionVariable, std::less<>> constants{
        {"e", Constant(2.718281828459045)},
        {"pi", Constant(3.141592653589793)},
        {"r2d", Constant(57.29577951308232)},
        {"d2r", Constant(0.017453292519943295)},
    };
    const auto found = knowsConstants_ ? constants.find(name) : constants.end();
    return found == constants.end() ? nullptr : &found->second;
}

const ExpressionVariable* ExpressionContext::FindVariable(std::string_view name) const {
    const auto found = variables_.find(name);
    return found == variables_.end() ? FindConstant(name) : &found->second;
}

ExpressionVariable& ExpressionContext::GetVariable(std::string_view name) {
    const auto found = variables_.find(name);
    if (found != variables_.end()) return found->second;
    const ExpressionVariable* constant = FindConstant(name);
    return variables_.emplace(name, constant ? *constant : ExpressionVariable()).first->second;
}

// Builds the nodes of one expression.
class TreeReader {
public:
    TreeReader(ExpressionTree& tree, const Parser& parser, Ref<ExpressionContext> variables)
        : tree_(tree), parser_(parser) {
        tree_.functions_ = parser.parsingContext_.functions_;
        tree_.context_ = std::move(variables);
    }

    void ReadLogic(std::string_view text) {
        const std::string withoutCommands = CutOutCommands(text);
        ParseLogicResult(withoutCommands, maxChanges);
    }
    void ReadNumber(std::string_view text) {
        const std::string withoutCommands = CutOutCommands(text);
        ParseNumber(withoutCommands, maxChanges);
    }

private:
    using Kind = ExpressionTree::Kind;
    using Node = ExpressionTree::Node;

    static constexpr int maxChanges = 20;  // between condition and number

    static constexpr struct {
        std::string_view sign;
        Kind whole;
    } combinations[] = {
        {" or ", Kind::CombineOr}, {"||", Kind::CombineOr},     {" xor ", Kind::CombineXor},
        {"^", Kind::CombineXor},   {" and ", Kind::CombineAnd}, {"&&", Kind::CombineAnd},
    };
    static constexpr struct {
        std::string_view sign;
        Kind kind;
    } comparisons[] = {
        {"==", Kind::CompareEqual},  {"!=", Kind::CompareNotEqual},     {">=", Kind::CompareGreaterOrEqual},
        {">", Kind::CompareGreater}, {"<=", Kind::CompareLowerOrEqual}, {"<", Kind::CompareLower},
    };
    struct Operator {
        char sign;
        Kind whole;
        Kind laterPiece;  // what each piece but the first becomes; ConstantNumber: it stays as it is
        bool skipsEmptyPieces, wrapsOnePiece;
    };
    static constexpr Operator operators[] = {
        {',', Kind::ParameterList, Kind::ConstantNumber, true, false},
        {'+', Kind::OperationAdd, Kind::ConstantNumber, true, false},
        {'-', Kind::OperationAdd, Kind::OperationNegate, true, false},
        {'*', Kind::OperationProduct, Kind::ConstantNumber, false, false},
        {'/', Kind::OperationProduct, Kind::OperationReciprocal, true, true},
    };

    // Commands stand in curly brackets.
    std::string CutOutCommands(std::string_view text) {
        std::string result;
        for (size_t open; (open = text.find('{')) != text.npos;) {
            size_t end = open + 1;
            for (int nested = 1; nested > 0; ++end) {
                if (end == text.size()) throw ParseException("Bracket not closed!");
                nested += text[end] == '{' ? 1 : text[end] == '}' ? -1 : 0;
            }
            if (end == open + 2) throw ParseException("Bracket not closed!");
            result.append(text, 0, open).append("$C").append(std::to_string(tree_.commands_.size())).append(";");
            const std::string_view command = Trimmed(text.substr(open + 1, end - open - 2));
            tree_.commands_.push_back(
                std::make_shared<ValueProvider>(parser_.parsingContext_.ParseCommand(parser_, command)));
            text.remove_prefix(end);
        }
        return result.append(text);
    }

    // Each of these adds nodes and returns the last one, which is the whole text.
    uint32_t ParseLogicResult(std::string_view text, int depth) {
        text = Trimmed(text);
        const ReadingLimit::Step step(limit_, text.size());
        if (text.find('(') == text.npos) return ParseLogicWithoutBrackets(text, depth - 1);
        return ParseLogicWithoutBrackets(brackets_.CutOut(text, "$B"), depth - 1);
    }

    uint32_t ParseLogicWithoutBrackets(std::string_view text, int depth) {
        for (const auto& [sign, whole] : combinations)
            if (text.find(sign) != text.npos) return ParseCombination(text, sign, whole, depth);
        for (const auto& [sign, kind] : comparisons)
            if (text.find(sign) != text.npos) return ParseComparison(text, sign, kind, depth);
        if (text.starts_with("not ")) return Add({Kind::CombineNot}, {{ParseLogicResult(text.substr(4), depth)}});
        if (text.starts_with("!")) return Add({Kind::CombineNot}, {{ParseLogicResult(text.substr(1), depth)}});
        if (text == "true" || text == "false") return Add({Kind::ConstantNumber, text == "true" ? 1.0 : 0.0});
        if (const auto* content = FindBracket(text)) return ParseLogicResult(*content, depth);
        if (const auto* command = FindCommand(text)) return Add({Kind::Variable, 0, command});
        if (Parser::ValidIdentifier(text)) return AddVariable(text);
        if (depth < 1) throw ParseException("Unexpected end / expression");
        return Add({Kind::NumberToBool}, {{ParseNumber(text, depth)}});
    }

    uint32_t ParseCombination(std::string_view text, std::string_view sign, Kind whole, int depth) {
        std::vector<uint32_t> pieces;
        for (const std::string_view piece : Split(text, sign))
            if (!Trimmed(piece).empty()) pieces.push_back(ParseLogicResult(piece, depth));
        return pieces.size() == 1 ? pieces[0] : Add({whole}, pieces);
    }

    uint32_t ParseComparison(std::string_view text, std::string_view sign, Kind kind, int depth) {
        auto sides = Split(text, sign);
        std::erase(sides, "");
        if (sides.size() != 2) throw ParseException(std::string(sign) + " operator needs an expression on either side");
        const uint32_t left = ParseNumber(sides[0], depth), right = ParseNumber(sides[1], depth);
        return Add({kind}, {{left, right}});
    }

    uint32_t ParseNumber(std::string_view text, int depth) {
        text = Trimmed(text);
        const ReadingLimit::Step step(limit_, text.size());
        if (text.find('(') == text.npos) return ParseNumberWithoutBrackets(text, depth);
        return ParseNumberWithoutBrackets(brackets_.CutOut(text, "$B"), depth);
    }

    uint32_t ParseNumberWithoutBrackets(std::string_view text, int depth) {
        for (const Operator& by : operators)
            if (text.find(by.sign) != text.npos) return ParseOperation(text, by, depth);
        if (const size_t at = text.find('^'); at != text.npos) {
            const uint32_t base = ParseNumber(text.substr(0, at), depth),
                           power = ParseNumber(text.substr(at + 1), depth);
            return Add({Kind::OperationPower}, {{base, power}});
        }
        const std::string_view* content = FindBracket(text);
        if (const auto* function = tree_.functions_.Find(Trimmed(text.substr(0, text.find("$B")))); content && function)
            return ParseCall(function->second, *content, depth);
        if (content) return ParseNumber(*content, depth);
        if (const auto* command = FindCommand(text)) return Add({Kind::Variable, 0, command});
        if (const auto number = ParseDecimal(text)) return Add({Kind::ConstantNumber, *number});
        if (Parser::ValidIdentifier(text)) return AddVariable(text);
        if (depth < 1) throw ParseException("Unexpected end / expression ->" + std::string(text));
        return Add({Kind::BoolToNumber}, {{ParseLogicResult(text, depth)}});
    }

    uint32_t ParseOperation(std::string_view text, const Operator& by, int depth) {
        std::vector<uint32_t> pieces;
        for (size_t from = 0, end = 0; end != text.npos; from = end + 1) {
            end = text.find(by.sign, from);
            const std::string_view piece = text.substr(from, end - from);
            if (by.skipsEmptyPieces && Trimmed(piece).empty()) continue;
            const uint32_t node = ParseNumber(piece, depth);
            const bool isFirst = by.sign == '/' ? pieces.empty() : from == 0;  // "/4" is 4, but "-4" is not
            pieces.push_back(isFirst || by.laterPiece == Kind::ConstantNumber ? node : Add({by.laterPiece}, {{node}}));
        }
        if (pieces.size() == 1 && !by.wrapsOnePiece) return pieces[0];
        return Add({by.whole}, by.whole == Kind::ParameterList ? pieces : Flattened(pieces, by.whole));
    }

    // Sums of sums are one sum, products likewise: that decides how they round.
    std::vector<uint32_t> Flattened(const std::vector<uint32_t>& pieces, Kind whole) const {
        std::vector<uint32_t> parts;
        for (const uint32_t piece : pieces) {
            const Node& node = tree_.nodes_[piece];
            if (node.kind != whole) parts.push_back(piece);
            else
                for (const uint32_t part : tree_.PartsOf(node)) parts.push_back(part);
        }
        return parts;
    }

    uint32_t ParseCall(const ExpressionFunction& function, std::string_view parameters, int depth) {
        const uint32_t node = ParseNumber(parameters, depth);
        const Node list = tree_.nodes_[node];
        if (list.kind != Kind::ParameterList) return Add({Kind::CustomFunction, 0, nullptr, &function}, {{node}});
        return Add({Kind::CustomFunction, 0, nullptr, &function, list.firstPart, list.partCount});
    }

    // The number in the first token of a kind, "$B7;"; nothing when the text has none.
    std::optional<size_t> TokenNumber(std::string_view text, char kind) const {
        const size_t mark = text.find('$'), end = text.find(';');
        if (mark == text.npos || end == text.npos || end < 3) return std::nullopt;
        const auto number = mark + 2 <= end ? ParseWhole<size_t>(text.substr(mark + 2, end - mark - 2)) : std::nullopt;
        if (!number) throw ParseException("Can't parse bracket substitution token");
        return text[mark + 1] == kind ? number : std::nullopt;
    }
    const std::string_view* FindBracket(std::string_view text) const {
        const auto number = TokenNumber(text, 'B');
        return number ? brackets_.Find(*number) : nullptr;
    }
    const ValueProvider* FindCommand(std::string_view text) const {
        const auto number = TokenNumber(text, 'C');
        return number && *number < tree_.commands_.size() ? tree_.commands_[*number].get() : nullptr;
    }

    uint32_t AddVariable(std::string_view name) {
        return Add({Kind::Variable, 0, &tree_.context_->GetVariable(Trimmed(name))});
    }

    uint32_t Add(Node node, std::span<const uint32_t> parts = {}) {
        if (!parts.empty()) {
            node.firstPart = uint32_t(tree_.parts_.size());
            node.partCount = uint32_t(parts.size());
            tree_.parts_.insert(tree_.parts_.end(), parts.begin(), parts.end());
        }
        tree_.nodes_.push_back(node);
        return uint32_t(tree_.nodes_.size() - 1);
    }

    ExpressionTree& tree_;
    const Parser& parser_;
    BracketHeap brackets_;
    ReadingLimit limit_;
};

bool ExpressionTree::ResultOf(size_t index) const {
    const Node& node = nodes_[index];
    const auto parts = PartsOf(node);
    const auto isTrue = [this](uint32_t part) { return ResultOf(part); };
    switch (node.kind) {
        case Kind::CombineOr: return std::any_of(parts.begin(), parts.end(), isTrue);
        case Kind::CombineAnd: return std::all_of(parts.begin(), parts.end(), isTrue);
        case Kind::CombineXor: return std::count_if(parts.begin(), parts.end(), isTrue) % 2 == 1;
        case Kind::CombineNot: return !ResultOf(parts[0]);
        case Kind::CompareEqual: return NumberOf(parts[0]) == NumberOf(parts[1]);
        case Kind::CompareNotEqual: return NumberOf(parts[0]) != NumberOf(parts[1]);
        case Kind::CompareGreaterOrEqual: return NumberOf(parts[0]) >= NumberOf(parts[1]);
        case Kind::CompareGreater: return NumberOf(parts[0]) > NumberOf(parts[1]);
        case Kind::CompareLowerOrEqual: return NumberOf(parts[0]) <= NumberOf(parts[1]);
        case Kind::CompareLower: return NumberOf(parts[0]) < NumberOf(parts[1]);
        case Kind::NumberToBool: return NumberOf(parts[0]) > 0;
        default: return NumberOf(index) > 0;
    }
}

double ExpressionTree::NumberOf(size_t index) const {
    const Node& node = nodes_[index];
    const auto parts = PartsOf(node);
    switch (node.kind) {
        case Kind::ConstantNumber: return node.number;
        case Kind::Variable: return node.variable->GetNumber();
        case Kind::OperationAdd: {
            double sum = 0;
            for (const uint32_t part : parts) sum += NumberOf(part);
            return sum;
        }
        case Kind::OperationProduct: {
            double product = 1;
            for (const uint32_t part : parts) product *= NumberOf(part);
            return product;
        }
        case Kind::OperationNegate: return -NumberOf(parts[0]);
        case Kind::OperationReciprocal: return 1 / NumberOf(parts[0]);
        case Kind::OperationPower: return std::pow(NumberOf(parts[0]), NumberOf(parts[1]));
        case Kind::ParameterList: return parts.empty() ? 0 : NumberOf(parts[0]);
        case Kind::CustomFunction: {
            std::vector<double> parameters;
            for (const uint32_t part : parts) parameters.push_back(NumberOf(part));
            return (*node.function)(parameters);
        }
        case Kind::BoolToNumber: return ResultOf(parts[0]);
        default: return ResultOf(index);
    }
}

ParsingContext::ParsingContext(bool knowsFunctions)
    : functions_(knowsFunctions ? BuiltInFunctions() : FunctionTable()) {}

const ExpressionFunction* ParsingContext::GetFunction(std::string_view name) const {
    const auto* found = functions_.Find(name);
    return found ? &found->second : nullptr;
}

ValueProvider ParsingContext::ParseCommand(const Parser& parser, std::string_view command) const {
    for (const auto& commandParser : commandParsers_)
        if (ValueProvider result; commandParser->Parse(parser, command, result)) return result;
    return {};
}

LogicExpression Parser::Parse(std::string_view text, Ref<ExpressionContext> ownContext) const {
    const bool isDebug = text.find("isdebug") != text.npos;
    LogicExpression expression;
    TreeReader(expression, *this, ownContext ? ownContext : context).ReadLogic(isDebug ? "0 > 1" : text);
    return expression;
}

NumberExpression Parser::ParseNumber(std::string_view text, Ref<ExpressionContext> ownContext) const {
    NumberExpression expression;
    TreeReader(expression, *this, ownContext ? ownContext : context).ReadNumber(text);
    return expression;
}

bool Parser::ValidIdentifier(std::string_view name) {
    name = Trimmed(name);
    if (name.empty() || name.find(' ') != name.npos) return false;
    return name[0] == '_' || (name[0] >= 'a' && name[0] <= 'z') || (name[0] >= 'A' && name[0] <= 'Z');
}

}  // namespace game::LogicExpressionParser
