#include "base/testing/player.h"

#include "base/record_table.h"
#include "base/testing/items.h"

namespace base {

DEFINE_RECORD(PlayerAbility)
DEFINE_RECORD(Player)

}  // namespace base
