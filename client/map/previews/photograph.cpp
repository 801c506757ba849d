#include "client/map/previews/photograph.h"

#include "engine/app.h"
#include "engine/painter.h"

namespace client {

using namespace engine;

std::shared_ptr<const Sprite> Photograph(const Camera& camera, int width, int height) {
    Painter* painter = App::Current().painter;
    if (!painter) return nullptr;
    const float aspect = camera.aspect;  // others project with that of the screen
    // With a sky it is drawn as the map is: other edges would need shaders of their own, which take 60 ms to make.
    Target target(width, height, camera.hasSky ? Edges::kFiltered : Edges::kSampled);
    painter->renderer.Draw(camera, target);
    target.Finish();
    camera.aspect = aspect;
    Bitmap bitmap{width, height, target.Pixels()};
    if (camera.hasSky)
        for (std::size_t alpha = 3; alpha < bitmap.rgba.size(); alpha += 4) bitmap.rgba[alpha] = 255;
    return Sprite::Make(std::move(bitmap));
}

}  // namespace client
