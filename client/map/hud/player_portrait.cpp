#include "client/map/hud/player_portrait.h"

#include "client/map/photograph.h"
#include "client/map/player/player_manager.h"
#include "engine/world.h"

using namespace engine;

namespace client {

Routine PlayerPortrait::Watch() {
    for (;;) {
        co_await Seconds(0.25);
        const auto player = PlayerManager::Instance();
        if (!player || !player->characterContainer) continue;
        for (const Figure* figure : player->characterContainer->FindInTree<Figure>(true))
            if (!figure->levels.empty() && figure->levels.front().mesh != taken_.lock()) Take(*figure);
    }
}

void PlayerPortrait::Take(const Figure& model) {
    constexpr int kPixels = 192;
    const Vec3 kFace{0, 1.47f, 0};
    taken_ = model.levels.front().mesh;

    Object& studio = GetWorld().Root().AddChild("portrait studio");
    Space& space = studio.Add<Space>();
    space.hasShadows = false;
    space.light.toSun = glm::normalize(Vec3(-0.4f, 0.45f, 0.8f));
    Figure& figure = studio.AddChild("figure").Add<Figure>();
    figure.levels = {model.levels.front()};
    figure.colours = model.colours;
    figure.face = model.face;
    figure.face.blink = 0;

    Camera& camera = studio.AddChild("camera").Add<Camera>();
    camera.fieldOfView = 12;
    camera.nearest = 0.5f;
    camera.hasSky = false;
    camera.background = {0.78f, 0.9f, 1, 1};
    camera.Orbit(kFace, 8, 2, 3.3f);
    if (const auto photograph = Photograph(camera, kPixels, kPixels)) SetSprite(photograph);
    studio.Destroy();
}

}  // namespace client
