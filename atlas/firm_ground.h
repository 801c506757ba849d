#pragma once

#include "atlas/globe.h"

namespace atlas {

class Tiles;

// The place itself, or else the nearest one beside it where somebody can stand: neither in the water nor in a house. On
// a bridge one can. Reads the land around; throws where that fails.
LatLng FirmGround(Tiles& tiles, LatLng wanted);

}  // namespace atlas
