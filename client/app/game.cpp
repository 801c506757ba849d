#include "client/app/game.h"

#include "client/app/modules.h"

namespace client {

Game::Game(const Options& options) : App(options), server(options.server), speed(options.speed) {
    for (const Module& module : Modules())
        if (module.components) module.components(templates);
    for (const std::string& problem : templates.Problems()) world.logError(problem);
    for (const Module& module : Modules())
        if (module.scenes) module.scenes({*this, server, speed});
}

}  // namespace client
