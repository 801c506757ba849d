// What the tags of a building tell about its look and its floors.
#pragma once

#include "atlas/gazetteer.h"
#include "atlas/land_data.h"

namespace atlas {

bool IsOpenRoof(const Tags& tags);  // on posts: nobody lives there
LandData::Building::Look LookOf(const Tags& tags, float area);

// Floors of a building that tells neither them nor its height. The delivered tiles keep the first guess, since players
// own rooms by it.
using GuessFloors = int (*)(const Tags& tags, float area);
int GuessFloorsByArea(const Tags& tags, float area);
int GuessFloorsByKind(const Tags& tags, float area);

}  // namespace atlas
