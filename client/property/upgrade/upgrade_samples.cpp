#include "client/app/samples.h"
#include "client/frame/rules.h"
#include "client/property/sample_building.h"
#include "client/property/upgrade/design_chooser.h"
#include "client/property/upgrade/upgrade_celebration.h"
#include "client/property/upgrade/upgrade_division_menu_panel.h"

namespace client {

using namespace game;

namespace {

Ref<ZVDivision> RoomOf(const char* designId, int32_t subLevel, const SampleTexts& texts) {
    SampleBuilding house("m t", texts);
    house.SetCash(900'000);
    const auto room = house.Room(1, 1);
    room->buildingDesignId = designId;
    room->divisionSubLevel = subLevel;
    return room;
}

void AddPager(Samples& samples, const std::string& name, const char* designId, int32_t subLevel) {
    samples.Add("UpgradeDivisionMenuPanel " + name, [=](UpgradeDivisionMenuPanel& panel, const SampleTexts& texts) {
        ShowWithoutScene(panel);
        panel.InitPanel(RoomOf(designId, subLevel, texts));
    });
}

}  // namespace

void AddUpgradeSamples(Samples& samples) {
    AddPager(samples, "a step", "apartment1", 2);
    AddPager(samples, "the next design", "onebedflat", 5);
    AddPager(samples, "at the top", "cloudpalace", 5);
    AddPager(samples, "vacant", "vacant", 0);
    samples.Add("UpgradeCelebrationPanel", [](UpgradeAnimateViewPanelController& panel, const SampleTexts& texts) {
        const auto design = RoomOf("loft", 0, texts)->BuildingDesign(Rules());
        ShowWithoutScene(panel);
        panel.UpdateWith(*design, design->IconImageDesign(Rules()));
    });
    samples.Add("UpgradeBuildingDesignMenuPanel", [](UpgradeBuildingDesignPanel& panel, const SampleTexts& texts) {
        ShowWithoutScene(panel);
        panel.InitPanel(RoomOf("apartment1", 5, texts));
    });
    samples.Add("BuildingDesignCell", [](BuildingDesignCellController& cell, const SampleTexts& texts) {
        const auto room = RoomOf("apartment1", 0, texts);
        cell.GetCurrentDivisionDelegate = [room] { return room; };
        cell.UpdateCell(room->BuildingDesign(Rules()), 0);
        cell.CheckAvailability();
    });
}

}  // namespace client
