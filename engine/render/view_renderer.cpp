#include "engine/render/view_renderer.h"

#include "engine/ui/camera_view.h"
#include "engine/ui/canvas/covering.h"

namespace engine {

CanvasRenderer::ViewTextures ViewRenderer::Draw(Renderer& renderer, const Canvas& canvas) {
    CanvasRenderer::ViewTextures textures;
    for (const Canvas::Quad& quad : SeenQuads(canvas)) {
        const CameraView* view = CameraView::Of(quad);
        if (!view) continue;
        const int width = static_cast<int>(view->Pixels().x), height = static_cast<int>(view->Pixels().y);
        auto& target = targets_[quad.page];
        const Edges edges = view->camera->background.a < 1 ? Edges::kSampled : Edges::kFiltered;  // cheaper, but opaque
        if (!target || target->width != width || target->height != height || edges_[quad.page] != edges)
            target = std::make_unique<Target>(width, height, edges_[quad.page] = edges);
        renderer.Draw(*view->camera, *target);
        target->Finish();
        textures[quad.page] = target->Texture();
    }
    std::erase_if(targets_, [&](const auto& entry) { return !textures.contains(entry.first); });
    return textures;
}

}  // namespace engine
