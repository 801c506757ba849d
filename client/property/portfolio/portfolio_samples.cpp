#include "client/app/samples.h"
#include "client/frame/feature_manager.h"
#include "client/property/portfolio/assets_menu_panel.h"
#include "client/property/portfolio/flat_list.h"
#include "client/property/sample_building.h"
#include "model/user/user.h"

namespace client {

using namespace game;
using namespace std::chrono_literals;

namespace {

// One room of each kind, in two suburbs.
void OwnRooms(const SampleTexts& texts) {
    SampleBuilding house("mmmm mmmm", texts);
    house.SetCash(3'000);
    house.data.CurrentUser()->suburb = "Harbour";
    const auto harbour = Clone(*house.place->address);
    harbour->suburb = "Harbour";
    const char* designs[] = {"loft", "house1", "coffeebar", "vacant", "villa", "clubroom", "apartment1", "apartment1"};
    for (int i = 0; i < 8; ++i) {
        ZVDivision& room = *house.Room(i / 4 + 1, i % 4 + 1);
        room.buildingDesignId = designs[i];
        room.divisionSubLevel = i == 0 || i == 2 ? 2 : 0;
        if (i < 3) room.address = harbour;
    }
    house.Let(1, 1, 50min)->ongoingTenantEventDesignIds.Edit() = {"softerchair"};
    house.Room(1, 2)->giftRewardString = "cash=500";
    house.Let(1, 3, 23h)->tenantDesignId = "student";
    house.Let(2, 1)->propertyAuctionId = "auction";
}

// The layout is chosen in the panel's first frame.
engine::Routine UseFlatLayout() {
    struct Switch {
        const bool before = std::exchange(FeatureManager::UseGridAssetPage, false);
        ~Switch() { FeatureManager::UseGridAssetPage = before; }
    } flat;
    co_await engine::Seconds(0.1);
}

}  // namespace

void AddPortfolioSamples(Samples& samples) {
    samples.Add("AssetsMenuPanel", [](AssetsMenuPanel& panel, const SampleTexts& texts) {
        OwnRooms(texts);
        ShowWithoutScene(panel);
    });
    samples.Add("AssetsMenuPanel empty", [](AssetsMenuPanel& panel, const SampleTexts& texts) {
        SampleBuilding("f", texts);
        ShowWithoutScene(panel);
    });
    samples.Add("AssetsMenuPanel flat", [](AssetsMenuPanel& panel, const SampleTexts& texts) {
        OwnRooms(texts);
        panel.Run(UseFlatLayout());
        ShowWithoutScene(panel);
    });
    samples.Add("AssetsMenuPanel sending", [](AssetsMenuPanel& panel, const SampleTexts& texts) {
        OwnRooms(texts);
        panel.controlItem = std::make_shared<ZVUserItem>();
        panel.controlItem->itemDesignId = "sofa";
        ShowWithoutScene(panel);
    });
    samples.Add("DivisionList of another player", [](DivisionScrollPanelController& list, const SampleTexts& texts) {
        list.CreatePropertyCells(SampleBuilding("ttt", texts).data.AllDivisions(), true);
    });
}

}  // namespace client
