#include "client/economy/stores/atm_menu_panel.h"

#include <cstdio>

#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "client/map/camera/flyin_camera_controller.h"
#include "client/map/city/map_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "design/costs/cost_reward.h"
#include "model/user/user.h"
#include "model/user/user_ability.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

constexpr float kLowHeader = 0.66f,
                kHighHeader = 0.8f;  // where it ends, from the bottom; above the number pad it is small

// What is paid in goes from the cash to the savings, and the other way round.
ZVUser::Reservation Reserve(ZVUser& player, PageMode mode, int64_t amount) {
    const int64_t paidIn = mode == PageMode::Deposit ? amount : -amount;
    CostRewardObject move;
    move.SetCount("cash", paidIn);
    move.SetCount("savings", -paidIn);
    const auto time = Rules().UtcNow().time_since_epoch() % std::chrono::minutes(1);
    const auto milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(time).count();
    const std::string key = Fill("ATM-{0}{1}", milliseconds / 1000, milliseconds % 1000);
    const auto held = player.ReserveClientResource(move, key, ReleaseMode::OnAnyAPIState, true);
    // Who has never saved has no savings to show the move in. No answer would then give back the cash.
    if (!held) player.ReleaseReservedClientResource(key);
    return held;
}

void TellSuccess(PageMode mode) {
    if (mode == PageMode::Withdraw) AlertController::ShowBasicAlert(Translate("Withdraw Successful"), "");
    else
        AlertController::ShowBasicAlert(Translate("Deposit Successful"),
                                        Translate("You will receive interest daily when logging in from tomorrow."));
}

}  // namespace

// ---- The number pad

void ATMNumpadInputController::Init(PageMode mode, Ref<ZVPlayableLocation> location) {
    pageMode = mode;
    locationModel = std::move(location);
}

void ATMNumpadInputController::OnEnable() {
    const ZVUser* player = CurrentPlayer();
    if (!player) return;
    const bool isWithdrawal = pageMode == PageMode::Withdraw;
    SetValueLabelText(isWithdrawal ? "Withdraw" : "Deposit");
    numpadControl->maxValue = isWithdrawal ? player->Savings() : player->Cash();
    ResetValueText();
}

void ATMNumpadInputController::ConfirmBtClicked() {
    const int64_t amount = GetCurrentValue();
    ZVUser* player = DataController::Instance()->CurrentUser();
    if (amount <= 0 || !player || !locationModel) return;
    // The answer comes when this panel is gone.
    APIController& api = *APIController::Instance();
    const auto answered = [mode = pageMode](bool success) {
        if (success) TellSuccess(mode);
    };
    api.BankAction(locationModel->googlePlaceId.str(), locationModel->s2CellId, pageMode, amount,
                   Reserve(*player, pageMode, amount), {api, answered});
    if (const auto& scene = MainSceneController::instance)
        scene->mapController->playableLocationsService->ReportInteracted(locationModel->googlePlaceId.str(),
                                                                         PlayableType::ATM);
    MenuPanelController::CloseAllMenuPanels();
}

void ATMNumpadInputController::Bind(Binder& binder) {
    NumpadInputController::Bind(binder);
    BIND(binder, &ATMNumpadInputController::ConfirmBtClicked);
}

// ---- The panel

void ATMMenuPanel::InitPanel(Ref<ZVPlayableLocation> location) {
    BasePlayableLocationPanel::InitPanel(std::move(location));
    UpdateBalance();
}

void ATMMenuPanel::UpdateBalance() {
    const ZVUser* player = CurrentPlayer();
    if (!player) return;
    char percent[32];
    std::snprintf(percent, sizeof percent, "%.2f %%", player->userAbility->bankInterestRatePerDay * 100);
    balanceText->SetText(ToFormattedString(player->Savings()));
    interestText->SetText(percent);
}

void ATMMenuPanel::OpenDigitPage(PageMode mode) {
    if (!_isMainPage) return;
    atmNumpadInputController->Init(mode, _playableLocation);
    ResizeTopPanel();
    ShowMainPage(false);
}

void ATMMenuPanel::ShowMainPage(bool isMainPage) {
    menuContainer->SetActive(isMainPage);
    atmNumpadInputController->GetObject().SetActive(!isMainPage);
}

void ATMMenuPanel::ResizeTopPanel() {
    _isMainPage = !_isMainPage;
    topContainer->GetRect()->SetAnchors({0, _isMainPage ? kLowHeader : kHighHeader}, {1, 1});
}

void ATMMenuPanel::CloseMenu() {
    if (_isMainPage) return BasePlayableLocationPanel::CloseMenu();
    ResizeTopPanel();
    ShowMainPage(true);
}

void ATMMenuPanel::CloseWithoutAsking() { BasePlayableLocationPanel::CloseMenu(); }

void ATMMenuPanel::OnStart() {
    _modelUpdateTracker.AddTracker(DataController::Instance()->CurrentUserRecord(), [this] { UpdateBalance(); });
    Run(_modelUpdateTracker.CheckEnumerator());
}

void ATMMenuPanel::OnEnable() {
    _isMainPage = true;
    topContainer->GetRect()->SetAnchors({0, kLowHeader}, {1, 1});
    ShowMainPage(true);
}

void ATMMenuPanel::Bind(Binder& binder) {
    BasePlayableLocationPanel::Bind(binder);
    BIND(binder, menuContainer, topContainer, atmNumpadInputController, balanceText, interestText,
         &ATMMenuPanel::WithdrawButtonClicked, &ATMMenuPanel::DepositButtonClicked);
}

}  // namespace client
