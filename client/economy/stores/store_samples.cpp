#include "client/app/samples.h"
#include "client/economy/stores/location_panels.h"

using namespace engine;

namespace client {

namespace {

Object& Show(Object& parent, const std::string& name, const std::string& state) {
    Object& panel = *parent.GetRect()->GetScreen().templates.Create(name, parent);
    Animator::Of(panel).Play(state);
    return panel;
}

}  // namespace

void AddStoreSamples(Samples& samples) {
    samples.Add("PlayableLocationEnterPanel", [](Object& parent, const SampleTexts&) {
        const auto location = std::make_shared<game::ZVPlayableLocation>();
        location->types = {game::PlayableType::SHOPPING};
        Show(parent, "PlayableLocationEnterPanel", "instant").Find<PlayableLocationEnterPanel>()->InitPanel(location);
    });
    samples.Add("ReportLocationMenuPanel",
                [](Object& parent, const SampleTexts&) { Show(parent, "ReportLocationMenuPanel", "open"); });
}

}  // namespace client
