#include "client/app/game.h"
#include "client/panels.h"

namespace client {

void RegisterParts(Game& game) { RegisterPanels(game.templates); }

}  // namespace client
