#include "client/app/samples.h"
#include "client/frame/component_extensions.h"
#include "client/property/quick_list/quick_list_panel.h"
#include "client/property/sample_building.h"
#include "model/user/user.h"

namespace client {

namespace {

void Show(AssetQuickListPanel& panel, const SampleTexts& texts) {
    SampleBuilding house("f", texts);
    house.SetCash(20'000);
    house.data.CurrentUser()->suburb = texts.street;
    ShowWithoutScene(panel);
}

std::vector<QuickListEntry> Buildings() {
    std::vector<QuickListEntry> buildings;
    for (int i = 1; i <= 9; ++i)
        buildings.push_back(std::make_shared<AssetQuickListData>(AssetQuickListData{.Price = 1'900 * i * i,
                                                                                    .DistanceFromUser = 1'300 / i,
                                                                                    .TotalFloor = 2 * i - 1,
                                                                                    .Area = 140. * i,
                                                                                    .MakePurchase = i == 2}));
    return buildings;
}

}  // namespace

void AddQuickListSamples(Samples& samples) {
    samples.Add("AssetQuickListMenuPanel", [](AssetQuickListPanel& panel, const SampleTexts& texts) {
        Show(panel, texts);
        Later(panel.GetObject(), 0.1, [&panel] { panel.RefreshList(Buildings()); });  // after it has found no map
    });
    samples.Add("AssetQuickListMenuPanel empty", Show);
}

}  // namespace client
