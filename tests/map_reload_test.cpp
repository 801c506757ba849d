/*
 * Reloads the game at several moments on the map, from doing nothing to being away on a visit, and
 * checks that the map comes back at the player's place. It also counts the objects outside the
 * main scene after each reload, where a growing number would show something left behind.
 */
#include <doctest/doctest.h>

#include "client/app/script/scripted_player.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_scene.h"

using namespace client;

namespace {

// What survives scenes.
std::size_t KeptObjects(const engine::Object& object) {
    // Leaves out the whole branch below, as the scene is built anew and dead objects are just
    // waiting for removal.
    if (object.name == "MainScene" || !object.IsAlive()) return 0;
    std::size_t count = 1;
    for (const auto& child : object.Children()) count += KeptObjects(*child);
    return count;
}

}  // namespace

TEST_CASE("the game begins anew in the middle of anything on the map, and leaves nothing behind") {
    const char* const moments[] = {
        "",
        "long press 360,560\nwait for a walk",
        "tap the nearest affordable plot\nwait 0.3",
        "tap the nearest affordable plot\nwait for purchaseButton",
        "visit 48.8566,2.3522\nwait 2",
        "visit 48.8566,2.3522\nwait 2\nwait for the map",
    };
    ScriptedPlayer player;
    player.Do("arrive on the map");
    std::size_t kept = 0;
    for (const char* moment : moments) {
        INFO(std::string(moment));
        player.Do(moment);
        MainSceneController::instance->ReloadGame();
        player.Do("wait for scene LoadingScene\narrive on the map\nwait 2");
        player.Do("check the view within 1 m of 51.1759,71.4386\ncheck rentButton\nwait for signs on the map");
        const std::size_t now = KeptObjects(player.GetGame().world.Root());
        // The first round sets the measure, and the later ones have to match it.
        if (kept == 0) kept = now;
        CHECK(now == kept);
    }
}
