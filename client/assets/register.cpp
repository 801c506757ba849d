/*
 * Puts the asset bundle loader on an "assets" object under the world's root and tells it whether a
 * server is set.
 */
#include "client/assets/asset_bundler_loader.h"
#include "client/frame/module.h"

using namespace engine;

namespace client {

namespace {

void AddToScenes(const GameSetup& game) {
    game.app.world.Root().AddChild("assets").Add<AssetBundlerLoader>().hasServer = !game.server.empty();
}

}  // namespace

Module AssetsModule() { return {.scenes = AddToScenes}; }

}  // namespace client
