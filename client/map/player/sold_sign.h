#pragma once

#include "engine/object.h"

namespace client {

// The board that a new owner poses with. It springs from the ground; its word lies on the interface, where texts are
// drawn in every language.
class SoldSign : public engine::Component {
public:
    SoldSign(float personSize, engine::Object& canvas) : size_(personSize), canvas_(canvas) {}

    void OnCreate() override;
    void OnLateUpdate(const engine::Frame&) override;
    void OnDestroy() override;

private:
    float size_;
    engine::Handle<engine::Object> canvas_, word_;
};

}  // namespace client
