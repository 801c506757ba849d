// The conditions of requirement strings: "5 >= 3 && (2 < 1 or not true)". Names were replaced by numbers before; those
// that are left read as 0 and false.
//
//     LogicExpressionParser::Parser().Parse("5 >= 3").GetResult()
//
// Like formulas, the text is split at its loosest operator: or, xor, and, one comparison, not; inside numbers "," "+"
// "-" "*" "/" "^". Hence "not 2 > 3" compares "not 2" with 3, and "2^3 > 5" is an exclusive or: client and server agree
// on that.
#pragma once

#include "design/expressions/expression_text.h"

namespace game::LogicExpressionParser {

class Parser;

// A number or a truth, or a function that is asked for one at each evaluation. Without any it is 0 and false.
class ValueProvider {
public:
    void Set(double number) {
        number_ = number;
        callback_ = nullptr;
    }
    void Set(bool truth) { Set(double(truth)); }
    void Set(std::invocable auto callback) { callback_ = std::move(callback); }
    double GetNumber() const { return callback_ ? callback_() : number_; }
    bool GetResult() const { return GetNumber() > 0; }

private:
    double number_ = 0;
    std::function<double()> callback_;
};

// A name that may have got a value.
class ExpressionVariable : public ValueProvider {};

// Gives a meaning to what stands in curly brackets. The game itself has none.
class ICommandParser {
public:
    virtual ~ICommandParser() = default;
    // False: the command is not one of its own.
    virtual bool Parse(const Parser& parser, std::string_view command, ValueProvider& result) = 0;
};

// Knows e, pi, r2d (degrees per radian) and d2r, unless it is made without them.
class ExpressionContext {
public:
    explicit ExpressionContext(bool knowsConstants = true) : knowsConstants_(knowsConstants) {}

    // Null for a name that means nothing yet.
    const ExpressionVariable* FindVariable(std::string_view name) const;
    ExpressionVariable& GetVariable(std::string_view name);

private:
    const ExpressionVariable* FindConstant(std::string_view name) const;

    std::map<std::string, ExpressionVariable, std::less<>> variables_;
    bool knowsConstants_;
};

// A tree of conditions and numbers.
class ExpressionTree {
public:
    const Ref<ExpressionContext>& Context() const { return context_; }
    ExpressionVariable& operator[](std::string_view name) { return context_->GetVariable(name); }

protected:
    bool Result() const { return ResultOf(nodes_.size() - 1); }
    double Number() const { return NumberOf(nodes_.size() - 1); }

private:
    friend class TreeReader;

    enum class Kind : uint8_t {
        CombineOr,
        CombineXor,
        CombineAnd,
        CombineNot,
        CompareEqual,
        CompareNotEqual,
        CompareGreaterOrEqual,
        CompareGreater,
        CompareLowerOrEqual,
        CompareLower,
        NumberToBool,
        ConstantNumber,
        Variable,
        OperationAdd,
        OperationNegate,
        OperationProduct,
        OperationReciprocal,
        OperationPower,
        ParameterList,
        CustomFunction,
        BoolToNumber,
    };
    struct Node {
        Kind kind;
        double number = 0;
        const ValueProvider* variable = nullptr;       // in context_ or commands_
        const ExpressionFunction* function = nullptr;  // in functions_
        uint32_t firstPart = 0, partCount = 0;         // in parts_
    };

    std::span<const uint32_t> PartsOf(const Node& node) const {
        return {parts_.data() + node.firstPart, node.partCount};
    }
    bool ResultOf(size_t index) const;
    double NumberOf(size_t index) const;

    std::vector<Node> nodes_;  // the whole stands behind its parts, so the last is the root
    std::vector<uint32_t> parts_;
    FunctionTable functions_;  // keeps those of the nodes alive
    Ref<ExpressionContext> context_;
    std::vector<Ref<const ValueProvider>> commands_;
};

class LogicExpression : public ExpressionTree {
public:
    // Throws ParameterException.
    bool GetResult() const { return Result(); }
};

class NumberExpression : public ExpressionTree {
public:
    // Throws ParameterException.
    double GetNumber() const { return Number(); }
};

// Knows floor, ceiling, round, min, max, exp, ln, log10, sqrt, pow, lerp, inverselerp, random, clamp and clamp01,
// unless it is made without them.
class ParsingContext {
public:
    explicit ParsingContext(bool knowsFunctions = true);
    void AddFunction(std::string name, ExpressionFunction function) {
        functions_.Set(std::move(name), std::move(function));
    }
    // Null when unknown.
    const ExpressionFunction* GetFunction(std::string_view name) const;

    void AddCommandParser(Ref<ICommandParser> parser) { commandParsers_.push_back(std::move(parser)); }
    // From the first parser that takes the command; without a value if none does.
    ValueProvider ParseCommand(const Parser& parser, std::string_view command) const;

private:
    friend class TreeReader;
    FunctionTable functions_;
    std::vector<Ref<ICommandParser>> commandParsers_;
};

class Parser {
public:
    explicit Parser(ParsingContext parsingContext = ParsingContext()) : parsingContext_(std::move(parsingContext)) {}

    // The variables of all texts that are read without a context of their own.
    const Ref<ExpressionContext> context = std::make_shared<ExpressionContext>();

    // Throws ParseException. Any text with "isdebug" is false.
    LogicExpression Parse(std::string_view text, Ref<ExpressionContext> ownContext = nullptr) const;
    // Throws ParseException.
    NumberExpression ParseNumber(std::string_view text, Ref<ExpressionContext> ownContext = nullptr) const;

    // Whether the name can stand for a variable.
    static bool ValidIdentifier(std::string_view name);

private:
    friend class TreeReader;
    ParsingContext parsingContext_;
};

}  // namespace game::LogicExpressionParser
