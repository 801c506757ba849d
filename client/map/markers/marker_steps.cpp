// Steps of scripts that find markers on the screen.
#include "client/app/script/script.h"
#include "client/map/camera/flyin_camera_controller.h"
#include "client/map/markers/marker_layer.h"

namespace client {

using namespace engine;
using game::PlayableType;

namespace {

// The nearest one of the kind that a finger can reach.
std::optional<Vec2> PointOnMarker(Game& game, PlayableType type) {
    if (!MarkerLayer::instance || FlyinCameraController::Find()->IsShown()) return {};
    std::optional<Vec2> best;
    float nearest = std::numeric_limits<float>::infinity();
    for (const auto& marker : MarkerLayer::instance->allPlayables) {
        if (!HasType(*marker->locationModel, type) || marker->Floating().GetObject().alpha < 1) continue;
        const Vec2 middle = marker->GetRect().ScreenArea().Middle();
        const Vec2 point{middle.x, game.screen.Size().y - middle.y};
        const float distance =
            glm::distance(marker->Point(), WorldPosition(*Space::Of(marker->map->GetObject()).player));
        if (distance >= nearest || game.screen.FindTarget(point)) continue;
        nearest = distance;
        best = point;
    }
    return best;
}

}  // namespace

void AddMarkerSteps(ScriptSteps& steps) {
    for (const auto& kind : {std::pair{"cash point", PlayableType::ATM},
                             {"grocery store", PlayableType::GROCERY_STORE},
                             {"clothing store", PlayableType::SHOPPING},
                             {"hairdresser", PlayableType::HOSPITAL}}) {
        const std::string what = std::string("the marker of a ") + kind.first;
        steps.Add("tap " + what, [what, type = kind.second](ScriptedPlayer& player, const Words&) {
            std::optional<Vec2> point;
            player.WaitUntil(what, [&] { return (point = PointOnMarker(player.GetGame(), type)).has_value(); });
            player.Tap(*point);
        });
    }
}

}  // namespace client
