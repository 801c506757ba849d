#pragma once

#include <string>

#include "engine/app.h"

namespace client {

// The running game. Scenes, panels and managers of all parts of the client are registered by RegisterParts.
class Game : public engine::App {
public:
    struct Options : engine::App::Options {
        std::string server;  // address of the game server; empty: what the settings say
        double speed = 1;    // of that server's game time
    };

    explicit Game(const Options& options);

    static Game& Current() { return static_cast<Game&>(App::Current()); }

    const std::string server;
    const double speed;
};

// Every part of the client has one line in here:  RegisterFrame(game);
void RegisterParts(Game& game);

}  // namespace client
