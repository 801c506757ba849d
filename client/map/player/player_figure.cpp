#include "client/map/player/player_figure.h"

#include "client/frame/widgets/live_view.h"

namespace client {

using namespace engine;

void PlayerFigure::OnCreate() {
    auto* view = GetObject().Find<LiveView>();
    if (!view) return GetWorld().logError(GetObject().name + ": a PlayerFigure belongs into a LiveView");
    Studio& studio = view->GetStudio();
    if (headroom_ > 0) studio.Frame(Studio::kMiddle + Vec3(0, headroom_ / 2, 0), Studio::kHeight + headroom_);
    brain = studio.subject->AddChild("player").Add<CharacterBrain>();
    brain->isUseLODGroup = false;
}

void PlayerFigure::OnStart() {
    if (brain) brain->SetEquippedVehicleActive(false);  // it would stand half outside the picture
}

}  // namespace client
