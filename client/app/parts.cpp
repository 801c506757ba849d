#include "client/app/game.h"
#include "client/samples.h"

namespace client {

void RegisterParts(Game& game) { RegisterPanels(game.templates); }

}  // namespace client
