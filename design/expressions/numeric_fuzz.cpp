// Any text is a formula with a value, or an ExpressionError.
#include "design/expressions/numeric_expression.h"
#include "model/testing/fuzzing.h"

using namespace game;

// A list's value must equal its first item. Formulas with random are exempt, since each evaluation
// draws anew. An ExpressionError is a proper end; other exceptions escape and stop the run.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) try {
    const Expression expression = ExpressionParser().EvaluateExpression(AsText(data, size));
    expression.ToString();
    const double value = expression.Value();
    const auto values = expression.MultiValue();
    if (values && !values->empty() && AsText(data, size).find("random") == std::string_view::npos)
        Require(AreSame(value, values->front()));
    return 0;
} catch (const ExpressionError&) {
    return 0;
}
