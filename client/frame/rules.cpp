#include "client/frame/rules.h"

namespace client {

namespace {
const game::RuleContext* current = nullptr;
}

void UseRules(const game::RuleContext* context) { current = context; }

const game::RuleContext& Rules() {
    if (!current) throw std::logic_error("the game has no data yet");
    return *current;
}

}  // namespace client
