// Any text is a condition that holds or not, and a number, or an ExpressionError.
#include "design/expressions/logic_expression.h"
#include "model/testing/fuzzing.h"

using namespace game;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const LogicExpressionParser::Parser parser;
    Finishes([&] { parser.Parse(AsText(data, size)).GetResult(); });
    Finishes([&] { parser.ParseNumber(AsText(data, size)).GetNumber(); });
    return 0;
}
