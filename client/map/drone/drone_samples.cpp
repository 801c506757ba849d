#include "client/app/samples.h"
#include "client/frame/widgets/live_view.h"
#include "client/map/drone/drone_look.h"

using namespace engine;

namespace client {

void AddDroneSamples(Samples& samples) {
    samples.Add("Drone", [](Object& parent, const SampleTexts&) {
        Studio& studio = parent.AddChild("view").Add<LiveView>().GetStudio();
        studio.subject->Add<DroneLook>(8.f);
        studio.Frame({0, 0, 0}, 13, 35, 20);
    });
}

}  // namespace client
