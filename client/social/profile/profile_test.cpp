#include "client/cells/profile_tab.h"
#include "client/frame/text/translate.h"
#include "client/frame/widgets/live_view.h"
#include "client/map/camera/camera_group_manager.h"
#include "client/social/profile/profile_menu_panel.h"
#include "client/testing/fake_tutorial.h"
#include "client/testing/property_stage.h"
#include "engine/ui/canvas/covering.h"
#include "model/user/user.h"

using namespace client;
using namespace engine;

namespace {

struct FailingTab : ProfileTab {
    int updates = 0;
    void UpdateUI(UpdatingIndicator& indicator) override {
        ++updates;
        ShowError(indicator, "It failed");
    }
};

struct ProfileStage : PropertyStage {
    ProfileStage() : PropertyStage("mmf") {
        templates.Register<FailingTab>("FailingTab");
        for (const char* tab : {"Inventory", "Journal", "Research", "Achievements"})
            templates.Define(Fill("Profile{0}Tab", tab), "<FailingTab/>");
    }
    std::string Updates() {
        std::string counts;
        for (const FailingTab* tab : screen.Root().FindInTree<FailingTab>(true)) counts += std::to_string(tab->updates);
        return counts;
    }
};

}  // namespace

TEST_CASE_FIXTURE(ProfileStage, "the profile opens on the wanted tab, and refreshes only the open one") {
    const auto& tutorial = world.Root().AddChild("tutorial").Add<FakeTutorial>(game::TutorialPhase::TapOnProfileButton);
    Open<OpensOnTab>("ProfileMenuPanel").initTabIndex = 2;
    Frames(40);
    CHECK(Reads("Properties: 2"));
    CHECK(tutorial.heard == " action 15");
    CHECK(Updates() == "0010");
    Use("journalTab");
    CHECK(Updates() == "0110");
    Use("reloadButton");
    CHECK(Updates() == "0210");
    ++house.data.CurrentUser()->ModelVersion;
    Frames(14);
    CHECK(Updates() == "0310");
}

TEST_CASE_FIXTURE(ProfileStage, "the profile spares the city's drawing once it has arrived") {
    Canvas canvas(fonts);
    Open<MenuPanel>("ProfileMenuPanel");
    Frames(40);
    screen.Draw(canvas);
    CHECK(IsCovered(canvas));
}

TEST_CASE_FIXTURE(ProfileStage, "the portrait's camera is registered while it is shown, also after reopening at once") {
    constexpr auto kType = CameraGroupManager::CameraType::PlayerFullPortrait;
    auto& cameras = world.Root().AddChild("cameras").Add<CameraGroupManager>();
    Open<MenuPanel>("ProfileMenuPanel").HandleClose();
    MenuPanel& second = Open<MenuPanel>("ProfileMenuPanel");
    Frames(40);
    const Handle<Camera> camera = Get<LiveView>("figure").camera;
    REQUIRE(camera);
    CHECK(cameras.GetCamera(kType) == camera.Get());
    CHECK(camera->GetObject().IsActiveInTree());
    second.GetObject().SetActive(false);
    CHECK_FALSE(camera->GetObject().IsActiveInTree());
    second.DestroyMenu();
    Frames(2);
    CHECK_FALSE(camera);

    Camera& ofTheScene = world.Root().AddChild("camera").Add<Camera>();
    cameras.SetCamera(kType, ofTheScene);
    CHECK(Make("<LiveView><GroupCamera cameraType='PlayerFullPortrait'/></LiveView>").Find<LiveView>()->camera.Get() ==
          &ofTheScene);
}
