#include "client/app/game.h"

#include "client/assets/asset_bundler_loader.h"

namespace client {

Game::Game(const Options& options) : App(options), server(options.server), speed(options.speed) {
    world.Root().AddChild("assets").Add<AssetBundlerLoader>();
    RegisterParts(*this);
}

}  // namespace client
