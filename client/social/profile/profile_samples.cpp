#include "client/app/samples.h"
#include "client/property/sample_building.h"
#include "client/social/profile/profile_menu_panel.h"

namespace client {

void AddProfileSamples(Samples& samples) {
    samples.Add("ProfileMenuPanel", [](engine::Object& parent, const SampleTexts& texts) {
        const SampleBuilding house("mmm", texts);
        game::ZVUser& player = *house.data.CurrentUser();
        player.userName = texts.person;
        player.city = texts.street;
        engine::Object& panel = *parent.GetRect()->GetScreen().templates.Create("ProfileMenuPanel", parent);
        engine::Animator::Of(panel).SetOn("PanelOpen");
    });
}

}  // namespace client
