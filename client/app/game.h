#pragma once

#include <string>

#include "engine/app.h"

namespace client {

// The running game. Its scenes, panels and managers come from the modules (modules.cpp).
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

}  // namespace client
