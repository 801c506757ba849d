#include "client/app/script/script.h"
#include "client/map/look_around.h"
#include "client/map/others/other_players.h"
#include "client/map/pinned.h"
#include "client/net/channels/pusher_manager.h"

namespace client {

using namespace engine;

namespace {

// Where a finger meets another player.
std::optional<Vec2> PointOnAnother(Game& game) {
    if (!OtherPlayers::instance) return {};
    const SceneTouches& touches = *MainSceneController::instance->GetObject().Find<MainScene>()->touches;
    for (const auto& other : OtherPlayers::instance->customerCharacterControllers) {
        if (!other || !other->IsOnMap() || !other->HasFigure()) continue;
        const Vec3 seen = SeenAt((other->GetObject().position + other->Top()) / 2.f);
        const Vec2 point{seen.x, seen.y};
        if (seen.z <= 0 || game.screen.FindTarget(point)) continue;
        const Object* touched = touches.ObjectAt(point);
        if (touched && touched->FindInParents<ZVCharacterController>() == other.Get()) return point;
    }
    return {};
}

}  // namespace

void AddOthersSteps(ScriptSteps& steps) {
    steps.AddCondition("open channels", [](ScriptedPlayer&, const Words&) {
        const auto channels = PusherManager::Instance();
        return channels && channels->ToString().find(": UnSubscribed") == std::string::npos;
    });
    // Two games cannot share a fixed clock, and the server lets nothing hit before its time.
    steps.Add("wait SECONDS real seconds", [](ScriptedPlayer& player, const Words& words) {
        using namespace std::chrono;
        for (const auto end = steady_clock::now() + duration<double>(std::stod(words[0])); steady_clock::now() < end;) {
            player.Frame();
            std::this_thread::sleep_for(50ms);
        }
    });
    // Signs hide names, and stand where chance has put them.
    steps.Add("look for the player NAME", [](ScriptedPlayer& player, const Words& words) {
        player.WaitUntil("the player " + words[0], [&] {
            if (player.Sees(words[0])) return true;
            LookAround();
            return false;
        });
    });
    steps.Add("tap the other player", [](ScriptedPlayer& player, const Words&) {
        std::optional<Vec2> point;
        player.WaitUntil("another player whom no house hides", [&] {
            point = PointOnAnother(player.GetGame());
            if (!point) LookAround();
            return point && player.HasLooked();
        });
        player.Tap(*point);
    });
}

}  // namespace client
