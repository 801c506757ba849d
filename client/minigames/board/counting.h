#pragma once

#include <cstdint>
#include <functional>

#include "engine/world.h"

namespace client {

// Shows the way from one amount to another: in at most a hundred steps, each a hundredth of a second long, and then
// exactly where it ends.
engine::Routine CountFigure(const engine::World& world, int64_t from, int64_t to, std::function<void(int64_t)> show);

}  // namespace client
