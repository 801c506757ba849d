// Puts a second figure of the player into the studio of the LiveView around it. It follows the player's look.
//
//     <LiveView name="portrait"><PlayerFigure/></LiveView>
#pragma once

#include "client/map/player/character_brain.h"

namespace client {

class PlayerFigure : public engine::Component {
public:
    engine::Handle<CharacterBrain> brain;

    void OnCreate() override;
    void OnStart() override;
};

}  // namespace client
