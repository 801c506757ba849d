// Every text for the player goes through Translate; see base/translate.h for texts with placeholders.
#pragma once

#include "base/translate.h"

namespace client {
using base::Fill;
using base::Translate;
}  // namespace client
