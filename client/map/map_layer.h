#pragma once

// Layers of the map that rays and cameras tell apart.
namespace client::MapLayer {
inline constexpr int Water = 8, Preview = 9, Building = 11, Road = 15, Sign = 16, SeeThroughBuilding = 17, Hidden = 30;
}
