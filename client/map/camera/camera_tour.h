#pragma once

#include <array>

#include "engine/object.h"

namespace client {

// Takes the rig of the map's camera round the neighbourhood, over its roofs, there and back without an end.
class CameraTour : public engine::Component {
public:
    static constexpr double kSeconds = 200;  // one way

    explicit CameraTour(engine::Object& cameraHolder) : holder_(cameraHolder) {}

    void OnCreate() override;

private:
    engine::Vec3 PointAt(float share) const;  // from the start
    float HighestRoof() const;                // below the way
    void MoveTo(float share);

    engine::Handle<engine::Object> holder_;  // of the camera, which looks down on the rig from behind
    engine::Vec3 last_{0};
    float height_ = 0;
};

}  // namespace client
