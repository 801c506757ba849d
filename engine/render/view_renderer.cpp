#include "engine/render/view_renderer.h"

#include "engine/ui/camera_view.h"
#include "engine/ui/covering.h"

namespace engine {

CanvasRenderer::ViewTextures ViewRenderer::Draw(Renderer& renderer, const Canvas& canvas) {
    CanvasRenderer::ViewTextures textures;
    for (const Canvas::Quad& quad : SeenQuads(canvas)) {
        const CameraView* view = CameraView::Of(quad);
        if (!view) continue;
        const int width = static_cast<int>(view->Pixels().x), height = static_cast<int>(view->Pixels().y);
        auto& target = targets_[quad.page];
        if (!target || target->width != width || target->height != height)
            target = std::make_unique<Target>(width, height, Edges::kSampled);
        renderer.Draw(*view->camera, *target);
        target->Finish();
        textures[quad.page] = target->Texture();
    }
    std::erase_if(targets_, [&](const auto& entry) { return !textures.contains(entry.first); });
    return textures;
}

}  // namespace engine
