// What the tags of OpenStreetMap mean to us, in tiles and extracts alike.
#pragma once

#include <optional>

#include "atlas/building_tags.h"
#include "atlas/gazetteer.h"
#include "atlas/land_data.h"

namespace atlas {

// What a tag's value comes to: "tunnel=no" is said now and then, and means no more than no tag.
inline std::string_view Said(std::string_view value) { return value == "no" ? std::string_view() : value; }

// What we draw of a tile whose side is so long on the unrolled globe. Both throw for damaged data.
LandData ReadOpenMap(const std::string& data, glm::ivec2 place, double side, GuessFloors guessFloors);
void ReadNames(const std::string& data, int x, int y, GazetteerMaker& names);

// What belongs into a tile.
bool IsSpot(const Tags& tags);
bool IsLine(const Tags& tags);
bool IsArea(const Tags& tags);  // of a closed way
bool IsBuilding(const Tags& tags);
bool IsStreet(const Tags& tags);    // under the open sky, and to be walked along
bool IsFootpath(const Tags& tags);  // or a drive, likewise
bool IsCoast(const Tags& tags);
std::optional<LandData::LandKind> LandKindOf(const Tags& tags);

}  // namespace atlas
