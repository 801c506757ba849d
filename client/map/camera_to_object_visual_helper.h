#pragma once

#include <set>

#include "client/map/building_visual_helper.h"

namespace client {

// What must not be hidden by buildings, besides the player: droppings that matter.
class KeptInSight {
public:
    virtual ~KeptInSight() = default;
    virtual bool MustBeSeen() const = 0;
    virtual std::vector<engine::Handle<ExtrudedBuildingVisualHelper>> ContactHelpers() const = 0;  // buildings it touches
};

// Makes buildings see-through that stand between the camera and the player, and solid again afterwards. Sits on the
// camera's object.
class CaemraToObjectVisualHelper : public engine::Component {
public:
    engine::Handle<engine::Object> targetObject;
    float targetHeight = 0;                      // rays end half as high above the target's foot
    engine::Handle<engine::Camera> flyInCamera;  // while shown, its view counts, too
    std::vector<engine::Handle<KeptInSight>>* others = nullptr;

    void OnUpdate(const engine::Frame&) override;

private:
    using Helpers = std::set<ExtrudedBuildingVisualHelper*>;
    void AddBetween(engine::Vec3 from, const engine::Object& target, float length, Helpers& helpers) const;

    std::vector<engine::Handle<ExtrudedBuildingVisualHelper>> lastFrameHelper;
};

}  // namespace client
