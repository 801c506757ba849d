#include "client/map/behaviours/text_face_camera.h"

#include "client/map/camera/camera_group_manager.h"
#include "engine/app.h"
#include "engine/scene3d/look_at_constraint.h"

namespace client {

using namespace engine;

void TextFaceCamera::OnCreate() {
    const auto cameras = CameraGroupManager::Instance();
    const Camera* camera = cameras ? cameras->GetCamera(CameraGroupManager::CameraType::Main) : nullptr;
    if (!cameras) camera = App::Current().camera.Get();
    if (camera) mainCameraTransform = camera->GetObject();
    OnUpdate({});
}

void TextFaceCamera::OnUpdate(const Frame&) {
    if (mainCameraTransform) TurnTo(GetObject(), WorldPosition(*mainCameraTransform));
}

}  // namespace client
