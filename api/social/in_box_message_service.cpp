#include "api/social/in_box_message_service.h"

#include "base/record_table.h"

namespace game {

DEFINE_RECORD(ArchiveInBoxMessageRequest)
DEFINE_RECORD(ArchiveInBoxMessageResponse)

}  // namespace game
