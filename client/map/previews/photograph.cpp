#include "client/map/previews/photograph.h"

#include "engine/app.h"
#include "engine/painter.h"

namespace client {

using namespace engine;

std::shared_ptr<const Sprite> Photograph(const Camera& camera, int width, int height) {
    Painter* painter = App::Current().painter;
    if (!painter) return nullptr;
    const float aspect = camera.aspect;  // others project with that of the screen
    constexpr int kLarge = 600;          // pixels; in such pictures the finer edges hardly show
    const bool isFiltered = camera.hasSky || (camera.background.a == 1 && width >= kLarge);
    Target target(width, height, isFiltered ? Edges::kFiltered : Edges::kSampled);
    painter->renderer.Draw(camera, target);
    target.Finish();
    camera.aspect = aspect;
    Bitmap bitmap{width, height, target.Pixels()};
    if (camera.hasSky)
        for (std::size_t alpha = 3; alpha < bitmap.rgba.size(); alpha += 4) bitmap.rgba[alpha] = 255;
    return Sprite::Make(std::move(bitmap));
}

}  // namespace client
