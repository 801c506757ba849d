// A formula of a room's values, read once with its design and evaluated for many rooms.
#pragma once

#include <optional>

#include "design/expressions/numeric_expression.h"

namespace game {

class RuleContext;
struct ZVDivision;

// Gives exactly what replacing the room's names in the text and reading it anew would give. Where that is not sure,
// because a name stands inside another word or a value brings its own minus sign, it does just that.
class RoomFormula {
public:
    explicit RoomFormula(std::string_view text);

    const std::string& Source() const { return source_; }
    // Whether ValueFor can do without reading the text again.
    bool IsParsed() const { return parsed_.has_value(); }

    // Throws ExpressionError. Any thread may ask.
    double ValueFor(const RuleContext& context, const ZVDivision& division) const;

private:
    std::string source_;
    std::optional<Expression> parsed_;
    std::vector<size_t> names_;  // for each of its parameters, which of the room's names it is
};

}  // namespace game
