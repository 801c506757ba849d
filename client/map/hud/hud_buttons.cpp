#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/open_panel.h"
#include "client/frame/text/translate.h"
#include "client/map/hud/building_sheet.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/map/player/player_manager.h"
#include "client/map/scene_transitions.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/config/default_config.h"
#include "design/config/feature_settings.h"
#include "design/config/player_defaults.h"
#include "design/costs/cost_reward.h"
#include "design/formulas/formulas.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"

using namespace engine;

namespace client {

namespace {

// Without a panel nothing would bring the music back.
void HushMusicBehindPanel() {
    if (MenuPanelController::IsMenuPanelOpen()) SoundManager::FadeOutMainMusic();
}

}  // namespace

// --- Buildings and items

void MainSceneUIController::ZVPlaceClicked(ZVPlaceComponent& place) {
    ClearSmallUI();
    if (auto* sheet = OpenPanel<BuildingSheet>("BuildingMenuPanel")) {
        sheet->UpdateBuildingProfile(place);
        sheet->fliedIn = true;
    }
    SoundManager::PlayDoorBellSound();
}

void MainSceneUIController::ZVPlaceClicked(const base::Ref<game::ZVDivision>& division) {
    if (auto* sheet = OpenPanel<BuildingSheet>("BuildingMenuPanel")) sheet->UpdateBuildingProfile(division);
    SoundManager::PlayDoorBellSound();
}

void MainSceneUIController::OpenDivisionPanel(const base::Ref<game::ZVDivision>& division) {
    ClearSmallUI();
    OpenPanelFor("UpgradeBuildingDesignMenuPanel", division);
    SoundManager::PlayDoorBellSound();
}

void MainSceneUIController::OpenAssetMenuPanel(const base::Ref<game::ZVUserItem>& controlItem) {
    OpenPanelFor("AssetsMenuPanel", controlItem);
}

void MainSceneUIController::ShowItemCombinePanel(const base::Ref<game::ZVUserItem>& item) {
    OpenPanelFor("ItemCombineMenuPanel", item);
    SoundManager::PlayShopEntranceSound();
}

// --- Buttons

void MainSceneUIController::ProfileButtonClicked() {
    if (TutorialAllows(TouchTargetType::ProfileButton)) OpenProfile({});
}

void MainSceneUIController::ProfileButtonClicked(PanelAction action) {
    if (TutorialAllows(TouchTargetType::Outside)) OpenProfile(std::move(action));
}

void MainSceneUIController::OpenProfile(PanelAction action) {
    ClearSmallUI();
    MenuPanel* panel = OpenPanel("ProfileMenuPanel");
    if (panel && action) action(&panel->GetObject());
    SoundManager::PlayMenuPopupSound();
    HushMusicBehindPanel();
}

void MainSceneUIController::LeaderboardButtonClicked() {
    if (!TutorialAllows(TouchTargetType::TapOnLeaderboard)) return;
    if (MenuPanel* panel = OpenPanel("LeaderboardMenuPanel")) {
        panel->shouldAutoResize = true;
        panel->shouldUseAnimator = panel->GetObject().Find<Animator>();
        panel->ShowMenu();
    }
    SoundManager::PlayMenuPopupSound();
    HushMusicBehindPanel();
}

void MainSceneUIController::PropertyPortfolioButtonClicked() {
    if (!TutorialAllows(TouchTargetType::AssetPanel)) return;
    ClearSmallUI();
    OpenAssetMenuPanel(nullptr);
    SoundManager::PlayPhoneMenuSound();
    HushMusicBehindPanel();
}

void MainSceneUIController::TasksButtonClicked() {
    if (!TutorialAllows(TouchTargetType::AssetPanel)) return;
    ClearSmallUI();
    OpenPanel("TaskMenuPanel");
    SoundManager::PlayMenuPopupSound();
}

void MainSceneUIController::MarketButtonClicked() {
    if (!TutorialAllows(TouchTargetType::AssetPanel)) return;
    ClearSmallUI();
    SoundManager::PlayMenuPopupSound();
    OpenPanel("MarketMenuPanel");
}

void MainSceneUIController::ConglomerateButtonClicked() {
    const game::ZVUser* player = CurrentPlayer();
    if (!player || !TutorialAllows(TouchTargetType::AssetPanel)) return;
    ClearSmallUI();
    OpenPanel(player->conglomerateId.empty() ? "JoinConglomerateMenuPanel" : "ConglomerateMenuPanel");
    SoundManager::PlayMenuPopupSound();
}

void MainSceneUIController::ChatButtonClicked() {
    if (!TutorialAllows(TouchTargetType::Outside)) return;
    ClearSmallUI();
    OpenPanel("ChatMenuPanel");
    SoundManager::PlayMenuPopupSound();
    HushMusicBehindPanel();
}

void MainSceneUIController::BoostButtonClicked() {
    SoundManager::PlayBoostMenuSound();
    OpenPanel("AdBoostMenuPanel");
}

// --- The board game

int MainSceneUIController::pvpLeftTimes() const {
    const game::ZVUser* player = CurrentPlayer();
    if (!player) return 0;
    const int played = player->dailyResetData ? player->dailyResetData->playedPvpGameCount : 0;
    return DataController::Instance()->Config().userDefault->pvpGamePerDay - played;
}

void MainSceneUIController::DroneCatchButtonClicked() { PlayerManager::Instance()->TouchScreenForDrone(); }

void MainSceneUIController::MiniGameButtonClicked() {
    constexpr std::size_t kLeastRooms = 3;
    const game::ZVUser* player = CurrentPlayer();
    if (!player) return;
    const DataController& data = *DataController::Instance();
    if (data.CurrentUserDivisions().size() < kLeastRooms)
        return AlertController::ShowBasicAlert(
            Translate("Ouch"), Translate("The MiniDravik minigame will become available when you own 3 properties."));
    if (pvpLeftTimes() <= 0)
        return AlertController::ShowBasicAlert(
            Translate("Sorry"),
            Translate("You've reached the daily limit of MiniDravik games. Please come back tomorrow."));

    const int64_t fee =
        game::Formulas::ValueFromTieredList(player->Level(), data.Config().miniGameConfig->userLevelCashTiers);
    if (player->Cash() < fee) {
        game::CostRewardObject cost;
        cost.SetCount("cash", fee);
        return AlertController::ShowNotEnoughResourcesAlert(
            cost, Translate("You don't have enough resources to enter MiniDravik!"));
    }
    SoundManager::PlayBoostMenuSound();
    if (const auto scene = MainSceneController::instance) scene->transitions->GotoBoardGameScene();
}

}  // namespace client
