#pragma once

#include "base/values.h"
#include "engine/device/settings.h"

namespace client {

// As far as the device knows, the player has seen all news up to now.
void HaveReadNews(engine::Settings& settings, base::UtcTime now);

}  // namespace client
