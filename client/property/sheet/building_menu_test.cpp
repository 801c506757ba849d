#include "client/cells/attribute_cells.h"
#include "client/property/sheet/division_cells.h"
#include "client/testing/property_stage.h"
#include "design/designs.h"
#include "design/tables/research_design.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

using namespace client;
using namespace game;

namespace {

std::pair<int, int> Selected() { return {BuildingMenuPanel::SelectedFloor, BuildingMenuPanel::SelectedRoom}; }

int64_t PriceOf(const SampleBuilding& house, int floor, int room) {
    int64_t distanceDuty, stampDuty;
    return house.place->PriceForUser(house.data, floor, room, distanceDuty, stampDuty);
}

// The rooms as their cells show them, in the letters of a plan.
std::string ShownPlan(engine::Object& sheet) {
    std::string plan;
    for (auto* row : sheet.FindInTree<DivisionCellController>()) {
        std::string floor;
        for (auto* cell : row->GetObject().FindInTree<DivisionCell>()) floor += "?tfm"[int(cell->ButtonState())];
        plan = floor.substr(0, 1) + ":" + floor.substr(1) + (plan.empty() ? "" : " ") + plan;
    }
    return plan;
}

}  // namespace

TEST_CASE("a sheet opens on the player's own room, else on the cheapest that can be had") {
    const struct {
        const char* plan;
        std::pair<int, int> room;
    } cases[] = {
        {"f", {1, 1}},        {"ff ff ff", {2, 1}}, {"ff tf", {2, 2}},   {"tt tt", {1, 1}},
        {"ff ff fm", {3, 2}}, {"ttt stf", {2, 3}},  {"ttt sst", {2, 2}}, {"t t f", {3, 1}},
    };
    for (const auto& [plan, room] : cases) {
        CAPTURE(std::string(plan));
        PropertyStage stage(plan);
        stage.OpenSheet();
        CHECK(Selected() == room);
        CHECK(stage.Sees("divisionButtonsContainer") == (plan[1] != 0));
    }
}

TEST_CASE("a sheet opened for a room shows that one, and scrolls to its floor") {
    std::string plan = "ff ff tm ";
    for (int floor = 4; floor <= 40; ++floor) plan += floor == 20 ? "mf " : "ff ";
    PropertyStage stage(plan);
    stage.Open<BuildingMenuPanel>("BuildingMenuPanel").UpdateBuildingProfile(stage.house.Room(20, 1));
    stage.Frames(40);
    CHECK(stage.Reads("Level 20, Room A"));
    CHECK(stage.Reads("L20"));
    CHECK_FALSE(stage.Reads("L40"));
    CHECK(stage.Get<engine::Label>("addressText")
              .Text()
              .ends_with("12 Harbour Street</size><small>\nNorthgate 2000</small>"));

    stage.Use("\"L21\"");
    CHECK(Selected() == std::pair(21, 1));
    CHECK(stage.server.Count(api::queryPlaceByGooglePlaceId) == 1);
}

TEST_CASE("the buttons follow whose the room is") {
    PropertyStage stage("fsmm ttmf");
    stage.house.Room(1, 4)->buildingDesignId = "clubroom";
    stage.house.Room(2, 3)->propertyAuctionId = "auction";
    stage.house.data.RemoveData(*stage.house.Room(2, 2));  // sold, but not loaded
    auto& sheet = stage.OpenSheet();
    const struct {
        int floor, room;
        const char* shown;
    } cases[] = {
        {1, 1, "forSaleImage purchaseButton "},
        {1, 2, "purchaseButton "},
        {1, 3, "sellButton upgradeButton CardButton visitConglomerateButton tenantButton collectButton "},
        {1, 4, "sellButton upgradeButton CardButton visitConglomerateButton "},
        {2, 1, "notForSaleText "},
        {2, 2, ""},
        {2, 3, "visitConglomerateButton "},
    };
    for (const auto& [floor, room, expected] : cases) {
        sheet.UpdateUiForFloor(floor, room);
        stage.Frames(2);
        std::string shown;
        for (const std::string name :
             {"forSaleImage", "notForSaleText", "purchaseButton", "sellButton", "upgradeButton", "CardButton",
              "visitConglomerateButton", "tenantButton", "collectButton"})
            if (stage.Sees(name)) shown += name + " ";
        CHECK(shown == expected);
    }
}

TEST_CASE("a free room shows the design of its building, and that of new rooms where there is none") {
    PropertyStage stage("ff");
    auto& sheet = stage.OpenSheet();
    for (const auto& [design, name] : {std::pair{"loft", "Brick Loft"}, {"", "Shoebox Studio"}}) {
        stage.house.place->buildingDesignId = design;
        sheet.UpdateUI();
        CHECK(stage.Get<engine::Label>("buildingDesignNameText").Text() == name);
    }
    stage.house.place->location->lat += 0.5;  // the way there adds to the price
    stage.house.SetCash(1'000'000'000);
    sheet.UpdateUI();
    stage.Frames(2);
    const auto amount = [&](const char* row) { return stage.Find(row).FindInTree<engine::Label>().front()->Text(); };
    CHECK(amount("valueCostRewardController") == amount("purchaseButtonCostRewardController"));
}

TEST_CASE("a room can be bought for exactly the player's cash, and not for one less") {
    PropertyStage stage("ff");
    stage.OpenSheet();
    for (const int64_t lacking : {1, 0}) {
        stage.house.SetCash(PriceOf(stage.house, 1, 1) - lacking);
        ++stage.house.data.CurrentUser()->ModelVersion;
        stage.Frames(20);
        stage.Use("purchaseButton");
        CHECK(stage.Sees("ContractMenuPanel") == !lacking);
        if (lacking) CHECK(stage.Reads("Can't afford"));
    }
}

TEST_CASE("at the limit of rooms the purchase asks for research, or for a sale when all is researched") {
    PropertyStage stage("mf");
    stage.house.data.CurrentUser()->userAbility->buildingCapacity = 1;
    stage.OpenSheet().UpdateUiForFloor(1, 2);
    stage.Frames(2);
    CHECK(stage.Reads("Reached Building Capacity"));
    const char* advice = "complete some research";
    SUBCASE("with research left") {}
    SUBCASE("without") {
        for (const auto& [id, design] : stage.house.data.GetDesigns().research.AllDesigns())
            stage.house.data.UserResearch()->unlockDesignIds.Edit().push_back(design->researchDesignId);
        advice = "Consider selling";
    }
    stage.Use("purchaseButton");
    CHECK(stage.Reads(advice));
    CHECK_FALSE(stage.Sees("ContractMenuPanel"));
}

TEST_CASE("an unknown building is inspected first, and then offered") {
    PropertyStage stage("ff ff");
    const auto known = Clone(*stage.house.place);
    known->googlePlaceId = "new";
    SUBCASE("until the server answers") {
        stage.OpenSheet("new");
        CHECK(stage.Sees("inspectingText"));
        CHECK_FALSE(stage.Sees("purchaseButton"));
    }
    SUBCASE("afterwards") {
        stage.server.On(api::explorePlace, [&](auto&, auto& answer) { answer.place = known; });
        stage.OpenSheet("new");
        CHECK_FALSE(stage.Sees("inspectingText"));
        CHECK(stage.Sees("purchaseButton"));
        CHECK(Selected() == std::pair(2, 1));
        CHECK(stage.server.requests.size() == 1);
    }
}

TEST_CASE("rooms and buttons follow the place's record; cards of rooms that do not exist do no harm") {
    PropertyStage stage("tt fm ff");
    auto& sheet = stage.OpenSheet();
    sheet.UpdateUiForFloor(3, 1);
    CHECK(ShownPlan(sheet.GetObject()) == "t:tt m:fm f:ff");

    const auto news = Clone(*stage.house.place);
    news->soldRooms = FromJson<ZVPlace>(R"({"soldRooms": [{"floor": 3, "roomNumber": 1}, {"floor": 2, "roomNumber": 2},
        {"floor": 0, "roomNumber": 1}, {"floor": 99, "roomNumber": 1}, {"floor": 1, "roomNumber": -4}]})")
                          ->soldRooms;
    news->floorCount = 4;
    stage.house.data.NewDataReceived(news);
    stage.Frames(30);
    CHECK(ShownPlan(sheet.GetObject()) == "f:ff m:fm f:tf");
    sheet.UpdateBuildingProfile(news->googlePlaceId.str());  // as when the server has told of it
    CHECK(ShownPlan(sheet.GetObject()) == "f:ff m:fm f:tf f:ff");
    CHECK_FALSE(stage.Sees("purchaseButton"));
}

TEST_CASE("rent is collected once for each tap that finds some, and again after a failure") {
    PropertyStage stage("m");
    stage.OpenSheet();
    stage.Use("collectButton");
    CHECK(stage.Reads("Find a tenant first"));
    CHECK(stage.server.Count(api::collectRental) == 0);

    stage.house.Let(1, 1);
    stage.Frames(40);
    stage.server.Refuse(api::collectRental, "Not now.");
    stage.Use("collectButton");
    AlertController::Instance().DismissAllAlerts();
    stage.Frames(40);
    stage.server.replies.clear();
    stage.Use("collectButton");
    stage.Use("collectButton");
    CHECK(stage.server.Count(api::collectRental) == 2);
}

TEST_CASE("attribute rows tell what there is, what is asked and what is missing") {
    PropertyStage stage("m");
    auto& row = *stage.Make(R"(<AttributeCellController layout="row" height="30"/>)").Find<AttributeCellController>();
    const auto shown = [&] {
        std::string cells;
        for (auto* cell : row.GetObject().FindInTree<AttributeCell>())
            cells += cell->GetObject().FindInTree<engine::Label>().front()->Text() + " +!"[int(cell->State())];
        return cells;
    };
    ZVDivision& room = *stage.house.Room(1, 1);
    row.UpdateAttributes(room, false);
    CHECK(row.CellCount() == 0);

    struct Holder : ZVDivision {
        int32_t Comfort(const RuleContext&) const override { return 2; }
        int32_t Food(const RuleContext&) const override { return 7; }
    } holder;
    BuildingDesignFactorRequirement wish;
    wish.Comfort = 2.5;
    wish.Food = 7;
    wish.Luxury = 4;
    row.UpdateAttributes(holder, true);
    CHECK(shown() == "2!7!");
    row.UpdateAttributes(holder, wish);
    CHECK(shown() == "3!4!7+");
    row.UpdateAttributes({&holder}, wish);
    CHECK(shown() == "2!7 ");
    row.UpdateAttributeRequirement({&holder}, wish);
    CHECK(shown() == "1+4+");
    row.UpdateAttributeRequirement({&holder, &holder}, wish);
    CHECK(shown() == "4+");

    stage.Frames(2);
    stage.Use("\"4\"");
    CHECK(stage.Reads("Luxury"));
}
