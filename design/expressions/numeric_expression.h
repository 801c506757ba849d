// The formulas of design strings: "max(10, 3 * 4)". Names were replaced by numbers before.
//
//     ExpressionParser::Eval("2 ^ (1 + 2)")  // 8
//
// The text is split at its loosest operator, then each piece likewise: "," "+" "-" "*" "/" "^". Hence a sign behind
// another operator is an error, "2*-3", and "1,000" is a list whose value is 1. Client and server agree on that.
#pragma once

#include <optional>

#include "design/expressions/expression_text.h"

namespace game {

// A formula, read once, that can be evaluated often.
class Expression {
public:
    struct Parameter {
        std::string Name;
        double Value = 0;
    };

    // Names that mean nothing else, each once.
    std::vector<Parameter> Parameters;

    // Throws ParameterException.
    double Value() const { return ValueWith(OwnValues()); }
    // With these values for the Parameters, in their order, so that threads can share one expression.
    double ValueWith(std::span<const double> parameters) const { return ValueOf(nodes_.size() - 1, parameters); }
    // Nothing happens when the formula has no such name.
    void SetVariable(std::string_view name, double value);
    // Nothing unless the formula is a list.
    std::optional<std::vector<double>> MultiValue() const;

    // These first set the named parameters, as many as both lists hold.
    using Names = std::vector<std::string>;
    using Arguments = std::vector<double>;
    double Invoke(const Arguments& values, const Names& names);
    std::optional<std::vector<double>> InvokeMultiResult(const Arguments& values, const Names& names);
    // The same as functions, each with a copy of the formula.
    std::function<double(const Arguments&)> ToDelegate(Names names) const;
    std::function<std::optional<std::vector<double>>(const Arguments&)> ToMultiResultDelegate(Names names) const;

    // With all brackets: "( 1 + ( 2 * 3 ) )".
    std::string ToString() const { return TextOf(nodes_.size() - 1); }

private:
    friend class ExpressionReader;

    enum class Kind : uint8_t {
        Number,
        Parameter,
        OperationSum,
        OperationProduct,
        OperationPower,
        OperationNegate,
        OperationReciprocal,
        MultiParameterList,
        CustomFunction,
    };
    struct Node {
        Kind kind;
        double number = 0;
        size_t parameter = 0;                                            // in Parameters
        const FunctionTable::Functions::value_type* function = nullptr;  // in functions_ or constants_
        uint32_t firstPart = 0, partCount = 0;                           // in parts_
    };

    std::span<const uint32_t> PartsOf(const Node& node) const {
        return {parts_.data() + node.firstPart, node.partCount};
    }
    void SetVariables(const Arguments& values, const Names& names);
    std::vector<double> OwnValues() const;
    double ValueOf(size_t index, std::span<const double> parameters) const;
    std::vector<double> PartValues(const Node& node, std::span<const double> parameters) const;
    std::string TextOf(size_t index) const;
    std::string TextOfParts(const Node& node, std::string_view between) const;

    std::vector<Node> nodes_;  // the whole stands behind its parts, so the last is the root
    std::vector<uint32_t> parts_;
    FunctionTable functions_, constants_;
};

class ExpressionParser {
public:
    // Knows floor, ceiling, round, min, max, exp, ln, log10, sqrt, pow, lerp, inverselerp and random.
    ExpressionParser();

    void AddFunc(std::string name, ExpressionFunction function) {
        functions_.Set(std::move(name), std::move(function));
    }
    bool HasFunc(std::string_view name) const { return functions_.Find(name); }
    void RemoveFunc(std::string_view name) { functions_.Remove(name); }
    void AddConst(std::string name, std::function<double()> value);
    void RemoveConst(std::string_view name) { constants_.Remove(name); }

    // Throws ParseException.
    Expression EvaluateExpression(std::string_view text) const;
    // Throws ExpressionError, as reading or evaluating fails.
    double Evaluate(std::string_view text) const { return EvaluateExpression(text).Value(); }
    static double Eval(std::string_view text) { return ExpressionParser().Evaluate(text); }

    // Whether the name can stand for a parameter.
    bool ValidIdentifier(std::string_view name) const;

private:
    friend class ExpressionReader;

    FunctionTable functions_, constants_;
};

}  // namespace game
