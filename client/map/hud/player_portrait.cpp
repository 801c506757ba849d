#include "client/map/hud/player_portrait.h"

#include "client/cells/portrait.h"
#include "client/figure/cosmetic_character_controller.h"
#include "client/map/player/player_manager.h"
#include "client/map/portraits/figure_photo.h"

using namespace engine;

namespace client {

Routine PlayerPortrait::Watch() {
    for (;;) {
        co_await Seconds(0.25);
        const auto player = PlayerManager::Instance();
        const auto* model =
            player && player->playerObject ? player->playerObject->Find<CosmeticCharacterController>() : nullptr;
        if (model && model->IsDressed()) Take(model->GetFigure());
    }
}

// Pose, lids, gaze and mouth are set anew in every frame, so they may be put at rest here.
void PlayerPortrait::Take(Figure& figure) {
    constexpr int kPixels = 192;
    figure.face.blink = figure.face.gaze = figure.face.mouthOpen = 0;
    Looks looks{figure.levels, figure.colours, figure.face};
    if (looks == taken_) return;
    taken_ = std::move(looks);
    figure.pose = models::Idle(0, 0);
    const FigureShot shot{models::kFace, .8f, -8, 2, {0.78f, 0.9f, 1, 1}};
    const auto photograph = PhotographFigure(figure, shot, kPixels, kPixels);
    if (!photograph) return;
    SetSprite(photograph);
    Portrait::ownFace = photograph;
}

}  // namespace client
