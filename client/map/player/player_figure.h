// Puts a second figure of the player into the studio of the LiveView around it. It follows the player's look.
//
//     <LiveView name="portrait"><PlayerFigure/></LiveView>
//
// One that jumps needs a higher view, and `headroom` metres more in it.
#pragma once

#include "client/map/player/character_brain.h"

namespace client {

class PlayerFigure : public engine::Component {
public:
    engine::Handle<CharacterBrain> brain;

    void OnCreate() override;
    void OnStart() override;
    void Bind(engine::Binder& binder) override { BIND(binder, headroom_); }

private:
    float headroom_ = 0;
};

}  // namespace client
