#include "client/map/player/player_figure.h"

#include "client/frame/widgets/live_view.h"

namespace client {

void PlayerFigure::OnCreate() {
    auto* view = GetObject().Find<LiveView>();
    if (!view) return GetWorld().logError(GetObject().name + ": a PlayerFigure belongs into a LiveView");
    brain = view->GetStudio().subject->AddChild("player").Add<CharacterBrain>();
    brain->isUseLODGroup = false;
}

void PlayerFigure::OnStart() {
    if (brain) brain->SetEquippedVehicleActive(false);  // it would stand half outside the picture
}

}  // namespace client
