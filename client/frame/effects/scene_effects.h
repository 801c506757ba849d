// Components that are put on things in space for an effect. Set their members right after adding them.
#pragma once

#include <functional>

#include "engine/template.h"

namespace client {

// Fireworks over its object. It removes itself when they are over.
class FireworkEffectController : public engine::Component {
public:
    engine::Vec3 targetPos;  // from the object
    engine::Vec3 scale{1};

    void OnStart() override;
    void OnDestroy() override;

private:
    engine::Handle<engine::Object> _fireworkObj;
};

// A shining shell around a building, for as long as this component exists.
class ComboEffectController : public engine::Component {
public:
    void InitComboEffect(engine::Object& building);  // which has a Solid
    void OnUpdate(const engine::Frame&) override;
    void OnDestroy() override;

private:
    void Show(float share);

    engine::Handle<engine::Object> comboG0;
    float shown_ = 0;
};

// Lets its object throb and fly to where the target is when it starts.
class FlyTo : public engine::Component {
public:
    using EndFlyDelegate = std::function<void(FlyTo&)>;

    engine::Handle<engine::Object> TargetTransform;
    EndFlyDelegate endFlyDelegate;

    void EndFly();
    void OnStart() override;
};

enum class RotationDirection { animateRotationX = 0, animateRotationY = 1, animateRotationZ = 2 };
bool ParseText(const std::string& text, RotationDirection& value);  // "x", "y" or "z"

// Turns its object for ever. A widget can only turn about z.
class Rotator : public engine::Component {
public:
    RotationDirection directionRotation = RotationDirection::animateRotationX;
    float rotationSpeed = 0;  // degrees a second

    void OnUpdate(const engine::Frame& frame) override;
    void Bind(engine::Binder& binder) override { BIND(binder, directionRotation, rotationSpeed); }
};

class SuicideAfter : public engine::Component {
public:
    float lifeTime = 1;  // seconds of its object

    void OnStart() override;
    void Bind(engine::Binder& binder) override { BIND(binder, lifeTime); }
};

}  // namespace client
