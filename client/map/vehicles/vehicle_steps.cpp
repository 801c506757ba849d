// Steps of scripts about whatever drives. Vehicles do not wait, so looking for one and tapping it are one step.
#include "client/app/script/script.h"
#include "client/map/main_scene_controller.h"
#include "client/map/map_scene.h"
#include "client/map/vehicles/traffic.h"
#include "client/map/vehicles/uber_controller.h"

namespace client {

using namespace engine;
using Player = ScriptedPlayer;

namespace {

MainScene& Scene() { return *MainSceneController::instance->GetObject().Find<MainScene>(); }

// Where a finger meets the vehicle itself, well inside the screen.
std::optional<Vec2> PointOn(Game& game, const DeliveryTruckController& truck) {
    const Vec2 size = game.screen.Size();
    const Vec3 seen = game.camera->OnScreen(WorldPosition(truck.GetObject()) + Vec3(0, 2, 0), size.x / size.y);
    if (seen.z <= 0 || std::abs(seen.x - .5f) > .4f || std::abs(seen.y - .5f) > .35f) return {};
    const Vec2 point = Vec2{seen.x, seen.y} * size;
    if (game.screen.FindTarget(point)) return {};
    const Object* object = Scene().touches->ObjectAt(point);
    return object && object->FindInParents<DeliveryTruckController>() == &truck ? std::optional(point) : std::nullopt;
}

DeliveryTruckController* Ridden() {
    if (!Traffic::instance) return nullptr;
    for (const auto& truck : Traffic::instance->allTrucks)
        if (truck && truck->cameraStick) return truck.Get();
    return nullptr;
}

UberController& Job(Player& player) {
    auto* uber = dynamic_cast<UberController*>(Ridden());
    if (!uber) player.Fail("no ride job is under way");
    return *uber;
}

// The player turns round until one drives by.
void TapVehicle(Player& player, const std::string& what, bool isCargo) {
    constexpr float kTurn = .02f;  // radians a frame
    std::optional<Vec2> point;
    player.WaitUntil(
        what,
        [&] {
            if (!Traffic::instance || !Scene().touches->isPassing) return false;
            for (const auto& truck : Traffic::instance->allTrucks)
                if (truck && truck->robable == isCargo && !truck->isDead && !truck->shaking &&
                    truck->InTouchDistance() && (point = PointOn(player.GetGame(), *truck)))
                    return true;
            Scene().orbit->cameraHolder->rotation *= glm::angleAxis(kTurn, Vec3(0, 1, 0));
            return false;
        },
        600);
    player.Tap(*point);
}

float ToStop(Player& player) {
    const UberController& uber = Job(player);
    const auto& stop = uber.pickedUp ? uber.dropPoint : uber.pickUpPoint;
    return glm::distance(stop->GetObject().position, uber.GetObject().position);
}

}  // namespace

void AddVehicleSteps(ScriptSteps& steps) {
    steps.Add("tap a taxi", [](Player& player, const Words&) { TapVehicle(player, "a taxi", false); });
    steps.Add("tap a cargo truck", [](Player& player, const Words&) { TapVehicle(player, "a cargo truck", true); });
    steps.Add("brake at the next stop", [](Player& player, const Words&) {
        player.WaitUntil("the next stop", [&] { return ToStop(player) < OnRoadPointController::kRadius - 3; }, 300);
        player.Hold(player.Aim("uberControlPanel/deliveryButton"), 2.5);
    });
    steps.AddCondition("COUNT vehicles", [](Player&, const Words& words) {
        return Traffic::instance && std::ssize(Traffic::instance->allTrucks) >= words.Number(0);
    });
    steps.AddCondition("a ride", [](Player&, const Words&) { return Ridden() != nullptr; });
    steps.AddCondition("a ride of METRES m", [](Player&, const Words& words) {
        const auto* truck = Ridden();
        return truck &&
               glm::distance(WorldPosition(truck->GetObject()), Scene().orbit->storedPosision) >= words.Number(0);
    });
}

}  // namespace client
