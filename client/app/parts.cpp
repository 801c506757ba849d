#include "client/app/game.h"
#include "client/frame/register_frame.h"
#include "client/panels.h"

namespace client {

void RegisterParts(Game& game) {
    RegisterPanels(game.templates);
    AddLoadingScene(game.scenes);
}

}  // namespace client
