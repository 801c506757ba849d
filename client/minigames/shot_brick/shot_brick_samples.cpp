#include "client/app/samples.h"
#include "client/frame/widgets/live_view.h"
#include "client/minigames/shot_brick/shot_brick_game.h"

using namespace engine;

namespace client {

void AddShotBrickSamples(Samples& samples) {
    samples.Add("Shot bricks", [](Object& parent, const SampleTexts&) {
        Studio& studio = parent.AddChild("view").Add<LiveView>().GetStudio();
        MakeShotBrickScene(*studio.subject);
        studio.Frame({0, 3, 14}, 52, 150, 22);
    });
}

}  // namespace client
