#include "api/economy/video_service.h"

#include "base/record_table.h"

namespace game {

DEFINE_RECORD(VideoWatchedRequest)
DEFINE_RECORD(VideoWatchedResponse)

}  // namespace game
