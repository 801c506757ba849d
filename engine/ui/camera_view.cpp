#include "engine/ui/camera_view.h"

#include "engine/ui/screen.h"

namespace engine {

namespace {

// By their numbers; a view that has gone leaves null.
std::vector<const CameraView*>& Views() {
    static std::vector<const CameraView*> views;
    return views;
}

}  // namespace

CameraView::CameraView() : number_(static_cast<int>(std::ranges::find(Views(), nullptr) - Views().begin())) {
    if (number_ == std::ssize(Views())) Views().emplace_back();
    Views()[number_] = this;
}

CameraView::~CameraView() { Views()[number_] = nullptr; }

void CameraView::Bind(Binder& binder) { BIND(binder, radius_); }

const CameraView* CameraView::Of(const Canvas::Quad& quad) {
    return quad.page < 0 ? Views()[static_cast<std::size_t>(-quad.page) - 1] : nullptr;
}

Vec2 CameraView::Pixels() const {
    const Vec2 pixels = GetRect().Size() * GetRect().GetScreen().Scale();
    return {std::max(1.f, std::round(pixels.x)), std::max(1.f, std::round(pixels.y))};
}

void CameraView::Draw(Canvas& canvas, Area area) {
    if (!camera || !camera->IsEnabled() || !camera->GetObject().IsActiveInTree()) return;
    // What is rendered has its bottom row first.
    canvas.Image(area, {.left = 0, .top = 1, .right = 1, .bottom = 0, .page = static_cast<float>(-1 - number_)},
                 radius_);
}

}  // namespace engine
