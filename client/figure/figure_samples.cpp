#include "client/app/samples.h"
#include "client/cells/items/sample_items.h"
#include "client/figure/character_mini_panel.h"

namespace client {

void AddFigureSamples(Samples& samples) {
    samples.Add("CharacterMiniPanel", [](CharacterMiniPanelContainerController& row, const SampleTexts&) {
        UseSampleItems();
        row.UpdateItems({SampleItem("plank", 3), SampleItem("sofa")});
    });
}

}  // namespace client
