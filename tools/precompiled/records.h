// Precompiled for the rules and the server: what nearly all of their files need. A change to any of these compiles the
// whole game again, so what features edit stays out, but for the enums: no single record, design or operation.
#pragma once

#include "base/json.h"
#include "base/numbers.h"
#include "base/random.h"
#include "base/record.h"
#include "base/record_table.h"
#include "base/texts.h"
#include "design/design_table.h"
#include "model/enums.h"
#include "model/interfaces.h"
#include "model/rule_context.h"
#include "standard.h"
