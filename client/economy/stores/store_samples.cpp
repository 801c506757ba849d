#include "client/app/samples.h"
#include "client/cells/items/sample_items.h"
#include "client/economy/stores/location_panels.h"

using namespace engine;

namespace client {

namespace {

Object& Show(Object& parent, const std::string& name, const std::string& opening) {
    Object& panel = *parent.GetRect()->GetScreen().templates.Create(name, parent);
    Animator::Of(panel).SetOn(opening);
    return panel;
}

}  // namespace

void AddStoreSamples(Samples& samples) {
    samples.Add("PlayableLocationEnterPanel", [](Object& parent, const SampleTexts&) {
        UseSampleItems();  // for the designs
        const auto location = std::make_shared<game::ZVPlayableLocation>();
        location->types = {game::PlayableType::SHOPPING};
        Show(parent, "PlayableLocationEnterPanel", "PanelOpenInstant")
            .Find<PlayableLocationEnterPanel>()
            ->InitPanel(location);
    });
    samples.Add("ReportLocationMenuPanel", [](Object& parent, const SampleTexts&) {
        Show(parent, "ReportLocationMenuPanel", "PanelOpen-ScaleMiddle");
    });
}

}  // namespace client
