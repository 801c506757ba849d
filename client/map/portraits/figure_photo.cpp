#include "client/map/portraits/figure_photo.h"

#include "client/map/previews/photograph.h"

namespace client {

using namespace engine;

std::shared_ptr<const Sprite> PhotographFigure(const Figure& model, const FigureShot& shot, int width, int height) {
    constexpr float kDistance = 4.5f;
    // One studio serves all: the renderer sets up megabytes for each new Space.
    static Handle<Object> studio;
    if (!studio) {
        studio = model.GetWorld().Root().AddChild("portrait studio");
        studio->Add<Space>().hasShadows = false;
    }
    const Quat turn = glm::angleAxis(glm::radians(-shot.yaw), Vec3(0, 1, 0));
    studio->Find<Space>()->light.toSun = turn * glm::normalize(Vec3(-.45f, .55f, .7f));
    Object& set = studio->AddChild("set");
    Figure& figure = set.AddChild("figure").Add<Figure>();
    figure.bones = model.bones;
    figure.levels = model.levels;
    figure.colours = model.colours;
    figure.face = model.face;
    figure.pose = model.pose;
    figure.castsShadow = shot.background.a > 0;
    if (shot.addProps) shot.addProps(set);

    Camera& camera = set.AddChild("camera").Add<Camera>();
    camera.fieldOfView = glm::degrees(2 * std::atan(shot.height / 2 / kDistance));
    camera.nearest = 2;
    camera.hasSky = false;
    camera.background = shot.background;
    camera.Orbit(shot.middle, shot.yaw, shot.pitch, kDistance);
    const auto photograph = Photograph(camera, width, height);
    set.SetActive(false);
    set.Destroy();
    return photograph;
}

}  // namespace client
