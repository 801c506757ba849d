#pragma once

namespace engine {

// Whether the screen shows all that the current camera sees. The first picture of a city takes some frames to make, in
// which there is only haze. Without a painter nothing is ever waited for.
bool IsPictureWhole();

}  // namespace engine
