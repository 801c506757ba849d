#include "design/expressions/expression_text.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

constexpr size_t maxDepth = 1000, maxCharacters = 1'000'000;
constexpr size_t maxReadings = 200;  // of the whole text: each level of brackets and operators goes through it again

// The position behind the bracket that opens at `open`.
size_t EndOfBracket(std::string_view text, size_t open) {
    size_t nested = 0;
    for (size_t at = open; at < text.size(); ++at) {
        if (text[at] == '(') ++nested;
        if (text[at] == ')' && --nested == 0) return at + 1;
    }
    throw ParseException("Bracket not closed!");
}

}  // namespace

void FunctionTable::Set(std::string name, ExpressionFunction function) {
    auto changed = std::make_shared<Functions>(*functions_);
    changed->insert_or_assign(std::move(name), std::move(function));
    functions_ = std::move(changed);
}

void FunctionTable::Remove(std::string_view name) {
    auto changed = std::make_shared<Functions>(*functions_);
    if (const auto found = changed->find(name); found != changed->end()) changed->erase(found);
    functions_ = std::move(changed);
}

const FunctionTable::Functions::value_type* FunctionTable::Find(std::string_view name) const {
    const auto found = functions_->find(name);
    return found == functions_->end() ? nullptr : &*found;
}

std::string BracketHeap::CutOut(std::string_view text, std::string_view mark) {
    std::string result;
    for (size_t open; (open = text.find('(')) != text.npos;) {
        const size_t end = EndOfBracket(text, open);
        if (end == open + 2) throw ParseException("Bracket not closed!");
        result.append(text, 0, open).append(mark).append(std::to_string(contents_.size())).append(";");
        contents_.push_back(text.substr(open + 1, end - open - 2));
        text.remove_prefix(end);
    }
    return result.append(text);
}

ReadingLimit::Step::Step(ReadingLimit& limit, size_t characters) : limit_(limit) {
    if (limit.depth_ == 0) limit.mostCharacters_ = std::min(maxReadings * (characters + 10), maxCharacters);
    if (limit.depth_ >= maxDepth || (limit.characters_ += characters + 1) > limit.mostCharacters_)
        throw ParseException("Expression too large");
    ++limit.depth_;
}

double RoundHalfToEven(double value) { return std::nearbyint(value); }
double Smaller(double a, double b) { return a < b || std::isnan(a) ? a : b; }
double Larger(double a, double b) { return a > b || std::isnan(a) ? a : b; }

}  // namespace game
