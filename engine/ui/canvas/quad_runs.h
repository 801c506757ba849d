// Quads of a canvas, sorted so that few calls draw them: each run is of one kind, and its program does no more than
// that kind needs. What overlaps keeps its order.
#pragma once

#include <span>

#include "engine/ui/canvas/canvas.h"

namespace engine {

class QuadRuns {
public:
    enum Kind { kBox, kPicture, kSpecial, kView };
    struct Run {
        Kind kind;
        float ownPage;  // whose texture it takes; 0: the atlas
        std::vector<Canvas::Quad> quads;
    };

    explicit QuadRuns(std::span<const Canvas::Quad> quads);
    const std::vector<Run>& All() const { return runs_; }

private:
    // The last run of that kind with nothing over the area in any later one; past the end if there is none.
    std::size_t Find(Kind kind, float ownPage, const Area& area) const;
    bool Covers(std::size_t run, const Area& area) const;

    std::vector<Run> runs_;
    std::vector<std::vector<Area>> areas_;  // of each run's quads, after one that holds them all
};

}  // namespace engine
