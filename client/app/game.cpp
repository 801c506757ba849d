#include "client/app/game.h"

namespace client {

Game::Game(const Options& options) : App(options), server(options.server) { RegisterParts(*this); }

}  // namespace client
