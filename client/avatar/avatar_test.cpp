#include "api/playable_location_service.h"
#include "api/user_service.h"
#include "client/avatar/onboarding/onboarding_menu_panel.h"
#include "client/avatar/stores/dressing_stores.h"
#include "client/testing/session_stage.h"

using namespace client;
using namespace engine;
using namespace game;

namespace {

struct Salon : SessionStage {
    Salon() {
        Player().genderType = GenderType::Female;
        Player().SetUserLookConfig(
            FromJson<UserLookConfig>(R"({"skinColorRGBString":"0.50, 0.4, 0.3","jawValue":0.33})"));
        Player().GiveDefaultForMissiongParts(*data.Config().userDefault);
        server.Accept(api::queryDressingStoreDetail, R"({"playableStore":{"sellingCosmeticDesigns":[
            {"cosmeticDesignId":"hair_curls","costString":"cash=3000"},
            {"cosmeticDesignId":"hair_ponytail","costString":"cash=3000"},
            {"cosmeticDesignId":"lipstick_plum","costString":"cash=700"}]}})");
        OpenPanelFor("CustomiseCharacterPanel", std::make_shared<ZVPlayableLocation>());
        panel = MenuPanelController::GetOpenMenuPanelOfType<CustomiseCharacterPanel>();
        Frames(3);
    }
    Object& Part(const char* name) { return *panel->GetObject().FindByName(name); }
    void Press(const char* name) {
        Part(name).FindInTree<Button>(true).front()->clicked.Raise();
        Frames(3);
    }
    void Choose(const char* designId, const char* cost, SubCosmeticType subType = {}) {
        const auto cosmetic = std::make_shared<ZVStoreCosmetic>();
        cosmetic->cosmeticDesignId = designId;
        cosmetic->costString = cost;
        panel->CosmeticDesignChangeProcess(cosmetic, subType);
    }
    std::string Cart() {
        Frames(1);
        const auto amounts = Part("cartContainer").FindInTree<Label>();
        return amounts.empty() ? "" : amounts.front()->Text();
    }

    Handle<CustomiseCharacterPanel> panel;
};

}  // namespace

TEST_CASE_FIXTURE(Salon, "a store lists what is for sale before what is owned, and a saved face costs nothing") {
    CHECK(Cart() == "");
    CHECK_FALSE(Part("saveOutfitBt").GetRect()->interactable);
    Press("hairTab");
    std::string cells;
    for (const auto* cell : Part("hairStyleScrollPanel").FindInTree<OutfitCellController>())
        cells += cell->GetObject().name + (cell->_zvStoreCosmetic->costString.empty() ? "" : "$") +
                 (cell->interactable ? " " : "! ");
    CHECK(cells == "hair_curls$ hair_bob! hair_ponytail hair_short ");
}

TEST_CASE_FIXTURE(Salon, "a refused purchase keeps its cart with the fee, and is sent again in the same order") {
    Choose("lipstick_plum", "cash=700", SubCosmeticType::Lipstick);
    Choose("hair_curls", "cash=3000");
    CHECK(Cart() == "3.7k");
    Part("_jawSlider").Find<Slider>()->SetValue(1);
    CHECK(Cart() == "8.7k");
    server.Refuse(api::buyCosmeticFromDressingStore, "Closed.");
    for (const int sent : {1, 2}) {
        panel->SaveBtOnClick();
        panel->SaveBtOnClick();  // while it is under way
        Frames(3);
        CHECK(server.Count(api::buyCosmeticFromDressingStore) == sent);
        CHECK(Contains(server.requests.back().body, R"(["hair_curls","lipstick_plum"])"));
        CHECK(Cart() == "8.7k");
    }
    Press("resetBt");
    CHECK(Cart() == "");
    panel->CloseMenu();
    CHECK(server.Count(api::buyCosmeticFromDressingStore) == 2);
    CHECK_FALSE(MenuPanelController::IsMenuPanelOpen());
}

TEST_CASE_FIXTURE(Salon, "a store that asks before it closes stays the panel that the back key means") {
    Choose("hair_curls", "cash=3000");
    HierarchyController::RemoveTopHierarchyElement();
    CHECK(Contains(AlertsShown(*this).at(0), "Pay & Save"));
    CHECK(MenuPanelController::GetVisibleMenuPanel() == panel.Get());
}

TEST_CASE_FIXTURE(Salon, "tabs move the dressing camera unless it shows the whole body") {
    auto& camera = Part("stage").Find<FittingStage>()->SwitchOnDressingCamera();
    const Vec3 face = camera.GetObject().position;
    CHECK(camera.FieldOfView() == 35);
    Press("zoomInOutBt");
    Press("hairTab");
    Frames(90);
    CHECK(camera.FieldOfView() == 60);
    CHECK(glm::distance(camera.GetObject().position, face) > .5f);
    Press("zoomInOutBt");
    Frames(90);
    CHECK(camera.FieldOfView() == 35);
    CHECK(glm::distance(camera.GetObject().position, face) < .001f);
}

TEST_CASE_FIXTURE(SessionStage, "the ID card survives a heartbeat, and tells of a broken line in one alert") {
    auto& card = *OpenPanel<OnboardingMenuPanel>("OnboardingMenuPanel");
    Frames(2);
    card.GenderSelected(GenderType::Female);
    card.EditConfirmedAction(*FromJson<UserLookConfig>(R"({"hairDesignId":"hair_long"})"));
    Player().genderType = GenderType::Unknown;
    Player().SetUserLookConfig(std::make_shared<UserLookConfig>());
    Frames(1);

    card.GetObject().FindInTree<TextInput>().front()->SetText("Mira");
    server.Fail(api::oneStepSetAccount);
    card.ConfirmButtonPressed();
    Frames(3);
    CHECK(Contains(server.requests.back().body, "hair_long"));
    REQUIRE(AlertsShown(*this).size() == 1);
    CHECK(Contains(AlertsShown(*this)[0], "Internal Error"));
    CHECK(card.IsShown());
}
