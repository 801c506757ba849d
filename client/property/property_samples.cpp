#include "client/app/samples.h"
#include "client/property/contract_menu_panel.h"
#include "client/property/sample_building.h"
#include "client/property/sell_property_menu_panel.h"
#include "client/property/sheet/building_menu_panel.h"
#include "client/property/tenants/tenant_application_menu_panel.h"
#include "design/tables/tenant_design.h"
#include "engine/ui/scrolling/scroll_view.h"
#include "model/user/user_side_tables.h"

namespace client {

using namespace game;

namespace {

constexpr const char* kNineFloors = "tftf fftf tfmt ttft tftt ffff tttt ttfs ffft";

void AddSheet(Samples& samples, const std::string& name, const std::string& plan,
              std::function<void(BuildingMenuPanel&, SampleBuilding&)> choose = {}) {
    samples.Add("BuildingMenuPanel " + name, [=](BuildingMenuPanel& sheet, const SampleTexts& texts) {
        SampleBuilding house(plan, texts);
        ShowWithoutScene(sheet);
        sheet.UpdateBuildingProfile(std::string(name == "inspecting" ? "unknown" : SampleBuilding::kPlaceId));
        if (choose) choose(sheet, house);
        if (sheet.DisplayingModel()) sheet.UpdateUI();
    });
}

void AddSheets(Samples& samples) {
    std::string tower;
    for (int floor = 1; floor <= 40; ++floor) tower += floor == 23 ? "tmf " : floor % 3 ? "ftf " : "ttt ";
    AddSheet(samples, "for sale", kNineFloors, [](auto& sheet, auto&) { sheet.UpdateUiForFloor(5, 2); });
    AddSheet(samples, "too dear", "f", [](auto&, auto& house) { house.SetCash(10); });
    AddSheet(samples, "inspecting", "f");
    AddSheet(samples, "mine, empty, 40 floors", tower);
    AddSheet(samples, "another's", "f t f", [](auto& sheet, auto& house) {
        house.Furnish(2, 1);
        sheet.UpdateUiForFloor(2, 1);
    });
    AddSheet(samples, "rent ready", kNineFloors, [](auto&, auto& house) { house.Let(3, 3); });
    AddSheet(samples, "furnished, scrolled", "fm ff", [](BuildingMenuPanel& sheet, SampleBuilding& house) {
        house.Let(1, 2);
        house.SendTruck(*house.Furnish(1, 2));
        sheet.Run(engine::After(
            0.5, [&sheet] { sheet.GetObject().FindByName("details")->Find<engine::ScrollView>()->SetPosition(250); }));
    });
}

void AddContract(Samples& samples, const std::string& name, bool isSigned) {
    samples.Add(name, [=](ContractMenuPanel& contract, const SampleTexts& texts) {
        const SampleBuilding house(kNineFloors, texts);
        ShowWithoutScene(contract);
        contract.UpdateUi({}, house.place, 5, 2, nullptr, nullptr);
        if (isSigned) contract.Run(engine::After(0.5, [&contract] { contract.ToggleSignedState(); }));
    });
}

void AddSale(Samples& samples, const std::string& name, int page) {
    samples.Add(name, [=](SellPropertyMenuPanel& panel, const SampleTexts& texts) {
        SampleBuilding house(kNineFloors, texts);
        ShowWithoutScene(panel);
        panel.division = house.Furnish(3, 3);
        if (page >= 0) panel.Run(engine::After(0.5, [&panel, page] { panel.ShowPanelClicked(page); }));
    });
}

void AddTenants(Samples& samples) {
    samples.Add("TenantApplicationMenuPanel", [](TenantApplicationMenuPanel& panel, const SampleTexts& texts) {
        ShowWithoutScene(panel);
        panel.Init(SampleBuilding(kNineFloors, texts).Room(3, 3));
    });
    samples.Add("TenantApplicationMenuPanel let, with detectives",
                [](TenantApplicationMenuPanel& panel, const SampleTexts& texts) {
                    SampleBuilding house(kNineFloors, texts);
                    const auto room = house.Let(3, 3);
                    house.data.UserResearch()->unlockDesignIds.Edit() = {"privatedetective1", "privatedetective2"};
                    house.data.UserTenant()->FindByTenantDesignId(room->tenantDesignId)->happiness = 62;
                    for (const auto& event : room->TenantDesign(house.data)->GetAllPossibleEventDesigns(house.data))
                        if (event->tenantEventType == TenantEventType::DivisionEvent &&
                            room->ongoingTenantEventDesignIds.size() < 2)
                            room->ongoingTenantEventDesignIds.Edit().push_back(event->tenantEventDesignId);
                    ShowWithoutScene(panel);
                    panel.Init(room);
                });
}

}  // namespace

void AddPropertySamples(Samples& samples) {
    AddSheets(samples);
    AddContract(samples, "ContractMenuPanel", false);
    AddContract(samples, "ContractMenuPanel signed", true);
    AddSale(samples, "SellPropertyMenuPanel", -1);
    AddSale(samples, "SellPropertyMenuPanel to the system", 0);
    AddSale(samples, "SellPropertyMenuPanel at auction", 1);
    AddTenants(samples);
}

}  // namespace client
