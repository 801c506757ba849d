#pragma once

#include "engine/ui/canvas/sprite.h"

namespace client {

// The whole Earth unrolled, as engine::Globe shows it: the colours of the map, white poles, sand where it is dry.
// `land` is how much of each pixel is land, as atlas::LandCover gives it. Takes some tenths of a second.
engine::Bitmap PaintEarth(const std::vector<float>& land, int height);

}  // namespace client
