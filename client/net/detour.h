#pragma once

#include "client/net/api_requests.h"

namespace client {

// While it is set, requests to the game server go this way. Unlike with a `transport`, the channels stay.
inline APIControllerBase::Transport apiDetour;

}  // namespace client
