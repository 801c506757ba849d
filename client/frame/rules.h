#pragma once

#include "model/rule_context.h"

namespace client {

// What the rules need to know, from the game's data store. The store names itself when it is made, and null when it
// goes.
void UseRules(const game::RuleContext* context);
// An exception if there is none.
const game::RuleContext& Rules();

}  // namespace client
