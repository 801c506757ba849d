#pragma once

#include "engine/physics/physics.h"

namespace client {

// The die. It is thrown and tumbles as it likes; at the end it is steered onto the face that the rules have rolled.
class MiniDravikDiceController : public engine::Component {
public:
    void RollDice(int face);
    static engine::Vec3 RicePointToAngle(int face);  // degrees: how it begins its fall
    int TopFace() const;

    void OnCreate() override;
    void OnStart() override { RollDice(5); }

private:
    engine::Routine Roll(int face);
    engine::Routine Steer(int face);
    void Bounce();

    engine::Vec3 _startPosition;
    engine::Quat _startRotation{1, 0, 0, 0};
    engine::Handle<engine::RigidBody> body_;
    engine::RoutineHandle rolling_;
    float spring_ = 0;  // the share of its speed that the next bounce gives back
};

}  // namespace client
