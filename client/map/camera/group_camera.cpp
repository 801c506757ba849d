#include "client/map/camera/group_camera.h"

#include "client/frame/widgets/live_view.h"
#include "engine/parse_name.h"

using namespace engine;

namespace client {

namespace {

struct OfAView : Component {};  // marks a studio

}  // namespace

bool ParseText(const std::string& text, CameraGroupManager::CameraType& value) {
    return ParseName(text,
                     {"Main", "Canvas", "MalePlayerPortrait", "FemalePlayerPortrait", "PlayerFullPortrait", "FlyIn",
                      "Building", "DialogNPC", "AssetToPNG", "OpenGiftBox", "Dressing", "OtherPlayerProfile",
                      "RapidOnBoard", "BuildingLiveCaptureImage"},
                     value);
}

void GroupCamera::OnCreate() {
    auto* view = GetObject().Find<LiveView>();
    if (!view) return GetWorld().logError(GetObject().name + ": a GroupCamera belongs into a LiveView");
    const auto cameras = CameraGroupManager::Instance();
    Camera* known = cameras ? cameras->GetCamera(cameraType_) : nullptr;
    // Another view's camera will not do: it ends with its panel, which may be closing while this one opens.
    if (known && !known->GetObject().FindInParents<OfAView>()) {
        view->camera = known;
        return;
    }
    Studio& studio = view->GetStudio();
    studio.GetObject().Add<OfAView>();
    if (cameras) cameras->SetCamera(cameraType_, *studio.camera, studio.GetObject());
}

}  // namespace client
