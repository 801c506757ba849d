// What operators may type into the chat.
#include "api/messages.h"
#include "base/texts.h"
#include "client/frame/alerts/alert_elements.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/feature_manager.h"
#include "client/frame/open_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/map/vehicles/job_routes.h"
#include "client/map/vehicles/traffic.h"
#include "client/net/channels/pusher_manager.h"
#include "client/net/connection_manager.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "client/social/chat/chat_menu_panel.h"
#include "client/story/missions/mission_tip.h"
#include "design/config/default_config.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"
#include "model/user/user_tasks.h"

using namespace engine;

namespace client {

namespace {

using Text = const std::string&;

// The production server's own switch must not open its doors to everybody.
bool MayCommand() {
    const game::ZVUser* player = CurrentPlayer();
    if (!player) return false;
    const bool isProduction = FeatureManager::ApiUrl == Configuration::GetAPIURL(Configuration::Server::Prod);
    return player->userType == game::UserType::Administrator || (Rules().Config().isDebug && !isProduction);
}

void Reload() { GameSceneController::CurrentSceneController().ReloadGame(); }

void GoTo(double lat, double lng) {
    if (!(std::abs(lat) <= 90 && std::abs(lng) <= 180)) return;
    ConnectionManager& connection = *ConnectionManager::Instance();
    connection.hasGPS = false;
    connection.forcedLatLng = true;
    connection.lat = lat;
    connection.lng = lng;
    Reload();
}

std::optional<double> Number(std::string_view text) {
    text = base::Trimmed(text);
    double number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

// "/goto,48.85,2.35"
void GoToWritten(Text command) {
    const auto parts = base::Split(command, ",");
    const auto lat = parts.size() == 3 ? Number(parts[1]) : std::nullopt;
    const auto lng = parts.size() == 3 ? Number(parts[2]) : std::nullopt;
    if (lat && lng) GoTo(*lat, *lng);
}

void UseGps(Text) {
    ConnectionManager::Instance()->forcedLatLng = false;
    Reload();
}

void SignIn(Text command) {
    if (CurrentPlayer()->quorId.empty()) OpenPanel("LoginMenuPanel");
    else
        AlertController::ShowBasicAlert(
            command + " command",
            Translate("You can't " + command + " as you have already linked a QuorID to this account"));
}

void FlyAround(Text) {
    AlertController::ShowOptionAlert([](ZVAlertPanel& alert) {
        AddTexts(alert, "Start FlyMode?",
                 "By doing this, you will have to reload the game, and once it comes in, it start fly mode!");
        AddClosingOption(alert, "Let Me Fly", [] {
            if (const auto scene = MainSceneController::instance) scene->StartFlyMode();
        });
        AddDismissActionElement(alert, "Cancel");
    });
}

void EnableModel(Text) {
    constexpr const char* kSetting = "allowModel";
    const bool isAllowed = App::Current().settings.Int(kSetting) != 0;
    const std::string change = isAllowed ? "disable" : "enable";
    AlertController::ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, isAllowed ? "Disable Models" : "Enable Models",
                 base::Fill("Customise model is currently {0}, do you want to {1} it ?",
                            isAllowed ? "allowed" : "not allowed", change));
        AddClosingOption(alert, change, [isAllowed] {
            App::Current().settings.SetInt(kSetting, !isAllowed);
            App::Current().settings.Save();
            Reload();
        });
        AddDismissActionElement(alert, "Cancel");
    });
}

void OnHud(void (*action)(MainSceneUIController& hud)) {
    if (const auto hud = MainSceneUIController::instance) action(*hud);
}

// Along the way of the first job on offer, if that is known.
void StartRideJob(Text) {
    const auto& pool = DataController::Instance()->UserUberJobPool();
    const auto jobs = pool ? pool->GetActiveJobs(Rules()) : std::vector<base::Ref<game::ZVUserUberJob>>();
    const auto design = jobs.empty() ? nullptr : jobs.front()->UberJobDesign(Rules());
    const auto traffic = Traffic::instance;
    if (!design || !traffic || !traffic->jobRoutes->AbleToRun(*design)) return;
    const UberJobRoute& route = traffic->jobRoutes->Of(*design);
    traffic->RunUber(route.pickupObject, *route.droppointPlaceComponent);
}

struct Command {
    std::string_view text;
    void (*run)(Text command);
};

const Command kCommands[] = {
    {"/showdaily", [](Text) { OnHud([](auto& hud) { hud.ShowNews(false); }); }},
    {"/register", SignIn},
    {"/login", SignIn},
    {"/flyaround", FlyAround},
    {"/newaccount", [](Text) { AlertController::ShowLogoutAlert(); }},
    {"/gotonewyork", [](Text) { GoTo(40.838738, -73.900979); }},
    {"/gotoparis", [](Text) { GoTo(48.858278, 2.294277); }},
    {"/gotolondon", [](Text) { GoTo(51.500823, -0.124604); }},
    {"/usegps", UseGps},
    {"/enablemodel", EnableModel},
    {"/ubermission", StartRideJob},
    {"/showrentalsummary", [](Text) { OnHud([](auto& hud) { hud.ShowDailyRentalSummaryPanel(false); }); }},
    {"/showmissionprogress", [](Text) { ShowPigPopupMissionProgress(); }},
    {"/debugpusher",
     [](Text) { AlertController::ShowBasicAlert("Pusher Debug Log", PusherManager::Instance()->ToString()); }},
    {"/pusherdebug",
     [](Text) { AlertController::ShowBasicAlert("Pusher Debug Log", PusherManager::Instance()->ToString()); }},
    {"/startboardgame", [](Text) { OnHud([](auto& hud) { hud.MiniGameButtonClicked(); }); }},
};

}  // namespace

bool SecretCommand(const std::string& text) {
    if (text.empty() || !MayCommand()) return false;
    const std::string command = base::Lowered(text);
    const auto known = std::ranges::find(kCommands, command, &Command::text);
    if (known != std::end(kCommands)) known->run(command);
    else if (command.find("/goto") != command.npos) GoToWritten(command);
    else return command.starts_with("/");
    return true;
}

}  // namespace client
