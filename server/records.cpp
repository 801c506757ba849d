#include "server/records.h"

#include "base/record_table.h"

namespace game {

DEFINE_RECORD(Account)
DEFINE_RECORD(Session)
DEFINE_RECORD(ClockSetting)
DEFINE_RECORD(ChannelChoice)
DEFINE_RECORD(ChannelRequest)
DEFINE_RECORD(ChannelEvent)

}  // namespace game
