#include "engine/ui/canvas/quad_runs.h"

using namespace engine;

TEST_CASE("signs side by side are drawn in two calls, and what lies over another sign still does") {
    const auto quad = [](float x, Canvas::Mode mode, float name) {
        return Canvas::Quad{.middle = {x, 50},
                            .half = {20, 20},
                            .xAxis = {1, 0},
                            .yAxis = {0, 1},
                            .radius = name,
                            .soft = .5f,
                            .mode = static_cast<float>(mode),
                            .clip = {0, 0, 1000, 100},
                            .clipRadius = -1};
    };
    const auto order = [](const std::vector<Canvas::Quad>& quads) {
        const QuadRuns runs(quads);
        std::string names;
        for (const QuadRuns::Run& run : runs.All()) {
            for (const Canvas::Quad& one : run.quads) names += std::to_string(static_cast<int>(one.radius));
            names += ' ';
        }
        return names;
    };
    std::vector<Canvas::Quad> quads;
    for (int i = 0; i < 3; ++i)
        for (const auto mode : {Canvas::kBox, Canvas::kGlyph})
            quads.push_back(quad(static_cast<float>(i) * 100 + 50, mode, static_cast<float>(quads.size())));
    CHECK(order(quads) == "024 135 ");
    quads.push_back(quad(80, Canvas::kBox, 6));  // its edge touches the first sign
    quads.push_back(quad(160, Canvas::kBox, 7));
    quads.push_back(quad(2000, Canvas::kBox, 8));  // cut off
    CHECK(order(quads) == "024 135 67 ");
}
