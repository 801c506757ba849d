#include "client/app/script/script.h"
#include "client/map/pinned.h"
#include "client/map/spirits/spirit_followers.h"

namespace client {

using namespace engine;

namespace {

std::vector<Handle<SpiritBrain>> Spirits() {
    return SpiritFollowers::instance ? SpiritFollowers::instance->allSpirites : std::vector<Handle<SpiritBrain>>();
}

}  // namespace

void AddSpiritSteps(ScriptSteps& steps) {
    steps.Add("tap my spirit", [](ScriptedPlayer& player, const Words&) {
        player.WaitUntil("a spirit",
                         [&] { return !Spirits().empty() && Spirits().front()->itemModel && player.HasLooked(); });
        const Vec3 seen = SeenAt(Spirits().front()->GetObject().position);
        player.Tap(Vec2{seen.x, seen.y});
    });
    steps.AddCondition("COUNT spirits beside me", [](ScriptedPlayer&, const Words& words) {
        return std::to_string(Spirits().size()) == words[0];
    });
}

}  // namespace client
