#pragma once

#include "client/figure/poses.h"
#include "engine/ui/canvas/sprite.h"

namespace client {

struct FigureShot {
    engine::Vec3 middle = models::kFace;
    float height = .8f;        // metres of the figure that the picture holds
    float yaw = 0, pitch = 4;  // degrees; a yaw of 90 shows its right side
    glm::vec4 background{0};
    std::function<void(engine::Object& studio)> addProps;  // may be empty
};

// A copy of the figure as it is now, in a studio's light. Null while the game draws nothing.
std::shared_ptr<const engine::Sprite> PhotographFigure(const engine::Figure& model, const FigureShot& shot, int width,
                                                       int height);

}  // namespace client
