#include "client/app/game.h"
#include "client/frame/effects/register_effects.h"
#include "client/frame/feature_manager.h"
#include "client/frame/register_frame.h"
#include "client/map/building_previews.h"
#include "client/map/drops/register_drops.h"
#include "client/map/hud/register_hud.h"
#include "client/map/main_scene_controller.h"
#include "client/map/others/register_others.h"
#include "client/map/places/register_places.h"
#include "client/net/session.h"
#include "client/panels.h"

namespace client {

void RegisterParts(Game& game) {
    FeatureManager::Reset(game.server);
    RegisterPanels(game.templates);
    AddSoundAndEffects(game);
    AddLoadingScene(game.scenes);
    RegisterSession(game.scenes, game.speed);
    RegisterMapScene(game.scenes);
    AddPlacesToMapScene(game.scenes);
    AddDropsToMapScene(game.scenes);
    AddOthersToMapScene(game.scenes);
    AddPreviewsToMapScene(game.scenes);
    AddHudToMapScene(game.scenes);
}

}  // namespace client
