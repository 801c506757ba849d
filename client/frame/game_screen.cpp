#include "client/frame/game_screen.h"

#include <stdexcept>

#include "engine/world.h"

namespace client {

namespace {
engine::Handle<engine::Object> root;
}

void UseScreen(engine::Screen& screen) { root = screen.Root(); }

engine::Screen& GetScreen() {
    if (!root) throw std::logic_error("no screen yet");
    return root->GetRect()->GetScreen();
}

void SurviveSceneLoads(engine::Object& object) {
    object.SetParent(object.GetRect() ? object.GetRect()->GetScreen().Root() : object.GetWorld().Root());
}

}  // namespace client
