#pragma once

#include "base/folders.h"
#include "engine/maps/atlas.h"
#include "engine/workers.h"

namespace client {

// City data and the threads that prepare it, shared by all maps of the game.
struct MapSource {
    engine::Tiles tiles{engine::Tiles::FromFolder(base::FetchedFolder() / "tiles")};
    engine::Workers workers;

    static MapSource& Get() {
        static MapSource source;  // at the program's end its threads are joined first, then the tiles go
        return source;
    }
};

}  // namespace client
