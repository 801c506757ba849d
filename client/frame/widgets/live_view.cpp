#include "client/frame/widgets/live_view.h"

#include "engine/world.h"

using namespace engine;

namespace client {

void Studio::OnCreate() {
    Space& space = GetObject().Add<Space>();
    space.hasShadows = false;
    space.light.toSun = glm::normalize(Vec3(-0.4f, 0.55f, 0.8f));
    subject = GetObject().AddChild("subject");
    camera = GetObject().AddChild("camera").Add<Camera>();
    camera->fieldOfView = 20;
    camera->hasSky = false;
    Frame(kMiddle, kHeight);
}

void Studio::Frame(Vec3 middle, float height, float yaw, float pitch) {
    const float distance = height / 2 / std::tan(glm::radians(camera->fieldOfView) / 2);
    camera->Orbit(middle, yaw, pitch, distance);
    camera->nearest = distance / 20;
    camera->farthest = distance * 20;
}

Studio& LiveView::GetStudio() {
    if (studio_) return *studio_;
    studio_ = GetWorld().Root().AddChild("studio").Add<Studio>();
    camera = studio_->camera;
    ShowStudio(GetObject().IsActiveInTree());
    return *studio_;
}

void LiveView::ShowStudio(bool isShown) {
    if (studio_) studio_->GetObject().SetActive(isShown);
}

void LiveView::OnDestroy() {
    if (studio_) studio_->GetObject().Destroy();
}

}  // namespace client
