#include "api/property/research_service.h"
#include "client/cells/items/sample_items.h"
#include "client/cells/level_asked.h"
#include "client/property/research/research_details_menu_panel.h"
#include "client/testing/property_stage.h"
#include "design/designs.h"

using namespace client;
using namespace game;

namespace {

struct Researcher : PropertyStage {
    Researcher() : PropertyStage("m") {}

    void OpenDetails(const char* designId) {
        Open<ResearchDetailsMenuPanel>("ResearchDetailsMenuPanel")
            .Init(house.data.GetDesigns().research.FindById(designId));
        Frames(40);
    }
    bool IsEnabled(const char* button) { return Get<engine::Button>(button).GetRect().interactable; }
};

}  // namespace

TEST_CASE_FIXTURE(Researcher, "missing research points are filled with gems, and a refusal frees the button") {
    SampleItem("researchpoint")->storedCount = 4;
    int64_t gems = 6;
    SUBCASE("with just enough gems") {}
    SUBCASE("with one too few") { gems = 5; }
    SampleItem("gem")->storedCount = gems;
    server.Refuse(api::doResearch, "No.");
    OpenDetails("attic2");
    Use("researchButton");
    Use("\"Yes\"");
    CHECK(server.Count(api::doResearch) == gems - 5);
    if (gems == 6) CHECK(server.requests.back().body.find("\"useGemConvert\":true") != std::string::npos);
    CHECK(IsEnabled("researchButton"));
}

TEST_CASE_FIXTURE(Researcher, "a finished step tells the level at which the next one comes, as long as it is to come") {
    const auto next = house.data.GetDesigns().research.FindById("deeds6");
    const std::string text = "\"at level " + std::to_string(LevelAskedBy(next->requirementString.str())) + '"';
    house.data.UserResearch()->unlockDesignIds = {"deeds1", "deeds2", "deeds3", "deeds4", "deeds5"};
    OpenDetails("deeds5");
    CHECK(Sees(text));
    SampleItem("xp")->storedCount = 1'000'000;
    OpenDetails("deeds5");
    CHECK_FALSE(Sees(text));
}

TEST_CASE_FIXTURE(Researcher, "one research runs at a time, and cannot be rushed once its time is up") {
    house.StartResearch("attic1", std::chrono::hours(1));
    SUBCASE("another") {
        OpenDetails("deeds1");
        Use("researchButton");
        CHECK(AlertController::Instance().IsAlertShown());
        CHECK(server.requests.empty());
    }
    SUBCASE("itself") {
        OpenDetails("attic1");
        CHECK(Sees("rushButton"));
        house.StartResearch("attic1", std::chrono::seconds(-1));
        ++house.data.UserResearch()->ModelVersion;
        Frames(20);
        CHECK(Reads("Researched"));
        CHECK_FALSE(Sees("rushButton"));
    }
}
