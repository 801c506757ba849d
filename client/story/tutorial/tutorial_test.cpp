#include "api/account/tutorial_service.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/places/place_component.h"
#include "client/net/current.h"
#include "client/story/tutorial/tutorial_manager.h"
#include "client/testing/map_stage.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

using namespace client;
using game::TutorialPhase;

namespace {

struct TutorialMap : MapStage {
    TutorialManager& tutorial = *TutorialManager::Instance();
    std::vector<int> phases;  // that the server was told of

    TutorialMap() {
        server.On(api::updateTutorialPhase, [this](const auto& request, auto& answer) {
            phases.push_back(static_cast<int>(request.updatedTutorialPhase));
            answer.updatedTutorialPhase = request.updatedTutorialPhase;
        });
    }
    // As if the map had just been loaded for a player who has come that far.
    void Arrive(int savedPhase) {
        data.CurrentUser()->tutorialPhase = TutorialPhase(savedPhase);
        tutorial.BindMap(*TutorialPanelController::instance, *MainSceneUIController::instance);
        CHECK_FALSE(TutorialWouldAllow(TouchTargetType::AssetPanel));  // nothing gets through before the landing
        MainSceneUIController::instance->arrived.Raise();
    }
    int Phase() const { return tutorial.CurrentPhase() ? static_cast<int>(*tutorial.CurrentPhase()) : -1; }
    // Lets the player hear the whole story of the present step.
    void Listen() {
        for (int i = 0; i < 200 && tutorial.CurrentPhase() && !tutorial.CurrentTutorialBlock()->isDisplaying; ++i) {
            TutorialPanelController::instance->OnClick({});
            Wait(.1);
        }
    }
};

}  // namespace

TEST_CASE_FIXTURE(TutorialMap, "the tutorial goes on at the step that the player can repeat") {
    const std::pair<int, int> cases[] = {{0, 1},   {3, 1},   {4, 5},   {5, 6},   {11, 6},  {12, 13},
                                         {14, 13}, {15, 16}, {17, 18}, {20, 21}, {23, 21}, {24, 25}};
    for (const auto& [saved, step] : cases) {
        Arrive(saved);
        CHECK_MESSAGE((Phase() == step), saved);
    }
    data.CurrentUser()->userName = "";  // the ID card comes first only for who has done nothing else
    for (const auto& [saved, step] : {std::pair(3, 0), {4, 5}, {12, 13}, {24, 25}}) {
        Arrive(saved);
        CHECK_MESSAGE((Phase() == step), saved);
    }
}

TEST_CASE_FIXTURE(TutorialMap, "who travels on is shown other buildings") {
    Arrive(0);
    Listen();
    TellTutorial(TutorialPlayerAction::Rotate);
    Listen();
    const auto before = std::exchange(tutorial.lockedTouchPlaceId, {"left behind"});
    REQUIRE_FALSE(before.empty());
    Wait(1);
    CHECK(tutorial.lockedTouchPlaceId.front() == "left behind");
    location.PutAt(kStart.latitude + .002, kStart.longitude);
    Wait(9);
    CHECK(std::ranges::count(tutorial.lockedTouchPlaceId, "left behind") == 0);
    CHECK_FALSE(tutorial.lockedTouchPlaceId.empty());
}

TEST_CASE_FIXTURE(TutorialMap, "when the last building for sale has gone, the player is sent away until there is one") {
    Arrive(0);
    Listen();
    TellTutorial(TutorialPlayerAction::Rotate);
    Listen();
    int64_t& cash = data.CurrentUser()->GetUserItemByItemDesignId("cash")->storedCount;
    const int64_t before = std::exchange(cash, 0);
    Wait(8);
    CHECK(tutorial.SendsAway());
    CHECK_FALSE(TutorialPanelController::instance->BlockTouch());
    cash = before;
    Wait(12);
    Listen();
    CHECK_FALSE((tutorial.SendsAway() || tutorial.lockedTouchPlaceId.empty()));
    CHECK(Phase() == 2);
}

TEST_CASE_FIXTURE(TutorialMap, "each deed counts only after the story, and touches get through only where it leads") {
    Arrive(0);
    TellTutorial(TutorialPlayerAction::Rotate);
    CHECK(Phase() == 1);
    Listen();
    CHECK_FALSE(TutorialPanelController::instance->BlockTouch());
    TellTutorial(TutorialPlayerAction::Rotate);
    CHECK(Phase() == 2);
    Listen();
    REQUIRE_FALSE(tutorial.lockedTouchPlaceId.empty());
    CHECK(std::ranges::all_of(Controller().GetBestAffordablePlaceComponents(), &ZVPlaceComponent::Focus));
    const std::string offered = tutorial.lockedTouchPlaceId.front();
    CHECK(TutorialWouldAllow(TouchTargetType::Extruded, offered));
    CHECK_FALSE(TutorialWouldAllow(TouchTargetType::Extruded, "elsewhere"));
    CHECK_FALSE(TutorialWouldAllow(TouchTargetType::Outside));
    TellTutorial(TutorialPlayerAction::OpenBuildingPanel);
    Listen();
    TellTutorial(TutorialPlayerAction::TapCloseMenu);
    CHECK(Phase() == 2);
    Wait(.1);
    CHECK(phases == std::vector{1, 2});
}

TEST_CASE_FIXTURE(TutorialMap, "a refused step can be tried again, and a lost end is told again by itself") {
    Arrive(4);
    int refusals = 0;
    const auto count = [&](bool success) { refusals += !success; };
    server.Refuse(api::updateTutorialPhase, "Not now.");
    tutorial.UpdateTutorialPhase("{}", count, false);
    tutorial.UpdateTutorialPhase("{}", count, false);  // a second tap
    CHECK(server.Count(api::updateTutorialPhase) == 1);
    Wait(.1);
    CHECK(refusals == 2);
    tutorial.UpdateTutorialPhase("{}", count, false);
    CHECK(server.Count(api::updateTutorialPhase) == 2);

    tutorial.SkipTutorial();
    Wait(1);
    CHECK(Phase() == -1);
    CHECK(data.CurrentUser()->tutorialPhase != TutorialPhase::Finish);
    server.On(api::updateTutorialPhase,
              [](const auto& request, auto& answer) { answer.updatedTutorialPhase = request.updatedTutorialPhase; });
    Wait(6);
    CHECK(data.CurrentUser()->tutorialPhase == TutorialPhase::Finish);
}

TEST_CASE_FIXTURE(TutorialMap, "skipping leaves nothing behind") {
    Arrive(0);
    Listen();
    CHECK(Find("rotationGuidPanel").IsActive());
    tutorial.SkipTutorial();
    Wait(.1);
    CHECK_FALSE(Find("rotationGuidPanel").IsActive());
}

TEST_CASE_FIXTURE(TutorialMap, "a hint is told once at a time, and ends with a tap") {
    server.Accept(api::markHintAsFinished);
    for (int i = 0; i < 2; ++i)
        tutorial.ShowHint({"Look there."}, game::UserHintType::StampDuty, TutorialGuideAction::None);
    CHECK(server.Count(api::markHintAsFinished) == 1);
    Wait(1);
    CHECK((TutorialPanelController::instance->IsShowing() && tutorial.PlayingHints()));
    TutorialPanelController::instance->OnClick({});
    CHECK_FALSE((TutorialPanelController::instance->IsShowing() || tutorial.PlayingHints()));
}
