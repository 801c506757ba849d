#pragma once

#include <future>

#include "client/figure/person.h"

namespace client {

// A person on the map. Whoever moves its object need not tell it: it walks as fast as it is moved, turns to where it
// goes, and idles when it stands.
class CharacterBrain : public engine::Component {
public:
    using Body = std::shared_future<std::vector<engine::Figure::Level>>;

    engine::Handle<engine::Object> selectedCharacter;  // the figure, a child; made by Init
    bool isCheering = false;
    float secondsAhead = 0;  // so that a crowd does not blink and look round in step

    void Init(const models::PersonLook& look);  // the body follows from a worker
    bool IsMoving() const { return isMoving; }
    void FaceToward(engine::Vec3 way) { heading_ = std::atan2(way.x, way.z); }
    void Jumped() { lastRecordPosition = GetObject().position; }  // it was put here, and has not walked
    void Shift(engine::Vec3 by) { lastRecordPosition += by; }     // with the map's origin

    void OnEnable() override { Jumped(); }
    void OnLateUpdate(const engine::Frame& frame) override;

private:
    engine::Routine Build(models::PersonLook look);
    void Stride(engine::Vec3 moved, float seconds);
    void Animate(float now);

    engine::RoutineHandle building_;
    std::shared_ptr<const Body> body_;
    engine::Vec3 lastRecordPosition;
    bool isMoving = false;
    float stood_ = 0;                 // seconds
    float heading_ = 0, turned_ = 0;  // radians: wanted and reached
    float phase_ = 0, stride_ = 0, cheer_ = 0;
};

}  // namespace client
