#include "client/app/samples.h"
#include "client/cells/items/sample_items.h"
#include "client/property/renovation/division_edit_items_menu_panel.h"
#include "client/property/sample_building.h"

namespace client {

using namespace game;

void AddRenovationSamples(Samples& samples) {
    samples.Add("DivisionEditItemsMenuPanel", [](DivisionEditItemsMenuPanel& panel, const SampleTexts& texts) {
        SampleBuilding house("m t", texts);
        UseSampleItems();
        const auto room = house.Furnish(1, 1);
        house.SendTruck(*room);
        ShowWithoutScene(panel);
        panel.Renovate({.Division = room});
    });
    samples.Add("DivisionEditItemsMenuPanel vacant, filtered",
                [](DivisionEditItemsMenuPanel& panel, const SampleTexts& texts) {
                    const auto room = SampleBuilding("m t", texts).Room(1, 1);
                    room->buildingDesignId = "vacant";
                    UseSampleItems();
                    ShowWithoutScene(panel);
                    panel.Renovate({.Division = room, .FilterAttributeTypes = {AttributeType::Comfort}});
                });
}

}  // namespace client
