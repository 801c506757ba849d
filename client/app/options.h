#pragma once

#include <string>
#include <vector>

#include "client/app/game.h"

namespace client {

// What the command line asks for; `./play --help` prints it.
struct PlayOptions {
    Game::Options game;
    std::string picture;  // file to save what the player sees, without a display
    double after = 3;     // seconds of the game before that
    bool help = false;
};

PlayOptions ReadOptions(const std::vector<std::string>& arguments);  // throws std::invalid_argument
extern const char* const kHelp;

}  // namespace client
