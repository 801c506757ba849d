#include "client/app/game.h"
#include "client/frame/effects/register_effects.h"
#include "client/frame/feature_manager.h"
#include "client/frame/register_frame.h"
#include "client/net/session.h"
#include "client/panels.h"

namespace client {

void RegisterParts(Game& game) {
    FeatureManager::Reset(game.server);
    RegisterPanels(game.templates);
    AddSoundAndEffects(game);
    AddLoadingScene(game.scenes);
    RegisterSession(game.scenes);
}

}  // namespace client
