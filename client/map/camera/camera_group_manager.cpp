#include "client/map/camera/camera_group_manager.h"

namespace client {

void CameraGroupManager::SetCamera(CameraType type, engine::Camera& camera, engine::Handle<engine::Object> container) {
    cameras_[static_cast<std::size_t>(type)] = camera;
    containers_[static_cast<std::size_t>(type)] = container;
}

engine::Camera* CameraGroupManager::GetCamera(CameraType type) const {
    const auto index = static_cast<std::size_t>(type);
    return index < kTypes ? cameras_[index].Get() : nullptr;
}

engine::Object* CameraGroupManager::GetCameraContainer(CameraType type) const {
    const auto index = static_cast<std::size_t>(type);
    return index < kTypes ? containers_[index].Get() : nullptr;
}

void CameraGroupManager::Show(CameraType type, bool isShown) {
    if (engine::Object* container = GetCameraContainer(type)) container->SetActive(isShown);
}

}  // namespace client
