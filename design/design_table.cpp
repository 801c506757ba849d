#include "design/design_table.h"

#include "base/record_table.h"

namespace game {

DEFINE_RECORD(DesignRow)

}  // namespace game
