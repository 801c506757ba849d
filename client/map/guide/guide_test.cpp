#include "client/frame/text/translate.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/map/guide/tutorial_object.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/pinned.h"
#include "client/net/current.h"
#include "client/property/tenants/tenant_application_menu_panel.h"
#include "client/testing/fake_tutorial.h"
#include "client/testing/map_stage.h"
#include "client/testing/property_stage.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

using namespace client;
using namespace engine;

namespace {

struct GuideStage : PropertyStage {
    MainSceneGuideManager& guides = *templates.Create("GuideArrow", screen.Root())->Find<MainSceneGuideManager>();

    GuideStage() : PropertyStage("m..") { Step("tablet", "CollectRent AssignTenant", 1, 40); }

    Object& Step(const std::string& name, const std::string& purpose, int index, int left) {
        return Make(
            Fill("<Object name='{0}' left='{1}' bottom='100' width='60' height='40'>"
                 "<GuideRequireObject guidePurpose='{2}' stepIndex='{3}'/></Object>",
                 name, left, purpose, index));
    }
    bool PointsAt(const std::string& name) {
        const Vec2 way = MiddleOf("indicator") - MiddleOf(name);
        return Find("indicator").IsActive() && std::abs(way.x) <= 1 && std::abs(way.y - 42) <= 1;
    }
};

}  // namespace

TEST_CASE_FIXTURE(GuideStage, "a guide points at its deepest step, the first among equals") {
    CHECK_FALSE(guides.GuideToStep(GuideType::UpgradeBuilding));
    Object& first = Step("first", "AssignTenant", 2, 120);
    Object& second = Step("second", "AssignTenant", 2, 200);
    Step("other", "CollectRent", 3, 280);
    guides.GuideToStep(GuideType::AssignTenant);
    CHECK(PointsAt("first"));
    first.SetActive(false);
    TutorialAllows(TouchTargetType::AssetPanel);
    CHECK(PointsAt("second"));
    second.Destroy();
    TutorialAllows(TouchTargetType::TapOnSelectTenantButton);
    CHECK(PointsAt("tablet"));
}

TEST_CASE_FIXTURE(GuideStage, "an idle player is shown the next useful thing, up to level 4") {
    const auto next = [this] {
        guides.CloseGuide();
        guides.DetermineGuilde();
        return guides.currentGuideType;
    };
    Step("workshop", "UpgradeBuilding", 1, 120);
    CHECK(next() == GuideType::AssignTenant);
    house.Let(1, 1, std::chrono::minutes(1));
    CHECK(next() == GuideType::UpgradeBuilding);
    house.SetCash(0);
    CHECK(next() == GuideType::None);
    house.Let(1, 1, std::chrono::minutes(3));
    CHECK(next() == GuideType::CollectRent);
    house.data.CurrentUser()->GetUserItemByItemDesignId("xp")->storedCount = 1'000'000;
    CHECK(next() == GuideType::None);
}

TEST_CASE_FIXTURE(MapStage, "each hint comes once, the first that is due before the others, and none over a panel") {
    auto& tutorial = world.Root().AddChild("tutorial").Add<FakeTutorial>();
    MainSceneGuideManager& guides = *MainSceneGuideManager::instance;
    game::ZVUser& player = *data.CurrentUser();
    const auto hear = [&] {
        tutorial.heard.clear();
        guides.GlobalEvent();
        return tutorial.heard.substr(0, 20);
    };
    player.GetUserItemByItemDesignId("cash")->storedCount = 50'000;
    player.hintFlag = 0;
    CHECK(hear() == "");
    player.GetUserItemByItemDesignId("cash")->storedCount = 49'999;
    guides.dialogue = world.Root().AddChild("dialogue");
    CHECK(hear() == "");
    guides.dialogue->SetActive(false);
    MainSceneUIController::instance->isPlayerInTaxi = true;
    CHECK(hear() == "");
    MainSceneUIController::instance->isPlayerInTaxi = false;
    CHECK(hear() == "Hey! glad I can stil");
    player.MarkHintAsFinished(game::UserHintType::OutOfCashFirstTime);
    CHECK(hear() == "Hey! glad I can stil");
    player.MarkHintAsFinished(game::UserHintType::OutOfCashSecondTime);
    CHECK(hear() == "");
    player.GetUserItemByItemDesignId("xp")->storedCount = 1'000'000;
    CHECK(hear() == "A bike just appeared");
    CHECK(hear() == "");
}

TEST_CASE_FIXTURE(MapStage, "the arrow follows a thing on the map until the guide closes") {
    MainSceneGuideManager& guides = *MainSceneGuideManager::instance;
    Object& thing = Controller().FloatingSignRoot->AddChild("thing");
    guides.GuideTarget(thing);
    for (const Vec3 place : {Vec3(8, 0, 0), Vec3(-5, 3, -20)}) {
        thing.position = place;
        Frames(1);
        const Vec3 seen = SeenAt(WorldPosition(thing));
        CHECK((MiddleOf("indicator") - Vec2{seen.x, seen.y}).Length() < 2);
    }
    guides.CloseGuide();
    Frames(1);
    CHECK_FALSE(Find("indicator").IsActive());
}

TEST_CASE_FIXTURE(GuideStage, "what closes a guide") {
    const struct {
        const char* what;
        std::function<void()> act;
        bool closes, closesInTutorial;
    } cases[] = {
        {"a question", [] { TutorialWouldAllow(TouchTargetType::Outside); }, false, false},
        {"a touch on its way", [] { TutorialAllows(TouchTargetType::AssetPanel); }, false, false},
        {"another touch", [] { TutorialAllows(TouchTargetType::Outside); }, true, false},
        {"turning the camera", [] { TellGuides(MainSceneGuideManager::kCameraDrag); }, true, false},
        {"an action", [] { TellGuides(); }, true, true},
    };
    for (const auto& test : cases)
        for (const bool inTutorial : {false, true}) {
            INFO(std::string(test.what), inTutorial);
            guides.GuideToStep(GuideType::CollectRent);
            guides.inNeedOfTutorial = inTutorial;
            test.act();
            CHECK(PointsAt("tablet") != (inTutorial ? test.closesInTutorial : test.closes));
        }
}

TEST_CASE_FIXTURE(GuideStage, "panels halt the guides until the last of them has gone") {
    guides.GuideToStep(GuideType::CollectRent);
    guides.idleCount = 20;
    OpenSheet();
    CHECK(guides.currentGuideType == GuideType::None);
    CHECK(guides.idleCount == 0);
    Make("<Object><GuideHalt/></Object>").SetActive(false);
    CHECK(guides.IsHalted());
    MenuPanelController::CloseAllMenuPanels();
    Frames(40);
    CHECK_FALSE(guides.IsHalted());

    // Among tenants the guide that has led there goes on, and no other.
    for (const GuideType guide : {GuideType::AssignTenant, GuideType::CollectRent}) {
        guides.GuideToStep(guide);
        Open<MenuPanel>("TenantApplicationMenuPanel").CloseMenu();
        CHECK((guides.currentGuideType == guide) == (guide == GuideType::AssignTenant));
        Frames(40);
    }
}

TEST_CASE_FIXTURE(ClientStage, "the tutorial brings a widget in with its phase, lifts it and puts it back") {
    auto& tutorial = world.Root().AddChild("tutorial").Add<FakeTutorial>(game::TutorialPhase::CollectItem);
    Object& row = Make(R"(<Row><Object/><Object name="tablet">
        <TutorialRequiredObject guideAction="TapOnLeaderboard" displayPhase="6"/></Object><Object name="badge"/></Row>)");
    Object &tablet = Find("tablet"), &badge = Find("badge");
    auto& marked = *tablet.Find<TutorialRequiredObject>();
    REQUIRE(tutorial.objects == std::vector<TutorialObject*>{&marked});
    CHECK(marked.guideAction == TutorialGuideAction::TapOnLeaderboard);
    marked.assiciateObjects = {badge};
    marked.EvaluateVisiability();
    CHECK_FALSE((tablet.IsActive() || badge.IsActive()));

    SUBCASE("its phase") { tutorial.phase = game::TutorialPhase::TapOnAssetPanel; }
    SUBCASE("the end") { tutorial.phase.reset(); }
    marked.EvaluateVisiability();
    CHECK(badge.scale.x < 0.1f);
    Frames(15);
    CHECK((tablet.IsActive() && badge.IsActive() && tablet.scale.x == 1));

    row.Destroy();
    Frames(1);
    CHECK(tutorial.objects.empty());
}
