#include "client/frame/feature_manager.h"

#include "base/files.h"
#include "base/folders.h"
#include "base/json.h"
#include "base/record_table.h"
#include "client/frame/game_scene_controller.h"
#include "engine/parse_name.h"

using namespace engine;
using namespace base;

namespace client {

// clang-format off
struct DeployedServer : Record {
    FIELDS(DeployedServer, Record,
        (Text, apiHost)
        (Text, pusherKey)
    )
};
struct Deployment : Record {
    FIELDS(Deployment, Record,
        (Ref<DeployedServer>, dev)
        (Ref<DeployedServer>, staging)
        (Ref<DeployedServer>, prod)
        (Text,                fileStoreHost)
        (Text,                webSite)
        (Text,                supportEmail)
        (Text,                admobAppId)
        (Text,                adUnitId)
        (Text,                conglomerateMemberListPath)
    )
};
// clang-format on
DEFINE_RECORD(DeployedServer)
DEFINE_RECORD(Deployment)

namespace {

constexpr const char* kVersion = "1.0";

const Deployment& Deployed() {
    static const auto deployment = FromJson<Deployment>(ReadFile(ContentFolder() / "deployment.json").value_or("{}"));
    return *deployment;
}

const DeployedServer& Deployed(Configuration::Server server) {
    using enum Configuration::Server;
    const auto& found = server == Prod ? Deployed().prod : server == Staging ? Deployed().staging : Deployed().dev;
    static const DeployedServer none;
    return found ? *found : none;
}

struct Switch {
    const char* key;
    bool& value;
    const bool builtIn = value;  // this table is made before anything can change a switch
};
const Switch kSwitches[] = {
    {"show_other_player_markers", FeatureManager::ShowOtherPlayerMarkers},
    {"show_skip_tutorial_button", FeatureManager::ShowSkipTutorialbutton},
    {"show_3d_onboarding_cutscenes", FeatureManager::Show3DOnboardingCutscenes},
    {"use_grid_asset_page", FeatureManager::UseGridAssetPage},
    {"show_eula", FeatureManager::ShowEula},
    {"show_alternative_loading", FeatureManager::ShowAlternativeLoading},
    {"show_gps_prompt", FeatureManager::ShowGpsPrompt},
    {"enable_pvp_minigame", FeatureManager::EnablePvpMinigame},
    {"enable_uber_minigame", FeatureManager::EnableUberMinigame},
    {"show_collection_tab", FeatureManager::EnableCollectionPage},
    {"show_street_lights", FeatureManager::ShowStreetLights},
    {"show_rental_capacity", FeatureManager::ShowRentalCapacity},
    {"show_loading_pig", FeatureManager::ShowLoadingPig},
    {"enable_covid_mode", FeatureManager::EnableCovidMode},
    {"rapid_onboarding", FeatureManager::RapidOnboarding},
};

RemoteConfig& Remote() { return App::Current().services.remoteConfig; }

void TakeAddress(const char* key, std::string& address) {
    if (const std::string offered = Remote().Text(key); offered.starts_with("https://")) address = offered;
}

template <class Write> void Store(Write write) {
    write(App::Current().settings);
    App::Current().settings.Save();
    Configuration::SettingsChanged.Raise();
}

}  // namespace

// --- Switches

void FeatureManager::Reset(const std::string& practiceServer) {
    constexpr auto kServer = Configuration::Server::Prod;
    const bool isPractice = !practiceServer.empty();
    for (const Switch& each : kSwitches) each.value = each.builtIn;
    ApiUrl = isPractice ? practiceServer : Configuration::GetAPIURL(kServer);
    AssetUrl = isPractice ? practiceServer + "/assets/" : Configuration::GetAssetBaseUrlForServer(kServer);
    PusherKey = isPractice ? "practice" : Configuration::GetPusherKeyForServer(kServer);
    MemberListPath = isPractice ? "/v1/ConglomerateService/QueryConglomerateMemberList"
                                : Deployed().conglomerateMemberListPath.str();
    ShowSkipTutorialbutton = isPractice;  // nobody walks before its end, and some start where there is nothing to buy
    Music = "default";
    Loaded = false;
}

std::map<std::string, std::string> FeatureManager::GetFirebaseDefaults() {
    RemoteConfig::Values defaults{
        {"music", Music}, {"api_url", ApiUrl}, {"asset_url", AssetUrl}, {"pusher_key", PusherKey}};
    for (const Switch& each : kSwitches) defaults[each.key] = each.value ? "true" : "false";
    return defaults;
}

void FeatureManager::FetchRemoteConfig() {
    constexpr double kCacheSeconds = 5 * 60;
    if (!Loaded) Remote().SetDefaults(GetFirebaseDefaults());  // later, the present values are no longer ours
    Remote().Fetch(kCacheSeconds, RemoteConfigFetchReady);
}

void FeatureManager::RemoteConfigFetchReady() {
    const bool isNew = Remote().Activate();
    Loaded = true;
    if (isNew) return GameSceneController::CurrentSceneController().ReloadGame();
    FirebaseRemoteConfigValuesFetched();
}

void FeatureManager::FirebaseRemoteConfigValuesFetched() {
    if (!Loaded) return;
    for (const Switch& each : kSwitches) each.value = Remote().Bool(each.key);
    Music = Remote().Text("music");
    PusherKey = Remote().Text("pusher_key");
    TakeAddress("api_url", ApiUrl);
    TakeAddress("asset_url", AssetUrl);
}

// --- Servers and ids

std::string Configuration::GetAPIURL(Server server) { return "https://" + Deployed(server).apiHost.str() + "/api"; }

std::string Configuration::GetAssetBaseUrlForServer(Server server) {
    const char* folder = server == Server::Prod ? "/Production/" : server == Server::Staging ? "/Staging/" : "/Dev/";
    return "https://" + Deployed().fileStoreHost.str() + folder;
}

std::string Configuration::GetPusherKeyForServer(Server server) { return Deployed(server).pusherKey.str(); }

std::string Configuration::AppVersion() { return kVersion + ("." + std::to_string(BuildInfo::IOS_BUILD_NUMBER)); }

bool Configuration::EnableLogging() { return BuildInfo::kIsDevelopmentBuild; }

std::filesystem::path Configuration::DeviceStoragePath() { return App::Current().data; }
std::string Configuration::WebSite() { return Deployed().webSite.str(); }
std::string Configuration::SupportEmail() { return Deployed().supportEmail.str(); }
std::string Configuration::AppStoreLink() { return WebSite(); }
std::string Configuration::AdmobAppId() { return Deployed().admobAppId.str(); }
std::string Configuration::AdUnitId() { return Deployed().adUnitId.str(); }

// --- Stored settings

void SettingsHelper::SetStringValue(const std::string& value) {
    Store([&](Settings& settings) { settings.SetText(storeKey, value); });
}

void SettingsHelper::SetIntValue(int32_t value) {
    Store([&](Settings& settings) { settings.SetInt(storeKey, value); });
}

void SettingsHelper::SetFloatValue(float value) {
    Store([&](Settings& settings) { settings.SetFloat(storeKey, value); });
}

void SettingsHelper::Bind(Binder& binder) {
    BIND(binder, storeKey, valueType, &SettingsHelper::SetStringValue, &SettingsHelper::SetIntValue,
         &SettingsHelper::SetFloatValue, &SettingsHelper::SetBoolValue);
}

bool ParseText(const std::string& text, SettingsHelper::ValueType& value) {
    return ParseName(text, {"String", "Int", "Float", "Bool"}, value);
}

}  // namespace client
