#include "client/cells/items/sample_items.h"
#include "client/net/api_controller.h"
#include "client/property/upgrade/upgrade_celebration.h"
#include "client/property/upgrade/upgrade_division_menu_panel.h"
#include "client/testing/fake_tutorial.h"
#include "client/testing/property_stage.h"
#include "design/costs/cost_reward.h"
#include "design/designs.h"
#include "model/user/user_side_tables.h"

using namespace client;
using namespace game;

namespace {

constexpr int64_t kCash = 900'000;

struct Owner : PropertyStage {
    const Ref<ZVDivision> room = house.Room(1, 1);
    ZVUser& player = *house.data.CurrentUser();
    std::string asked;  // of the server, in order

    Owner() : PropertyStage("m m") {
        house.SetCash(kCash);
        SampleItem("xp")->storedCount = 2000;
        server.On(api::increaseBuildingSubLevel, [this](auto& request, auto& answer) {
            asked += Fill("+{0} ", request.increaseCount);
            answer.currentSubLevel = serversLevel += request.increaseCount;
        });
        server.On(api::changeDivisionBuildingDesign, [this](auto& request, auto& answer) {
            asked += request.buildingDesignId.str() + (request.forceEvictTenant ? " evicting" : "");
            answer.updatedDivision = Clone(*room);
            answer.updatedDivision->buildingDesignId = request.buildingDesignId;
        });
    }
    int32_t serversLevel = 0;

    UpgradeDivisionMenuPanel& OpenPanel() {
        auto& panel = Open<UpgradeDivisionMenuPanel>("UpgradeDivisionMenuPanel");
        panel.InitPanel(room);
        Frames(60);
        return panel;
    }
    UpgradeDivisionCell& Page(int index) { return *screen.Root().FindInTree<UpgradeDivisionCell>().at(index); }
    void Step(int times) {
        for (int i = 0; i < times; ++i) Page(0).BuildingDesignPurchaseClicked();
    }
    void MakeComfortable() {
        room->buildingItems.Edit() = {SampleItem("armchair", 3)};
        room->CalculateAttributes(house.data);
    }
    std::string Offers(BuildingDesigns (*list)(const ZVDivision&) = DesignsForPager) {
        std::string ids;
        for (const auto& design : list(*room)) ids += design->buildingDesignId.str() + ' ';
        return ids;
    }
};

}  // namespace

TEST_CASE_FIXTURE(Owner, "a room is offered its next step first, then what suits it, and emptying last") {
    CHECK(Offers() == "apartment1 house1 cafe1 office1 vacant ");
    room->divisionSubLevel = 5;
    CHECK(Offers() == "onebedflat house1 cafe1 office1 vacant ");
    CHECK(Offers(DesignsForChooser) == "onebedflat house1 cafe1 office1 ");

    // A design that could be had hides the one below it, as long as the player can pay for it.
    room->buildingDesignId = "rowhouse";
    room->divisionSubLevel = 0;
    MakeComfortable();
    CHECK(Offers() == "rowhouse onebedflat house1 cafe1 office1 vacant ");
    house.SetCash(0);
    CHECK(Offers() == "rowhouse apartment1 house1 cafe1 office1 vacant ");

    room->buildingDesignId = "clubroom";
    player.conglomerateId = "guild";
    CHECK(Offers() == "clubroom ");
    house.Room(2, 1)->buildingDesignId = "clubroom";
    CHECK(Offers().find("apartment1") != std::string::npos);

    room->buildingDesignId = "vacant";
    CHECK(Offers() == "apartment1 house1 cafe1 office1 ");
    screen.Root().Add<FakeTutorial>(TutorialPhase::HelloWorld);
    room->buildingItems.Edit() = {SampleItem("teapot", 1)};
    CHECK(Offers() == "cafe1 apartment1 house1 office1 ");
}

TEST_CASE_FIXTURE(Owner, "another design is promised its own combo and improvements, and a club room no rent") {
    room->boostedModifier = 1.03;  // by the other flat
    room->buildingDesignId = "onebedflat";
    room->AddImprovementDesign("brassplate");
    room->AddImprovementDesign("corneroffice");
    room->CalculateImprovementBenefit(house.data);
    const auto rebuilt = [&](const char* design) {
        return Rebuilt(*room, *house.data.GetDesigns().buildings.FindById(design));
    };
    CHECK(rebuilt("apartment1")->boostedModifier == doctest::Approx(1.03));
    CHECK(rebuilt("office1")->boostedModifier == 1);
    CHECK(rebuilt("museum1")->GetImprovementBenefit(ImprovementType::RentalIncrease) == 0.1);
    CHECK(rebuilt("clubroom")->GetImprovementBenefit(ImprovementType::RentalIncrease) == 0);
    CHECK(DailyRentOf(*rebuilt("clubroom"))->Cash() == 0);
    CHECK(room->boostedModifier == 1.03);
}

TEST_CASE_FIXTURE(Owner, "rents are compared over the same time, however long a design holds its rent") {
    OpenPanel();
    int count = 0;
    for (const auto* page : screen.Root().FindInTree<UpgradeDivisionCell>()) {
        if (!page->BuildingDesign || page->BuildingDesign->buildingDesignId == room->buildingDesignId) continue;
        const int64_t gain = DailyRentOf(*Rebuilt(*room, *page->BuildingDesign))->Cash() - DailyRentOf(*room)->Cash();
        std::string text;
        const engine::Object& row = *page->GetObject().FindByName("differenceCostRewardCellController");
        for (const auto* label : row.FindInTree<engine::Label>()) text += label->Text();
        INFO(page->BuildingDesign->buildingDesignId.str(), ": ", text);
        CHECK((text.find(" +") != std::string::npos) == (gain > 0));
        CHECK((text.find(" -") != std::string::npos) == (gain < 0));
        ++count;
    }
    CHECK(count > 2);
}

TEST_CASE_FIXTURE(Owner, "a design above the player's level says which one it takes, furnished or not") {
    SampleItem("xp")->storedCount = 0;
    room->divisionSubLevel = 5;
    SUBCASE("furnished") { MakeComfortable(); }
    SUBCASE("bare") {}
    OpenPanel();
    CHECK(Reads("Reach level 2 first."));
    CHECK(Page(0).Available() != Page(0).HasEnoughAttributes());  // without them, the button leads to renovating
}

TEST_CASE_FIXTURE(Owner,
                  "steps show at once and go as one request, which is undone if it fails after the panel has gone") {
    room->AddImprovementDesign("brassplate");  // brings more with each step
    const engine::Handle<UpgradeDivisionMenuPanel> panel = OpenPanel();
    Step(3);
    CHECK(room->divisionSubLevel == 3);
    CHECK(room->GetImprovementBenefit(ImprovementType::RentalIncrease) == doctest::Approx(0.13));
    CHECK(player.Cash() < kCash);
    CHECK(server.requests.empty());

    SUBCASE("accepted") {
        panel->CloseMenu();
        Frames(60);
        CHECK(asked == "+3 ");
        CHECK(room->divisionSubLevel == 3);
    }
    SUBCASE("lost") {
        std::function<void(web::Answer)> answer;
        APIController::Instance()->transport = [&](auto, auto done) { answer = done; };
        MenuPanelController::CloseAllMenuPanels();
        Frames(60);
        REQUIRE_FALSE(panel.Exists());
        answer({web::Outcome::ConnectionError, 0, "", "The line is down."});
        Frames(2);
        CHECK(room->divisionSubLevel == 0);
        CHECK(player.Cash() == kCash);
    }
}

TEST_CASE_FIXTURE(Owner, "news of the room neither swallows nor doubles steps, and an answer frees only its own cash") {
    const auto steps = SubLevelSteps::Of(room);
    steps->Take();
    steps->Take();
    room->ChangeSubLevel(0);
    Frames(2);
    CHECK(room->divisionSubLevel == 2);

    steps->Send([](bool) {});
    const int64_t before = player.Cash();
    steps->Take();
    const int64_t third = before - player.Cash();
    room->ChangeSubLevel(2);  // the channel is quicker than the answer
    Frames(3);
    CHECK(room->divisionSubLevel == 3);
    CHECK(player.Cash() == kCash - third);  // this server takes none

    server.Refuse(api::increaseBuildingSubLevel, "No.");
    std::optional<bool> outcome;
    steps->Send([&](bool success) { outcome = success; });
    Frames(3);
    CHECK(outcome == false);
    CHECK(room->divisionSubLevel == 2);
    CHECK(player.Cash() == kCash);
}

TEST_CASE_FIXTURE(Owner, "an upgrade follows its steps, is sent once, and is celebrated only if it went through") {
    house.Let(1, 1);
    MakeComfortable();
    OpenPanel();
    Step(5);
    CHECK_FALSE(Page(0).Available());
    Frames(200);
    REQUIRE(Page(0).Available());
    CHECK(Page(0).BuildingDesign->buildingDesignId == "onebedflat");

    std::string expected = "+5 onebedflat", design = "apartment1";
    SUBCASE("accepted") { design = "onebedflat"; }
    SUBCASE("the steps are refused") {
        server.Refuse(api::increaseBuildingSubLevel, "No.");
        expected = "";
    }
    SUBCASE("the design is refused") {
        server.Refuse(api::changeDivisionBuildingDesign, "No.");
        expected = "+5 ";
    }
    Step(2);
    Frames(100);
    CHECK(asked == expected);
    CHECK(room->buildingDesignId.str() == design);
    CHECK((MenuPanelController::GetOpenMenuPanelOfType<UpgradeAnimateViewPanelController>() != nullptr) ==
          (design != "apartment1"));
    CHECK(Page(0).BuildingDesign->buildingDesignId == (expected.empty() ? "apartment1" : "onebedflat"));
    CHECK(Page(0).Available());
    CHECK_FALSE(Page(0).IsProcessing());
}

TEST_CASE_FIXTURE(Owner, "a let room is switched only by evicting, and only with the fee") {
    house.Let(1, 1);
    OpenPanel();
    Page(1).BuildingDesignPurchaseClicked();
    Frames(40);
    SUBCASE("with it") {
        Page(1).UpdateCell(Page(2).BuildingDesign, 1);  // refused steps have the pages drawn anew
        Use("\"Evict\"");
        CHECK(asked == "house1 evicting");
    }
    SUBCASE("with enough for the fee or for the design, but not for both") {
        house.SetCash(std::max<int64_t>(Page(1).UpgradeCost->Cash(), 1000));
        Use("\"Evict\"");
        CHECK(asked == "");
        CHECK(AlertController::Instance().IsAlertShown());
    }
}

TEST_CASE_FIXTURE(Owner, "of some designs one has a single room: a second one asks before the first closes") {
    house.data.BuildingDesignUnlocked()->unlockDesignIds.Edit().push_back("museum1");
    const auto first = house.Let(2, 1);
    first->buildingDesignId = "museum1";
    std::string agree = "\"Evict\"", expected = "museum1 evicting";
    SUBCASE("with its tenant") {}
    SUBCASE("empty") {
        first->ResetTenant();
        agree = "labelText";
        expected = "museum1";
    }
    OpenPanel();
    const auto pages = screen.Root().FindInTree<UpgradeDivisionCell>();
    const auto museum = std::ranges::find(pages, "museum1", [](auto* page) { return page->BuildingDesign->ModelId(); });
    REQUIRE(museum != pages.end());
    (*museum)->BuildingDesignPurchaseClicked();
    Frames(40);
    CHECK(asked == "");
    Use(agree);
    CHECK(asked == expected);
}

TEST_CASE_FIXTURE(Owner, "the first design of a kind brings its hint once") {
    auto& tutorial = screen.Root().Add<FakeTutorial>();
    ZVBuildingDesign design;
    design.buildingDesignId = "GrandAPARTMENT1";
    player.hintFlag = 0;
    UpgradeDivisionMenuPanel::ShowCombosTip(design);
    player.MarkHintAsFinished(UserHintType::BuyMoreApartment);
    UpgradeDivisionMenuPanel::ShowCombosTip(design);
    CHECK(tutorial.heard == "Congrats on purchasing your first apartment in the area");
}

TEST_CASE_FIXTURE(Owner, "a celebration finishes once: by itself, or by its button") {
    const engine::Handle panel = Open<UpgradeAnimateViewPanelController>("UpgradeCelebrationPanel");
    int finished = 0;
    panel->animateFinishDelegate = [&] { ++finished; };
    Frames(100);
    CHECK(Reads("Congrats!"));
    SUBCASE("by itself") {}
    SUBCASE("by its button") { Use("okButton"); }
    Frames(300);
    CHECK(finished == 1);
    CHECK_FALSE(panel.Exists());
}
