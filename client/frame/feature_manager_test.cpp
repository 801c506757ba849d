#include "client/frame/feature_manager.h"

#include "client/testing/client_stage.h"
#include "client/testing/test_scene.h"

using namespace client;

TEST_CASE_FIXTURE(ClientStage, "new remote values restart the game, and count from then on") {
    TestScene& scene = TestScene::In(screen);
    FeatureManager::Reset("http://127.0.0.1:4000");
    CHECK_FALSE(FeatureManager::ShowOtherPlayerMarkers);
    services.remoteConfig.offered = {{"show_eula", "false"},
                                     {"music", "kingdom"},
                                     {"api_url", "http://thief.example"},
                                     {"asset_url", "https://files.example/"}};
    FeatureManager::FirebaseRemoteConfigValuesFetched();
    CHECK(FeatureManager::EnableCovidMode);
    FeatureManager::FetchRemoteConfig();
    Frames(1);
    CHECK(FeatureManager::Loaded);
    CHECK(scene.reloads == 1);
    CHECK(FeatureManager::ShowEula);

    FeatureManager::FirebaseRemoteConfigValuesFetched();
    CHECK_FALSE(FeatureManager::ShowEula);
    CHECK(FeatureManager::EnableCovidMode);
    CHECK(FeatureManager::Music == "kingdom");
    CHECK(Configuration::ApiUrl() == "http://127.0.0.1:4000");
    CHECK(Configuration::AssetBaseUrl() == "https://files.example/");

    FeatureManager::FetchRemoteConfig();
    Frames(1);
    CHECK(scene.reloads == 1);
    FeatureManager::Reset();
    CHECK(FeatureManager::ShowEula);
    CHECK(Configuration::ApiUrl() == Configuration::GetAPIURL(Configuration::Server::Prod));
}

TEST_CASE("three servers, and the first for any other") {
    using Server = Configuration::Server;
    CHECK(Configuration::GetAPIURL(Server{7}) == Configuration::GetAPIURL(Server::Dev));
    CHECK(Configuration::GetAPIURL(Server::Staging) != Configuration::GetAPIURL(Server::Dev));
    CHECK(Configuration::GetAssetBaseUrlForServer(Server::Prod).ends_with("/Production/"));
}

TEST_CASE_FIXTURE(ClientStage, "a control stores its setting and tells of it once") {
    Make(
        R"x(<Button name="on" clicked="SetBoolValue(true)"><SettingsHelper storeKey="rain" valueType="Bool"/></Button>)x");
    int told = 0;
    Configuration::SettingsChanged.Connect(Find("on"), [&] { ++told; });
    Tap("on");
    CHECK(settings.Int("rain") == 1);
    CHECK(told == 1);
}
