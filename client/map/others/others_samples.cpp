#include "client/app/samples.h"
#include "client/cells/items/sample_items.h"
#include "client/map/others/caster_view.h"
#include "client/map/others/character_interact_panel.h"
#include "client/map/others/name_layer.h"
#include "client/map/pinned.h"
#include "client/net/data_controller.h"
#include "client/net/sample_data.h"
#include "design/designs.h"
#include "design/tables/item_design.h"

namespace client {

using namespace engine;

void AddOthersSamples(Samples& samples) {
    samples.Add("CharacterInteractPanel", [](Object& parent, const SampleTexts& texts) {
        UseSampleItems();
        Object& panel = MakePinned("CharacterInteractPanel", parent.AddChild("layer"));
        panel.Find<CharacterInteractPanelController>()->SetEnabled(false);  // it has nobody to follow
        panel.FindByName("userNameText")->Find<Label>()->SetText(texts.person);
        panel.FindByName("suburbText")->Find<Label>()->SetText(texts.company);
        panel.FindInTree<MiniUIPanelScrollPanelController>().front()->UpdateItems(
            {SampleItem("trainedpigeon"), SampleItem("magpie")});
        Pin(panel, {180, 240});
    });
    samples.Add("Others over the map", [](Object& parent, const SampleTexts& texts) {
        float height = 540;
        for (const std::string& name : {texts.person, texts.company, std::string("<gain>two\nlines</gain>")})
            Pin(NameTag::Make(parent, name).GetObject(), {180, height -= 30});

        const auto& items = UseSampleData().GetDesigns().items;
        const struct {
            const char* item;
            bool isAtPlayer;
            float progress;
        } casters[] = {{"trainedpigeon", true, .3f}, {"magpie", false, .6f}, {"unknown", true, 1}};
        float x = 0;
        for (const auto& [item, isAtPlayer, progress] : casters) {
            CasterView& view = *MakePinned("ItemEffectCaster", parent).Find<CasterView>();
            view.ShowItem(items.FindById(item).get(), isAtPlayer);
            view.ShowFlight(progress, isAtPlayer && progress < 1);
            Pin(view.GetObject(), {x += 90, 360});
        }

        Object& text = MakePinned("FloatOutText", parent);
        text.Find<Label>()->SetText(texts.message);
        Pin(text, {180, 240});
    });
}

}  // namespace client
