#include "base/testing/items.h"

#include "base/record_table.h"

namespace base {

DEFINE_RECORD(ItemDesign)
DEFINE_RECORD(ItemStack)

}  // namespace base
