#pragma once

#include "atlas/gazetteer.h"
#include "atlas/land_data.h"

namespace atlas {

// What we draw of a tile with the tags of OpenStreetMap. Throws for damaged data.
LandData ReadOpenMap(const std::string& data, int x, int y);
void ReadNames(const std::string& data, int x, int y, GazetteerMaker& names);

}  // namespace atlas
