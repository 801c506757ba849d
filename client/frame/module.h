// What a folder adds to the game. Its register.cpp gives one of these, and app/modules.cpp lists them.
#pragma once

#include <string>
#include <vector>

#include "engine/app.h"

namespace client {

class Samples;
class ScriptSteps;

struct GameSetup {
    engine::App& app;
    std::string server;  // address of the game server; empty: what the settings say
    double speed = 1;    // of that server's game time
};

struct Module {
    void (*components)(engine::Templates&) = nullptr;  // all that its templates name
    void (*scenes)(const GameSetup&) = nullptr;        // its share of scenes, and managers that stay for the whole run
    std::vector<void (*)(Samples&)> samples;           // from its *_samples.cpp
    std::vector<void (*)(ScriptSteps&)> steps;         // from its *_steps.cpp
};

}  // namespace client
