/*
 * Tests the dressing store, the onboarding card and the story in which a character is made, on a
 * session stage whose server accepts, refuses or fails as a test demands. Salon opens a store for
 * a prepared player, and Story builds the pages of the character scene. The tests press buttons or
 * call the panels directly, let frames pass so that answers and animations get through, and then
 * look at the cart, the requests, the alerts and the page. Answers must be set before the action
 * that asks for them.
 */
#include "api/account/user_service.h"
#include "api/property/playable_location_service.h"
#include "client/avatar/onboarding/onboarding_menu_panel.h"
#include "client/avatar/stores/dressing_stores.h"
#include "client/avatar/story/create_player_scene_controller.h"
#include "client/figure/looks.h"
#include "client/testing/session_stage.h"
#include "design/config/default_config.h"

using namespace client;
using namespace engine;
using namespace game;

namespace {

// The order of the set-up counts: the player's look is complete and the offer is in place before
// the panel opens, and the frames at the end let the offer arrive.
struct Salon : SessionStage {
    explicit Salon(GenderType gender = GenderType::Female) {
        Player().genderType = gender;
        // A face that is already saved, with a jaw off the default and a colour written as "0.50";
        // the first test expects an empty cart for it.
        Player().SetUserLookConfig(
            FromJson<UserLookConfig>(R"({"skinColorRGBString":"0.50, 0.4, 0.3","jawValue":0.33})"));
        Player().GiveDefaultForMissiongParts(*data.Config().userDefault);
        server.Accept(api::queryDressingStoreDetail, R"({"playableStore":{"sellingCosmeticDesigns":[
            {"cosmeticDesignId":"hair_curls","costString":"cash=3000"},
            {"cosmeticDesignId":"hair_ponytail","costString":"cash=3000"},
            {"cosmeticDesignId":"eyeshadow_gold","costString":"cash=100"},
            {"cosmeticDesignId":"blush_berry","costString":"cash=100"},
            {"cosmeticDesignId":"beardstyle_full","costString":"cash=100"},
            {"cosmeticDesignId":"beardcolor_grey","costString":"cash=100"},
            {"cosmeticDesignId":"lipstick_plum","costString":"cash=700"}]}})");
        OpenPanelFor("CustomiseCharacterPanel", std::make_shared<ZVPlayableLocation>());
        panel = MenuPanelController::GetOpenMenuPanelOfType<CustomiseCharacterPanel>();
        Frames(3);
    }
    Object& Part(const char* name) { return *panel->GetObject().FindByName(name); }
    // Raises the click of the first button found in the part, without a touch on the screen. The
    // frames let the panel respond.
    void Press(const char* name) {
        Part(name).FindInTree<Button>(true).front()->clicked.Raise();
        Frames(3);
    }
    // Goes past the cells and hands the panel a cosmetic with a price of its own, so no tab has to
    // be open.
    void Choose(const char* designId, const char* cost, SubCosmeticType subType = {}) {
        const auto cosmetic = std::make_shared<ZVStoreCosmetic>();
        cosmetic->cosmeticDesignId = designId;
        cosmetic->costString = cost;
        panel->CosmeticDesignChangeProcess(cosmetic, subType);
    }
    // The text of the first amount in the cart, or an empty text while the cart shows none.
    std::string Cart() {
        Frames(1);
        const auto amounts = Part("cartContainer").FindInTree<Label>();
        return amounts.empty() ? "" : amounts.front()->Text();
    }

    Handle<CustomiseCharacterPanel> panel;
};

struct Story : SessionStage {
    Story() {
        story.UseWorld(world.Root());
        Frames(1);
    }
    // Waits long enough for the page to have turned before a test acts on it.
    void TurnTo(Component& page) {
        story.GoToPage(page.GetObject());
        Frames(70);
    }

    // Must stay above the other two, which are looked up in it while the members are set up in
    // this order.
    Object& pages = *templates.Create("CreateCharacterScene", screen.Root());
    CreatePlayerSceneController& story = *pages.Find<CreatePlayerSceneController>();
    OnboardingCustomiseCharacterPanel& editor = *pages.FindInTree<OnboardingCustomiseCharacterPanel>(true).at(0);
};

}  // namespace

TEST_CASE_FIXTURE(Salon, "a store lists what is for sale before what is owned, and a saved face costs nothing") {
    CHECK(Cart() == "");
    CHECK_FALSE(Part("saveOutfitBt").GetRect()->interactable);
    Press("hairTab");
    std::string cells;
    // Writes down each cell in the order shown: "$" marks one with a price, "!" one that cannot be
    // tapped. hair_ponytail is in the offer for 3000 and still comes without "$", among the owned
    // ones.
    for (const auto* cell : Part("hairStyleScrollPanel").FindInTree<OutfitCellController>())
        cells += cell->GetObject().name + (cell->_zvStoreCosmetic->costString.empty() ? "" : "$") +
                 (cell->interactable ? " " : "! ");
    CHECK(cells == "hair_curls$ hair_bob! hair_ponytail hair_short ");
}

TEST_CASE("make-up and beard are bought for their price, and go into their own field") {
    // The last column is a std::string so that '"' + field below joins texts; with a const char*
    // it would move the pointer.
    const std::tuple<GenderType, const char*, const char*, std::string> rows[] = {
        {GenderType::Female, "eyeshadowTab", "eyeshadow_gold", "eyeShadowColor"},
        {GenderType::Female, "blushTab", "blush_berry", "blusherColor"},
        {GenderType::Male, "beardStyleTab", "beardstyle_full", "beardDesignId"},
        {GenderType::Male, "beardColourTab", "beardcolor_grey", "beardColorDesignId"}};
    for (const auto& [gender, tab, designId, field] : rows) {
        // A new stage for each row, so that neither the cart nor the requests of the row before
        // are left over.
        Salon salon(gender);
        for (const char* button : {"makeupBeardTitle", tab, designId}) salon.Press(button);
        CHECK(salon.Cart() == "100");
        salon.Press("saveOutfitBt");
        // The quote after the id is left out, so only the beginning of the field's value is
        // compared.
        CHECK(Contains(salon.server.requests.back().body, '"' + field + "\":\"" + designId));
    }
}

TEST_CASE_FIXTURE(Salon, "a refused purchase keeps its cart with the fee, and is sent again in the same order") {
    // The lipstick is chosen first, yet the request is expected to name the hair first: its order
    // does not follow the order of choice.
    Choose("lipstick_plum", "cash=700", SubCosmeticType::Lipstick);
    Choose("hair_curls", "cash=3000");
    CHECK(Cart() == "3.7k");
    // A changed face adds a fee of 5000 to the 3700 of the goods, which makes 8.7k.
    Part("_jawSlider").Find<Slider>()->SetValue(1);
    CHECK(Cart() == "8.7k");
    server.Refuse(api::buyCosmeticFromDressingStore, "Closed.");
    // The second click of a round comes before the refusal and must not send anything, so the
    // count grows by one in each round. The second round shows that a refusal frees the button
    // again.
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
    // With the cart reset the panel closes at once: no third request and no question.
    panel->CloseMenu();
    CHECK(server.Count(api::buyCosmeticFromDressingStore) == 2);
    CHECK_FALSE(MenuPanelController::IsMenuPanelOpen());
}

TEST_CASE_FIXTURE(Salon, "a slider that is moved back to the face just bought costs nothing") {
    // Answers with the very look that was asked for, so the purchase succeeds and becomes the
    // saved face.
    server.On(api::buyCosmeticFromDressingStore,
              [](const auto& request, auto& answer) { answer.newUserLook = request.newUserLook; });
    Slider& jaw = *Part("_jawSlider").Find<Slider>();
    jaw.SetValue(.8f);
    Press("saveOutfitBt");
    Frames(90);
    jaw.SetValue(.2f);
    CHECK(Cart() == "5k");
    // Only 0.01 away from the 0.8 just bought, which counts as the same face; 0.2 above does not
    // and costs the fee.
    jaw.SetValue(.81f);
    CHECK(Cart() == "");
}

TEST_CASE_FIXTURE(Salon, "a store does not undo an earlier purchase that is answered while it is open") {
    // Changes a copy and sets it as a whole, as an answer from the server would replace the look,
    // so the open panel meets a new record.
    const auto bought = Clone(*Player().GetUserLookConfig());
    bought->hairDesignId = "hair_curls";
    bought->jawValue = 1;
    Player().SetUserLookConfig(bought);
    Frames(1);
    CHECK(Part("_jawSlider").Find<Slider>()->value == 1);
    panel->CloseMenu();
    // Had the panel kept the old face as its measure, the jaw at 1 would look like a change that
    // is still to be paid.
    CHECK(server.Count(api::buyCosmeticFromDressingStore) == 0);
    CHECK_FALSE(MenuPanelController::IsMenuPanelOpen());
}

TEST_CASE_FIXTURE(Salon, "a store that asks before it closes stays the panel that the back key means") {
    Choose("hair_curls", "cash=3000");
    // Stands for the back key. The question lies on top now, but the visible menu panel must still
    // be the store.
    HierarchyController::RemoveTopHierarchyElement();
    CHECK(Contains(AlertsShown(*this).at(0), "Pay & Save"));
    CHECK(MenuPanelController::GetVisibleMenuPanel() == panel.Get());
}

TEST_CASE_FIXTURE(Salon, "tabs move the dressing camera unless it shows the whole body") {
    auto& camera = Part("stage").Find<FittingStage>()->SwitchOnDressingCamera();
    const Vec3 face = camera.GetObject().position;
    CHECK(camera.FieldOfView() == 35);
    Press("zoomInOutBt");
    // Pressed while the whole body is shown, where the tab must leave the view alone: the field of
    // view stays at 60 and does not go back to 35.
    Press("hairTab");
    Frames(90);
    CHECK(camera.FieldOfView() == 60);
    CHECK(glm::distance(camera.GetObject().position, face) > .5f);
    Press("zoomInOutBt");
    Frames(90);
    CHECK(camera.FieldOfView() == 35);
    // Positions are compared by their distance, as the way back need not end on exactly the same
    // floats.
    CHECK(glm::distance(camera.GetObject().position, face) < .001f);
}

TEST_CASE_FIXTURE(SessionStage,
                  "a palette goes back to its own colour, and a list of hair that was emptied fills anew") {
    Player().genderType = GenderType::Female;
    Object& page = *templates.Create("RaceSelect", screen.Root());
    Frames(3);
    auto& hair = *page.FindInTree<HairScrollPanelController>().front();
    const auto count = [&] { return hair.GetObject().FindInTree<CosmeticScrollCellController>().size(); };
    const std::size_t all = count();
    // Makes sure that the list was filled at all; otherwise the last count could match with
    // nothing in it.
    CHECK(all > 4);
    hair.ResetHairPanel();
    Frames(1);
    CHECK(count() == 0);
    // Switching the page off and on again is what makes the emptied list fill itself.
    for (const bool isShown : {false, true}) page.SetActive(isShown);
    Frames(3);
    CHECK(count() == all);
    CHECK(page.FindInTree<CosmeticColorPanelController>().front()->ResetColorPanel() == kSkinTones[7]);
}

TEST_CASE_FIXTURE(SessionStage, "the ID card survives the server's record, and tells of a broken line in one alert") {
    auto& card = *OpenPanel<OnboardingMenuPanel>("OnboardingMenuPanel");
    Frames(2);
    card.GenderSelected(GenderType::Female);
    card.EditConfirmedAction(*FromJson<UserLookConfig>(R"({"hairDesignId":"hair_long"})"));
    // Plays a record from the server that arrives late and knows neither gender nor look. The card
    // must go on with what was chosen in it, which the request below proves with "hair_long".
    Player().genderType = GenderType::Unknown;
    Player().SetUserLookConfig(std::make_shared<UserLookConfig>());
    Frames(1);

    card.GetObject().FindInTree<TextInput>().front()->SetText("Mira");
    server.Fail(api::oneStepSetAccount);
    card.ConfirmButtonPressed();
    Frames(3);
    CHECK(Contains(server.requests.back().body, "hair_long"));
    // Required and not just checked, because the next line takes the first alert.
    REQUIRE(AlertsShown(*this).size() == 1);
    CHECK(Contains(AlertsShown(*this)[0], "Internal Error"));
    CHECK(card.IsShown());
}

TEST_CASE_FIXTURE(Story, "a refused gender or look leaves the story on its page, ready for another try") {
    Player().genderType = GenderType::Female;
    server.Refuse(api::setGender, "Not now.");
    server.Refuse(api::setUserLooking, "Not now.");
    auto& babies = *pages.FindInTree<GenderSelectController>(true).at(0);
    TurnTo(babies);
    babies.SelectGenderAni(1);
    story.GenderConfirm();
    Frames(70);
    // The refused choice must not have reached the player's record.
    CHECK(Player().genderType == GenderType::Female);
    CHECK(babies.GetObject().IsActive());
    CHECK(babies._comfirmButton->GetRect().interactable);

    TurnTo(editor);
    story.RaceConfirmed();
    Frames(70);
    // Counts alerts by their whole text, so that one from the refused gender does not disturb the
    // result.
    CHECK(std::ranges::count(AlertsShown(*this), "Oops|An error in blend shape|Ok|") == 1);
    CHECK(editor.GetObject().IsActive());
    CHECK(editor.confirmButton->GetRect().interactable);
    // The pages must take touches again after the failed attempt, or the player could not try once
    // more.
    CHECK_FALSE(pages.FindByName("pages")->GetRect()->touchThrough);
}

TEST_CASE_FIXTURE(Story, "a picked skin tone goes into the editor's look, and the story goes on") {
    // An index into kSkinTones, counted from 0; the editor must show the same entry at the end.
    story.SelectRace(2);
    Frames(70);
    CHECK(pages.FindByName("_story")->IsActive());
    TurnTo(editor);
    CHECK(editor.GetOutlookValues()->skinColorRGBString == TextOfColour(kSkinTones[2]));
}
