// What lies behind a plain box that fills the screen need not be drawn. This is read off the quads, so it holds from
// the frame in which a panel has arrived to the one in which it starts to leave, and no panel has to say so.
#pragma once

#include <span>

#include "engine/ui/canvas/canvas.h"

namespace engine {

bool IsCovered(const Canvas& canvas);  // nothing of the scene behind it can be seen
// The rows in which it can be seen, in pixels from the top: plain boxes from side to side hide those at either end.
struct Rows {
    float from, until;
};
Rows SeenRows(const Canvas& canvas);
std::span<const Canvas::Quad> SeenQuads(const Canvas& canvas);  // the front-most cover and all after it, or all

}  // namespace engine
