#include <map>

#include "api/account/user_service.h"
#include "api/property/division_service.h"
#include "client/cells/flying_resource.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/colour_tables.h"
#include "client/frame/effects/particle_manager.h"
#include "client/frame/menu_panel.h"
#include "client/frame/open_panel.h"
#include "client/frame/text/formatting.h"
#include "client/map/camera/camera_rotate_character.h"
#include "client/map/hud/hud_arrival.h"
#include "client/map/hud/level_up_alerts.h"
#include "client/map/hud/level_up_presenter.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/hud/map_panels.h"
#include "client/map/hud/resource_panel.h"
#include "client/map/hud/tablet_overlay.h"
#include "client/net/channels/message_manager.h"
#include "client/net/connection_manager.h"
#include "client/property/sample_building.h"
#include "client/testing/client_stage.h"
#include "client/testing/fake_server.h"
#include "client/testing/fake_tutorial.h"
#include "model/map/playable_location.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"
#include "model/user/user_items.h"

using namespace engine;
using namespace client;
using namespace std::chrono_literals;

namespace {

class ItemPanel : public MenuPanel, public ModelPanel<game::ZVUserItem> {
public:
    std::string item = "not told";
    void InitPanel(base::Ref<game::ZVUserItem> model) override { item = model ? model->itemDesignId.str() : "none"; }
};

class LocationPanel : public MenuPanel, public ModelPanel<game::ZVPlayableLocation> {
public:
    base::Ref<game::ZVPlayableLocation> location;
    void InitPanel(base::Ref<game::ZVPlayableLocation> model) override { location = model; }
};

struct HudStage : ClientStage {
    HudStage() {
        templates.Register<ItemPanel>("ItemPanel");
        hud.EnableSecondaryUI(true, screen.Root());
        Wait(0.5);
    }
    void Wait(double seconds) { Frames(static_cast<int>(seconds / kFrame + 0.5)); }
    void DefinePanel(const std::string& name, const std::string& attributes = "") {
        templates.Define(name,
                         "<ItemPanel " + attributes + "><Object look='card' width='100' height='100'/></ItemPanel>");
    }
    static std::string TopPanel() {
        const MenuPanel* panel = MenuPanelController::GetVisibleMenuPanel();
        return panel ? panel->GetObject().name.substr(0, panel->GetObject().name.find(' ')) : "";
    }
    // All texts of the top alert.
    static std::string AlertText() {
        std::string text;
        if (const Alert* alert = AlertController::GetFocusedAlert())
            for (const Label* label : alert->GetObject().FindInTree<Label>()) text += label->Text() + "|";
        return text;
    }
    std::string Cash() { return Find("cashResourcePanelCell").FindByName("resourceText")->Find<Label>()->Text(); }
    bool IsDockIn() {
        Wait(0.5);
        return RectOf("dock").ScreenArea().End() < screen.Size().y;
    }
    void ReachLevel(const std::string& level) {
        const auto message = std::make_shared<game::ZVUserInBoxMessage>();
        message->inBoxMessageId = message->argument = level;
        message->inBoxMessageType = game::InBoxMessageType::LevelUp;
        message->rewardString = "cash=5000&&gem=10&&researchpoint=2";
        MessageManager::Instance()->NewUJournalMessageReceieve({message});
    }

    SampleBuilding house{"mmf"};
    game::ZVUser& player = *house.data.CurrentUser();
    FakeServer server;
    MainSceneUIController& hud = *templates.Create("MainSceneUI", screen.Root())->Find<MainSceneUIController>();
};

}  // namespace

TEST_CASE_FIXTURE(HudStage, "each button opens its panel, unless the tutorial leads elsewhere") {
    const std::pair<const char*, const char*> buttons[] = {
        {"profileButton", "ProfileMenuPanel"}, {"leaderboardButton", "LeaderboardMenuPanel"},
        {"rentButton", "AssetsMenuPanel"},     {"tasksButton", "TaskMenuPanel"},
        {"marketButton", "MarketMenuPanel"},   {"conglomerateButton", "JoinConglomerateMenuPanel"},
        {"chatBar", "ChatMenuPanel"},          {"topUpGems", "BankMenuPanel"},
        {"adBoostPanel", "AdBoostMenuPanel"}};
    for (const auto& [button, panel] : buttons) {
        DefinePanel(panel);
        Tap(button);
        Tap(Vec2{20, 300});  // the second half of a double tap
        CHECK(TopPanel() == panel);
        Wait(0.5);
        Tap(Vec2{20, 300});
        CHECK(TopPanel() == "");
        Wait(0.5);
    }
    player.conglomerateId = "guild";
    DefinePanel("ConglomerateMenuPanel");
    Tap("conglomerateButton");
    CHECK(TopPanel() == "ConglomerateMenuPanel");
    MenuPanelController::GoBack();
    Wait(0.5);

    world.Root().AddChild("tutorial").Add<FakeTutorial>(game::TutorialPhase(1));
    for (const auto& [button, panel] : buttons) {
        Tap(button);
        CHECK(TopPanel() == (button == std::string("adBoostPanel") ? panel : ""));
    }
}

TEST_CASE_FIXTURE(HudStage, "a panel is set up once; a wrong name or class is reported") {
    int setUps = 0;
    const auto count = [&](Object*) { ++setUps; };
    DefinePanel("SellItemMenuPanel");
    for (int i = 0; i < 2; ++i) hud.OpenMenuPanel("SellItemMenuPanel", count);
    CHECK(AlertText() == "");
    std::vector<std::string> mistakes;
    world.logError = [&](const std::string& message) { mistakes.push_back(message); };
    hud.OpenMenuPanel("NoSuchPanel", count);
    DefinePanel("Paper");
    OpenPanelFor("Paper", std::make_shared<game::ZVPlayableLocation>());
    CHECK(mistakes.size() == 2);
    CHECK(TopPanel() == "SellItemMenuPanel");
    CHECK(AlertText() == "");
    CHECK(setUps == 1);

    hud.OpenMenuPanel("Paper");
    hud.OpenMenuPanel("SellItemMenuPanel", count);
    CHECK(TopPanel() == "SellItemMenuPanel");
    CHECK(setUps == 2);
    for (int i = 0; i < 2; ++i) MenuPanelController::GoBack();

    for (const auto& [id, item] : {std::pair{"gem", "gem"}, {"long gone", "none"}}) {
        MenuPanelController::GoBack();
        OpenSellItemPanel(id);
        CHECK(MenuPanelController::GetOpenMenuPanelOfType<ItemPanel>()->item == item);
    }
}

TEST_CASE_FIXTURE(HudStage, "a place of interest is handed to the panel that was opened for it") {
    templates.Register<LocationPanel>("LocationPanel");
    for (const auto& [open, name] : {std::pair{&OpenPlayableEnterPanel, "PlayableLocationEnterPanel"},
                                     {&OpenShopPanel, "ConvenienceStorePanel"},
                                     {&OpenATMPanel, "ATMMenuPanel"},
                                     {&OpenClothingStorePanel, "ClothingStorePanel"},
                                     {&OpenCustomiseCharacterPanel, "CustomiseCharacterPanel"}}) {
        templates.Define(name, "<LocationPanel/>");
        const auto location = std::make_shared<game::ZVPlayableLocation>();
        open(location);
        REQUIRE(TopPanel() == name);
        CHECK(MenuPanelController::GetOpenMenuPanelOfType<LocationPanel>()->location == location);
        MenuPanelController::GoBack();
        Wait(0.5);
    }
}

TEST_CASE_FIXTURE(HudStage, "while panels are open the map rests behind the top one") {
    auto& camera = world.Root().AddChild("orbit", false).Add<CameraRotateCharacter>();
    hud.SetOrbitCamera(camera);
    DefinePanel("Sheet", "shouldDimScene='false' shouldShowResourceHUD='false'");
    DefinePanel("Paper");
    const Object& blocker = Find("menuPanelBlocker");
    const auto state = [&] {
        Wait(0.5);
        CHECK(Find("gemResearchContainer").alpha == Find("resourceContainer").alpha);
        return std::tuple(blocker.IndexInParent(), blocker.alpha, Find("resourceContainer").alpha);
    };
    hud.OpenMenuPanel("Sheet");
    CHECK(state() == std::tuple(0, 0, 0));
    CHECK_FALSE((camera.shouldProcessInput || IsDockIn() || hud.ShouldShowTipNotification()));
    hud.OpenMenuPanel("Paper");
    CHECK(state() == std::tuple(1, 1, 1));
    Tap(Vec2{20, 300});
    CHECK(state() == std::tuple(0, 0, 0));
    Tap(Vec2{20, 300});
    CHECK(state() == std::tuple(0, 0, 1));
    CHECK((camera.shouldProcessInput && IsDockIn() && hud.ShouldShowTipNotification()));

    int touches = 0;
    screen.touchedBehind = [&](auto, const auto&) { ++touches; };
    for (const Vec2 at : {Vec2{180, 320}, {20, 300}, {180, 130}, {34, 496}, {180, 490}}) Tap(at);
    CHECK(touches == 10);
}

TEST_CASE_FIXTURE(HudStage, "the tablet and the ranking button stand where the tutorial says they do") {
    const Area tablet = RectOf("tabletOverlayUI").ScreenArea(), portrait = RectOf("userInfoBar").ScreenArea();
    CHECK((screen.Size() - Vec2{tablet.Right(), tablet.End()}).Length() < 20);
    CHECK((RectOf("rankButton").ScreenArea().Middle() - portrait.Middle()).Length() < portrait.width);
}

TEST_CASE_FIXTURE(HudStage, "the badge follows the rank within five seconds, and keeps the last one that was known") {
    const auto ranks = std::make_shared<game::UserRank>();
    DataController::Instance()->UserRank()->userRank = ranks;
    const auto shown = [&](int64_t global, int64_t country, int64_t suburb) {
        ranks->globalRank = global;
        ranks->countryRank = country;
        ranks->suburbRank = suburb;
        Wait(6.5);
        return Find("playerRank").Find<Label>()->Text();
    };
    CHECK(shown(0, 0, 0).empty());
    CHECK(shown(3000, 12, 3) == "12");
    CHECK(shown(180, 12, 3) == "180");
    CHECK(shown(3000, 12, 0) == "180");
    CHECK(Find("playerRankHighlight").alpha == 0);
    for (const bool isThere : {false, true}) Find("rankButton").SetActive(isThere);  // as the tutorial does
    CHECK(shown(170, 12, 3) == "170");
}

TEST_CASE_FIXTURE(HudStage, "signs are told of all that stands on the map beside the dock") {
    for (const char* name : {"boardGameButton", "adBoostPanel", "tabletOverlayUI", "pig"})
        CHECK(std::ranges::any_of(hud.coveringUI,
                                  [&](const auto& part) { return part->name == name || part->FindByName(name); }));
}

TEST_CASE_FIXTURE(HudStage, "the dock is back when everybody who has hidden it agrees, or is gone") {
    Object &camera = world.Root().AddChild("camera"), &taxi = world.Root().AddChild("taxi");
    hud.EnableSecondaryUI(false, camera);
    hud.EnableSecondaryUI(false, camera);
    hud.TaxiPanelRequired(taxi, false);
    hud.EnableSecondaryUI(true, camera);
    CHECK_FALSE(IsDockIn());
    CHECK(Find("userInfoBar").alpha == 0);
    hud.TaxiPanelRequired(taxi, true);
    CHECK((IsDockIn() && !hud.isPlayerInTaxi));

    hud.EnableSecondaryUI(false, taxi);
    taxi.Destroy();
    CHECK(IsDockIn());

    hud.EnableSecondaryUI(false, camera);
    world.Root().AddChild("tutorial").Add<FakeTutorial>(game::TutorialPhase(12));
    hud.EnableSecondaryUI(true, camera);
    hud.EnableSecondaryUI(false, camera);
    CHECK(IsDockIn());
}

TEST_CASE_FIXTURE(HudStage, "money counts to its new amount at once, while the coins are still on their way") {
    house.SetCash(100);
    Wait(1);
    CHECK(Cash() == "100");
    CHECK_FALSE(Find("bankResourcePanelCell").IsActive());

    house.SetCash(900);
    game::CostRewardObject gain;
    gain.SetCount("cash", 800);
    hud.StartFlyingResourceAnimation(RectOf("dock"), gain);
    Wait(0.2);
    CHECK((std::stoi(Cash()) > 100 && std::stoi(Cash()) < 900));
    Wait(0.6);
    CHECK(Cash() == "900");
    CHECK(Effects::Count(screen) > 0);
}

TEST_CASE_FIXTURE(HudStage, "large amounts that fly together are short, apart from each other and on the screen") {
    game::CostRewardObject gain;
    for (const char* id : {"cash", "savings", "influence"}) gain.SetCount(id, 987'654'321);
    hud.StartFlyingResourceAnimation(RectOf("profileButton"), gain);
    std::map<float, float> ends;  // by where they begin
    for (const FlyingResource* icon : screen.Root().FindInTree<FlyingResource>()) {
        Label& amount = *icon->GetObject().FindInTree<Label>().front();
        CHECK(amount.Text() == "987m");
        const float begin = icon->GetRect().WorldPosition().x - amount.ContentWidth() / 2;
        ends[begin] = begin + amount.ContentWidth();
    }
    REQUIRE(ends.size() == 3);
    float last = 0;
    for (const auto& [begin, end] : ends) CHECK(begin > std::exchange(last, end));
    CHECK(last <= screen.Size().x);
}

TEST_CASE_FIXTURE(HudStage,
                  "the drone's bar has a segment for each charge, and lights up one by one when it is full again") {
    DroneInfoBar& bar = Get<DroneInfoBar>("droneInfoBar");
    const auto charged = [this] {
        return std::ranges::count_if(Find("barContentContainer").Children(), [](const auto& segment) {
            return segment->IsActive() && segment->template Find<ColourBox>()->top == Colour{0x61E2FFFF};
        });
    };
    const struct {
        int count, max;
        double seconds;
        long charged;
    } steps[] = {{1'000'000'000, 2'000'000'000, 0, 15},
                 {1, 2'000'000'000, 0, 1},
                 {2, 21, 0, 2},
                 {2, 5, 0, 2},
                 {5, 5, 0, 2},
                 {5, 5, .4, 3},
                 {5, 5, 1, 5},
                 {4, 5, 0, 4},
                 {3, 3, 1, 3}};
    for (const auto& step : steps) {
        bar.UpdatePowerBar(step.count, step.max);
        Frames(static_cast<int>(step.seconds / kFrame) + 1);
        CHECK(charged() == step.charged);
        CHECK(Find("refillButton").IsActive() == (step.count != step.max));
        const Area button = Find("refillButton").GetRect()->ScreenArea();
        CHECK(button.x + button.width < screen.Size().x);
    }
}

TEST_CASE_FIXTURE(HudStage, "the more is gained, the larger is its swarm") {
    using enum ResourceType;
    for (const auto& [type, amount, most] : {std::tuple{Cash, 5'000, 3},
                                             {Cash, 2'000'000, 50},
                                             {Savings, 129'999, 12},
                                             {Gems, 70, 7},
                                             {Gems, 900, 25},
                                             {Research, 2, 2},
                                             {Influence, 1, 1}}) {
        Object& icon = screen.Root().AddChild("icon");
        hud.AddCollectEffect(icon, type, amount);
        const ParticleSystem& swarm = *ParticleHelper::GetParticleSystemComponents(icon).at(0);
        CHECK((swarm.IsPlaying() && swarm.maxParticles == most));
    }
}

TEST_CASE_FIXTURE(HudStage, "a small swarm does not blink: its coins come, and so fade, one after another") {
    hud.AddCollectEffect(screen.Root().AddChild("icon"), ResourceType::Cash, 1000);
    for (const std::size_t coins : {1, 2, 3}) {
        Wait(coins == 1 ? 0.12 : 0.25);
        CHECK(Effects::Count(screen) == coins);
    }
}

TEST_CASE_FIXTURE(HudStage, "a badge sits on its icon, however wide the window") {
    for (const float width : {720, 960, 1920}) {
        screen.SetPixels({width, 1280});
        Frames(2);
        const Rect& badge = RectOf("eventsNotificationBadge");
        const Area icon = Find("tasksButton").FindInTree<Image>(true).at(0)->GetRect().ScreenArea();
        CHECK(icon.Contains({badge.ScreenArea().x, icon.Middle().y}));
    }
}

TEST_CASE_FIXTURE(HudStage, "the rent button counts what waits, and has a badge for a gift") {
    auto& tablet = Get<TabletOverlayUI>("tabletOverlayUI");
    const auto due = [&] {
        return game::ZVDivisionExtensions::TotalRent(house.data, house.data.CurrentUserDivisions())->Cash();
    };
    for (int room : {1, 2}) house.Let(1, room, 30min);  // they hold an hour's rent
    Wait(6);
    REQUIRE(due() > 0);
    CHECK(tablet.CashText() == ToFormattedString(due()));
    CHECK(Get<ProgressRing>("dayRing").Share() == doctest::Approx(0.5).epsilon(0.05));

    hud.UpdateTabbletOverlayUI();
    CHECK(tablet.CashText() == "0");
    player.tutorialPhase = game::TutorialPhase::Finish;
    house.Room(1, 2)->ChangeTenantGift("cash=500");
    Wait(6);  // nobody has taken the rent after all
    CHECK(tablet.CashText() == ToFormattedString(due()));
    CHECK(Find("BadgeContainer").IsActive());
    CHECK(Get<Image>("BadgeImage").GetPicture() == "🎁");
}

TEST_CASE_FIXTURE(HudStage, "the rent of many rooms is summed over several frames") {
    SampleBuilding tower("mmmmmmmm mmmmmmmm mmmmmmmm mmmmmmmm mmmmmmmm");
    for (int floor = 1; floor <= 5; ++floor)
        for (int room = 1; room <= 8; ++room) tower.Let(floor, room, 12h);
    Wait(6);
    const auto rent = game::ZVDivisionExtensions::TotalRent(tower.data, tower.data.CurrentUserDivisions());
    CHECK(Get<TabletOverlayUI>("tabletOverlayUI").CashText() == ToFormattedString(rent->Cash()));
}

TEST_CASE_FIXTURE(HudStage, "the board game wants three rooms, a game left for today, and its fee") {
    const auto answer = [&] {
        AlertController::Instance().HideAllAlerts();
        hud.MiniGameButtonClicked();
        return AlertText();
    };
    CHECK(answer().starts_with("Ouch"));
    SampleBuilding more("mmm");
    house.SetCash(0);
    CHECK(answer().find("to enter MiniDravik") != std::string::npos);
    house.SetCash(1'000'000);
    CHECK(answer().empty());
    player.dailyResetData->playedPvpGameCount = hud.pvpLeftTimes();
    CHECK(answer().starts_with("Sorry"));
}

TEST_CASE_FIXTURE(HudStage, "a player is greeted with the rent after a long absence, otherwise with the news") {
    house.Let(1, 1, 12h);
    const auto logIn = [&](std::chrono::hours after) {
        ConnectionManager::Instance()->LastLoginDateTime = house.data.UtcNow() - after;
        ConnectionManager::Instance()->hasArrived = false;
    };
    logIn(1h);
    HaveReadNews(settings, house.data.UtcNow());
    hud.FlyendDelegate();
    CHECK(TopPanel() + AlertText() == "");
    settings.RemoveAll();

    DefinePanel("DailyRentalSummaryPanel");
    DefinePanel("DailyNewsMenuPanel");
    const auto greeting = [&] {
        MenuPanelController::GoBack();
        hud.FlyendDelegate();
        return TopPanel();
    };
    logIn(3h);
    CHECK(greeting() == "DailyRentalSummaryPanel");
    CHECK(greeting() == "DailyNewsMenuPanel");  // back from the globe, the rent not collected
    logIn(1h);
    CHECK(greeting() == "");
}

TEST_CASE_FIXTURE(HudStage, "a new level waits only for the arrival and a contract, and shows all its rewards") {
    ReachLevel("2");
    Wait(1);
    CHECK(AlertText() == "");
    hud.FlyendDelegate();
    Wait(0.05);
    REQUIRE(AlertText().starts_with("LEVEL|2|"));
    Wait(0.9);
    Tap(Vec2{180, 100});
    AlertController::Instance().DismissFocusedAlert();
    Wait(0.6);
    CHECK(AlertText().find("5k") != std::string::npos);
    Tap(Vec2{180, 100});
    Wait(1.5);
    CHECK(AlertText() == "");

    DefinePanel("Sheet");
    hud.OpenMenuPanel("Sheet");
    hud.EnableSecondaryUI(false, screen.Root());  // as in a ride
    Object& contract = world.Root().AddChild("contract");
    LevelUpPresenter::WaitFor(contract);
    for (int i = 0; i < 2; ++i) ReachLevel("5");
    Wait(3);
    CHECK(AlertText() == "");
    contract.Destroy();
    Wait(0.1);
    CHECK(AlertText().starts_with("Do you enjoy"));
    AlertController::Instance().DismissFocusedAlert();
    Wait(2.5);
    CHECK(AlertText().starts_with("LEVEL|5|"));
    CHECK(std::ranges::count(services.analytics.Latest(), "event level_up level=5") == 1);
    Tap(Vec2{180, 100});
    Wait(3);
    CHECK(AlertText() == "");
}

TEST_CASE_FIXTURE(HudStage, "chat is shown as it was written") {
    const auto chat = std::make_shared<game::ChatToPlayerMessage>();
    chat->senderUserName = "<b>{0}";
    chat->message = "one\ntwo";
    MessageManager::Instance()->friendChatMessageReceivedDelegate.Raise("friend", chat);
    CHECK(Get<Label>("chatText").Text() == "<b>{0}: one two");
}

TEST_CASE_FIXTURE(HudStage, "the level-up screen begins anew after a reload has hidden it") {
    for (int time = 0; time < 2; ++time) {
        AlertController::Instance().ShowAlert<FullScreenLvlUpController>(
            "FullScreenLevelUpPanel", [](auto& alert) { alert.SetUpFullScreenLvlUpPanel("2", "cash=5"); });
        Wait(1.5);
        CHECK(Find("tapToContinueBtFrame").IsActive());
        AlertController::Instance().HideAllAlerts();
        Wait(0.5);
    }
}

TEST_CASE_FIXTURE(HudStage, "an alert leads to the research only if the tutorial lets it") {
    DefinePanel("ProfileMenuPanel");
    auto& tutorial = world.Root().AddChild("tutorial").Add<FakeTutorial>(game::TutorialPhase{1});
    for (const std::string opened : {"", "ProfileMenuPanel"}) {
        AlertController::ShowResearchAlert("Locked", "Research it first.");
        for (auto* button : AlertController::GetFocusedAlert()->GetObject().FindInTree<Button>())
            if (button->Text() == "View Research") button->clicked.Raise();
        Wait(0.5);
        CHECK(TopPanel() == opened);
        tutorial.allowed = TouchTargetType::Outside;
    }
}
