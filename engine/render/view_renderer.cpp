#include "engine/render/view_renderer.h"

#include <set>

#include "engine/ui/camera_view.h"
#include "engine/ui/canvas/covering.h"

namespace engine {

bool ViewRenderer::Draw(Renderer& renderer, const Canvas& canvas) {
    std::set<float> seen;
    for (const Canvas::Quad& quad : SeenQuads(canvas)) {
        const CameraView* view = CameraView::Of(quad);
        if (!view) continue;
        const int width = static_cast<int>(view->Pixels().x), height = static_cast<int>(view->Pixels().y);
        auto& target = targets_[quad.page];
        const Edges edges = view->camera->background.a < 1 ? Edges::kSampled : Edges::kFiltered;  // cheaper, but opaque
        if (!target || target->width != width || target->height != height || edges_[quad.page] != edges)
            target = std::make_unique<Target>(width, height, edges_[quad.page] = edges);
        renderer.Draw(*view->camera, *target);
        seen.insert(quad.page);
    }
    std::erase_if(targets_, [&](const auto& entry) { return !seen.contains(entry.first); });
    return !targets_.empty();
}

CanvasRenderer::ViewTextures ViewRenderer::Textures() {
    CanvasRenderer::ViewTextures textures;
    for (const auto& [page, target] : targets_) {
        target->Finish();
        textures[page] = target->Texture();
    }
    return textures;
}

}  // namespace engine
