#include "client/property/blurred_backdrop.h"

#include <algorithm>

#include "client/map/previews/photograph.h"
#include "engine/app.h"

namespace client {

using namespace engine;

namespace {

constexpr int kWidth = 90;  // pixels of the small picture; stretching it does the rest

// The mean of five pixels in a line.
Bitmap Smear(const Bitmap& sharp, int dx, int dy) {
    Bitmap soft = sharp;
    const auto at = [&](int x, int y) {
        return std::size_t(std::clamp(y, 0, sharp.height - 1) * sharp.width + std::clamp(x, 0, sharp.width - 1)) * 4;
    };
    for (int y = 0; y < sharp.height; ++y)
        for (int x = 0; x < sharp.width; ++x)
            for (int channel = 0; channel < 3; ++channel) {
                int sum = 0;
                for (int i = -2; i <= 2; ++i) sum += sharp.rgba[at(x + i * dx, y + i * dy) + channel];
                soft.rgba[at(x, y) + channel] = static_cast<std::uint8_t>(sum / 5);
            }
    return soft;
}

}  // namespace

void BlurredBackdrop::OnCreate() {
    const Vec2 screen = GetRect().GetScreen().Size();
    const Handle<Camera> camera = App::Current().camera;
    const auto sharp = camera ? Photograph(*camera, kWidth, static_cast<int>(kWidth * screen.y / screen.x)) : nullptr;
    if (!sharp) return;
    Bitmap bitmap = sharp->GetBitmap();
    for (int pass = 0; pass < 2; ++pass) bitmap = Smear(Smear(bitmap, 1, 0), 0, 1);
    SetSprite(Sprite::Make(std::move(bitmap)));
}

}  // namespace client
