// A figure or a thing, live inside a panel, in a lit space of its own that is the same by day and by night.
//
//     <LiveView name="stage" width="200" height="240"/>
//
//     Studio& studio = stage->GetStudio();
//     studio.subject->AddChild("box").Add<Model>(MakeBox());
//     studio.Frame({0, 0.5f, 0}, 1.4f);
//
// The studio is active only while the view is, and ends with it. Its background is see-through: give the view a look.
// To show a camera from elsewhere, set `camera` and never ask for the studio.
#pragma once

#include "engine/ui/camera_view.h"

namespace client {

// A small space with soft light and a camera, which at first frames a standing person from the front.
class Studio : public engine::Component {
public:
    static constexpr engine::Vec3 kMiddle{0, .88f, 0};  // of the first picture, which holds so many metres
    static constexpr float kHeight = 2.1f;

    engine::Handle<engine::Object> subject;  // at the origin; what is shown hangs below it, and turns with it
    engine::Handle<engine::Camera> camera;

    // Looks at `middle` from so far away that `height` metres fill the picture. Degrees; yaw 0 is from the front.
    void Frame(engine::Vec3 middle, float height, float yaw = 0, float pitch = 6);

    void OnCreate() override;
};

class LiveView : public engine::CameraView {
public:
    Studio& GetStudio();  // made when it is first asked for; the view then shows its camera

    void OnEnable() override { ShowStudio(true); }
    void OnDisable() override { ShowStudio(false); }
    void OnDestroy() override;

private:
    void ShowStudio(bool isShown);

    engine::Handle<Studio> studio_;
};

}  // namespace client
