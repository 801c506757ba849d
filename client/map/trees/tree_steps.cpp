// Steps of scripts that find trees on the screen. They remember the one they chose.
#include "client/app/script/script.h"
#include "client/map/drops/droppings.h"
#include "client/map/look_around.h"
#include "client/map/trees/road_tree_controller.h"
#include "client/net/data_controller.h"

namespace client {

using namespace engine;

namespace {

using Player = ScriptedPlayer;

constexpr float kNear = 150;  // metres: what falls further away may lie behind a house
Handle<RoadTreeController> chosen;

const MainScene& Scene() { return *Droppings::instance->scene; }

// Well inside the screen, and where a finger meets the tree itself.
std::optional<Vec2> PointOn(Game& game, const RoadTreeController& tree) {
    const Vec2 size = game.screen.Size();
    const Vec3 seen = game.camera->OnScreen(WorldPosition(tree.GetObject()) + Vec3(0, 4.5f, 0), size.x / size.y);
    if (seen.z <= 0 || std::abs(seen.x - .5f) > .38f || std::abs(seen.y - .5f) > .3f) return {};
    const Vec2 point = Vec2{seen.x, seen.y} * size;
    const Object* touched = game.screen.FindTarget(point) ? nullptr : Scene().touches->ObjectAt(point);
    return touched && touched->FindInParents<RoadTreeController>() == &tree ? std::optional(point) : std::nullopt;
}

RoadTreeController* FindTree(Game& game) {
    if (!Droppings::instance || !game.camera || !Scene().touches->isPassing) return nullptr;
    RoadTreeController* nearest = nullptr;
    float least = kNear;
    for (RoadTreeController* tree : Scene().mapController->GetObject().FindInTree<RoadTreeController>()) {
        const float distance = glm::distance(WorldPosition(tree->GetObject()), WorldPosition(*Scene().player));
        if (tree->IsDead() || distance >= least || !PointOn(game, *tree)) continue;
        least = distance;
        nearest = tree;
    }
    return nearest;
}

RoadTreeController& LookForTree(Player& player) {
    chosen = {};
    player.WaitUntil("a tree within reach", [&] {
        if (RoadTreeController* tree = FindTree(player.GetGame())) chosen = *tree;
        else LookAround();
        return chosen && player.HasLooked();
    });
    return *chosen;
}

bool IsFromTree(const Handle<DroppingItemComponent>& item) {
    return item && item->zvDroppingModel->droppingType == game::DroppingType::Item &&
           item->zvDroppingModel->droppingScopeType == game::DroppingScopeType::ToIndividual;
}

auto CountDropsFromTrees() { return std::ranges::count_if(Droppings::instance->allDroppingItems, IsFromTree); }

bool SeesDropFromTree(Game& game) {
    const Vec2 size = game.screen.Size();
    return std::ranges::any_of(Droppings::instance->allDroppingItems, [&](const auto& item) {
        if (!IsFromTree(item)) return false;
        const Vec3 seen = game.camera->OnScreen(item->look->Middle(), size.x / size.y);
        return seen.z > 0 && std::abs(seen.x - .5f) < .35f && std::abs(seen.y - .5f) < .35f &&
               Scene().touches->ObjectAt(Vec2{seen.x, seen.y} * size) == &item->look->GetObject();
    });
}

// What falls behind a house can be tapped from another side, if at all.
bool FindsDropFromTree(Player& player) {
    constexpr int kRound = 320;  // frames
    for (int frames = 0; frames < kRound && !SeesDropFromTree(player.GetGame()); ++frames) {
        LookAround();
        player.Frame();
    }
    return SeesDropFromTree(player.GetGame());
}

// A finger that stays down while the script goes on.
void PutFinger(Player& player, engine::Touch::Phase phase, Vec2 point) {
    const Vec2 pixel = point * player.GetGame().screen.Scale();
    player.Frame({.touches = {{1, phase, pixel.x, pixel.y}}});
}

}  // namespace

void AddTreeSteps(ScriptSteps& steps) {
    steps.Add("look for a tree", [](Player& player, const Words&) { LookForTree(player); });
    steps.Add("tap the tree", [](Player& player, const Words&) {
        if (!chosen) player.Fail("there is no tree");
        player.Tap(*PointOn(player.GetGame(), *chosen));
    });
    // Not every tree has something, and chance differs from run to run.
    steps.Add("shake trees until something falls", [](Player& player, const Words&) {
        for (int taps = 0; !SeesDropFromTree(player.GetGame()); ++taps) {
            if (taps == 100) player.Fail("nothing falls");
            const auto before = CountDropsFromTrees();
            player.Tap(*PointOn(player.GetGame(), LookForTree(player)));
            player.Wait(.7);
            if (CountDropsFromTrees() > before && FindsDropFromTree(player)) return;
        }
    });
    steps.Add("press a tree", [](Player& player, const Words&) {
        PutFinger(player, Touch::Phase::Began, *PointOn(player.GetGame(), LookForTree(player)));
    });
    steps.Add("lift the finger", [](Player& player, const Words&) {
        PutFinger(player, Touch::Phase::Ended, player.GetGame().screen.Size() * .5f);
    });
    steps.AddCondition("the tree stands", [](Player&, const Words&) { return chosen && !chosen->IsDead(); });
}

}  // namespace client
