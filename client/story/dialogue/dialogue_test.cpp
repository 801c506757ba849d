#include "client/figure/cast.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/map/places/sign_layer.h"
#include "client/story/dialogue/tutorial_panel_controller.h"
#include "client/story/dialogue/typed_line.h"
#include "client/testing/fake_tutorial.h"
#include "client/testing/map_stage.h"

using namespace client;
using namespace engine;

TEST_CASE("a line is written by characters, never by bytes or half tags") {
    const struct {
        std::string line;
        std::size_t count, all;
        std::string shown;
    } cases[] = {
        {"Hi!", 2, 3, "Hi<color=#00000000>!</color>"},
        {"Да!", 1, 3, "Д<color=#00000000>а!</color>"},
        {"A <b>big</b> one", 3, 9, "A <b>b</b><color=#00000000>ig one</color>"},
        {"A <b>big</b> one", 9, 9, "A <b>big</b> one"},
        {"1 < 2", 3, 5, "1 <<color=#00000000> 2</color>"},
    };
    for (const auto& test : cases) {
        CAPTURE(test.line);
        CHECK(CountCharacters(test.line) == test.all);
        CHECK(ShowCharacters(test.line, test.count) == test.shown);
    }
}

TEST_CASE_FIXTURE(MapStage, "the camera flies to who speaks in the street, and back when they have finished") {
    TutorialPanelController& panel = *TutorialPanelController::instance;
    std::string heard;
    panel.StoryEndAutoDelegate.Connect([&](const std::string& line) { heard += " written " + line; });
    panel.StoryEndManulDelegate.Connect([&](const std::string& line) { heard += " tapped " + line; });
    Object& speaker = Controller().FloatingSignRoot->AddChild("speaker");
    speaker.position = Scene().player->position + Vec3(20, 0, 0);
    speaker.scale = Vec3(MainScene::kPersonSize);
    AddLawyer(speaker);

    panel.ShowStory({"Hello.", "Bye, and come again soon."}, &speaker, TutorialStandPosition::mid,
                    game::NpcEmotionType::Sad);
    CHECK(MainSceneGuideManager::instance->IsHalted());
    Wait(.5);
    Tap(Vec2{180, 300});
    CHECK_FALSE(Find("contentContianer").IsActive());
    Wait(1);
    const float height = 10.85f;
    CHECK(glm::distance(Scene().sight->flyInCamera->Eye(), speaker.position) < 2.5f * height);
    CHECK(Get<Label>("tutorialText").Text() == "Hello.");
    for (int i = 0; i < 3; ++i) Tap(Vec2{180, 300});  // the second line, at once; nobody has read it yet
    Wait(.4);
    CHECK(heard == " written Bye, and come again soon.");
    Tap(Vec2{180, 300});
    CHECK(heard == " written Bye, and come again soon. tapped Bye, and come again soon.");

    panel.DialogueEnd();
    Wait(1.5);
    CHECK_FALSE((Scene().flyin->IsShown() || MainSceneGuideManager::instance->IsHalted()));
}

TEST_CASE_FIXTURE(MapStage, "the signs on the map keep clear of the card") {
    TutorialPanelController::instance->SimpleShowStory({"Tap on a vacant property to inspect it."});
    Wait(1);
    Area card = RectOf("contentContianer").ScreenArea();
    card.y = screen.Size().y - card.End();  // signs count from below
    CHECK(std::ranges::count(screen.Root().FindInTree<SignLayer>().front()->Taken(), card) == 1);
}

TEST_CASE_FIXTURE(ClientStage, "what is lifted can be tapped through the shade, and nothing else can") {
    world.Root().AddChild("tutorial").Add<FakeTutorial>(game::TutorialPhase::TapOnPutInOk);
    int taps = 0;
    Make(R"(<Object left="20" bottom="100" width="200" height="60" clips="true">
                <Button name="cell" height="40"/><Button name="hidden" left="0" top="80" width="200" height="40"/></Object>)");
    Get<Button>("cell").clicked.Connect([&] { ++taps; });
    auto& panel = *templates.Create("TutorialPanel", screen.Root())->Find<TutorialPanelController>();
    panel.SimpleShowStory({"Tap it."});
    Frames(60);
    Tap("cell");
    CHECK(taps == 0);

    auto& marked = Find("cell").Add<TutorialRequiredObject>(TutorialGuideAction::TapOnItemCell);
    const Area before = RectOf("cell").ScreenArea();
    panel.HilgihtUI(&marked);
    Frames(30);
    CHECK(RectOf("cell").ScreenArea() == before);
    Tap("cell");
    CHECK(taps == 1);
    Tap("hidden");
    marked.BackToOriginParent();
    panel.ResetHighlight();
    Frames(1);
    Tap("cell");
    CHECK(taps == 1);
    CHECK_FALSE(Find("indicator").IsActive());
}
