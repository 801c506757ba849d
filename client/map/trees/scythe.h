#pragma once

#include "client/frame/widgets/live_view.h"

namespace client {

// The scythe under the player's finger: it swings as long as it is shown.
class Scythe : public engine::Component {
public:
    void OnCreate() override;
    void OnUpdate(const engine::Frame& frame) override;
    void Bind(engine::Binder& binder) override { BIND(binder, view_); }

private:
    engine::Handle<LiveView> view_;
};

}  // namespace client
