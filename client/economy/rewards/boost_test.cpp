#include <doctest/doctest.h>

#include "base/repeatable_run.h"
#include "base/testing/temp_folder.h"
#include "client/economy/rewards/ad_boost_menu_panel.h"
#include "client/frame/open_panel.h"
#include "client/map/hud/ad_boost_panel.h"
#include "client/testing/session_stage.h"
#include "design/config/default_config.h"
#include "model/user/user_side_tables.h"

using namespace client;
using namespace std::chrono_literals;

namespace {

// The clock moves with the frames.
struct BoostStage : TempFolder {
    base::RepeatableRun run{1, path / "clock"};
};
struct Boosted : BoostStage, SessionStage {
    void Wait(double seconds) {
        for (double passed = 0; passed < seconds; passed += kFrame) {
            run.Pass(kFrame);
            Frames(1);
        }
    }
};

}  // namespace

TEST_CASE_FIXTURE(Boosted, "a boost fills its bar by what is left, and both indicators notice its end by themselves") {
    const auto boost = std::make_shared<game::ZVSpiritOnUser>();
    boost->spiritDesignId = data.Config().adsBoostSpiritDesignId;
    boost->expiredDate = data.UtcNow() + 4h;  // of 8
    Player().spirits = {boost};
    templates.Define("Hud", R"(<AdBoostPanel><Object name="boostEffect"/><Object name="boostEnd">
        <Label name="boostEndCountdown"><DateTimeCountdown countdownFinished="CountdownFinishedEvent"/></Label>
        </Object></AdBoostPanel>)");
    engine::Object& hud = *templates.Create("Hud", screen.Root());
    const auto isShown = [&] { return hud.Children().at(1)->IsActive(); };
    const auto open = [&] {
        OpenPanel("AdBoostMenuPanel");
        Wait(.7);
        return screen.Root().FindInTree<AdBoostMenuPanel>().at(0);
    };
    CHECK(open()->GetObject().FindInTree<BarFill>().at(0)->FillPercentage() == doctest::Approx(.5).epsilon(.01));
    CHECK(isShown());

    MenuPanelController::CloseAllMenuPanels();
    Wait(1);
    boost->expiredDate = data.UtcNow() + 2s;
    hud.Find<AdBoostPanel>()->UpdateUI();
    const auto text = [menu = open()] {
        std::string all;
        for (const auto* label : menu->GetObject().FindInTree<engine::Label>()) all += label->Text() + '|';
        return all;
    };
    CHECK(text().find("left|") != std::string::npos);
    Wait(3);
    CHECK(text().find("No Boost Left!|") != std::string::npos);
    CHECK(screen.Root().FindInTree<BarFill>().at(0)->FillPercentage() == 0);
    CHECK_FALSE(isShown());
}
