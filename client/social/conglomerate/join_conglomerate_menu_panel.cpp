#include "client/social/conglomerate/join_conglomerate_menu_panel.h"

#include "client/cells/cost_reward_cells.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/social/conglomerate/conglomerate_icons.h"
#include "client/social/conglomerate/conglomerate_lists.h"
#include "client/social/conglomerate/conglomerate_menu_panel.h"
#include "design/config/default_config.h"
#include "design/config/feature_settings.h"
#include "design/costs/cost_reward_string.h"
#include "design/names/name_validators.h"
#include "design/names/vocabulary.h"
#include "model/division/division.h"
#include "model/user/user.h"

using namespace engine;

namespace client {

namespace {

constexpr int kRecommended = 0, kBest = 1, kFound = 2;  // tabs

const game::ZVConglomerateConfig& Settings() { return *Rules().Config().conglomerateConfig; }

}  // namespace

bool OwnsClubRoom() {
    return game::ZVDivisionExtensions::HasBusinessType(Rules(), Rules().CurrentUserDivisions(), "conglomerate");
}

bool ShowFoundingCost(CostRewardCellController& cell) {
    const std::string& cost = Settings().createConglomerateCostString.str();
    cell.UpdateRewards(game::CostRewardStringHelper::ExtractFromString(Rules(), cost)->allItems);
    return CurrentPlayer()->HasEnoughResources(Rules(), cost);
}

void JoinConglomerateMenuPanel::Bind(Binder& binder) {
    using Self = JoinConglomerateMenuPanel;
    MenuPanel::Bind(binder);
    BIND(binder, tabPanelController, searchScrollerController, scrollerContainer, createNewContainer,
         actionButtonContainer, inputContainer, createButton, inputClearButton, searchButton, searchTabButtonText,
         createConfirmButton, inputField, hintText, iconBaseScrollPanelController, missingBuildingWarningText,
         createButtonCostRewardCellController, confirmCreateButtonCostRewardCellController, &Self::JoinButtonPressed,
         &Self::CreateButtonPressed, &Self::SearchButtonPressed, &Self::ClearTextButtonPressed,
         &Self::ConfirmCreatePressed, &Self::OnSearchValueChanged, &Self::SearchEntered);
}

void JoinConglomerateMenuPanel::OnStart() {
    scrollerContainer->SetActive(true);
    createNewContainer->SetActive(false);
    actionButtonContainer->SetActive(true);
    inputContainer->SetActive(false);
    tabPanelController->DisableTab(kRecommended);
    tabPanelController->DisableTab(kFound);
    createButton->SetInteractable(ShowFoundingCost(*createButtonCostRewardCellController));
    ShowFoundingCost(*confirmCreateButtonCostRewardCellController);
    iconBaseScrollPanelController->UpdateIcons(Settings().initialIconList);
}

void JoinConglomerateMenuPanel::OnEnable() {
    OnSearchValueChanged();
    missingBuildingWarningText->SetActive(!OwnsClubRoom());
}

void JoinConglomerateMenuPanel::OnUpdate(const Frame& frame) {
    MenuPanel::OnUpdate(frame);
    createConfirmButton->SetInteractable(IsCreateStateValid());
}

// On the page above it, the player may have found one.
void JoinConglomerateMenuPanel::OnMenuPanelFocus(bool isFocused) {
    if (isFocused && CurrentPlayer() && !CurrentPlayer()->conglomerateId.empty()) CloseMenu();
}

bool JoinConglomerateMenuPanel::IsCreateStateValid() const {
    const bool isWaiting = currentCreateCompletionHandler &&
                           currentCreateCompletionHandler->CurrentState == CompletionHandler::State::Waiting;
    return iconBaseScrollPanelController->SelectedAssetDesign && !Input().empty() && !isWaiting &&
           !missingBuildingWarningText->IsActive() && OwnsClubRoom();
}

void JoinConglomerateMenuPanel::OnSearchValueChanged() {
    inputClearButton->GetObject().SetActive(!Input().empty());
    searchButton->SetInteractable(!Input().empty());
}

void JoinConglomerateMenuPanel::ShowForm(bool isCreating, const std::string& hint, const std::string& placeholder) {
    scrollerContainer->SetActive(!isCreating);
    createNewContainer->SetActive(isCreating);
    actionButtonContainer->SetActive(false);
    inputContainer->SetActive(true);
    searchButton->GetObject().SetActive(!isCreating);
    hintText->SetText(hint);
    inputField->SetPlaceholder(placeholder);
}

void JoinConglomerateMenuPanel::JoinButtonPressed() {
    ShowForm(false, Translate("Search for a Conglomerate by name"), Translate("Key words..."));
    tabPanelController->EnableTab(kRecommended);
    tabPanelController->ChangeTab(kRecommended);
}

void JoinConglomerateMenuPanel::CreateButtonPressed() {
    ShowForm(true, Translate("Choose a name for your Conglomerate"), Translate("Name"));
}

void JoinConglomerateMenuPanel::SearchButtonPressed() {
    searchTabButtonText->SetText("Searching for \"" + Input() + "\"");
    searchScrollerController->SearchWithQuery(Input());
    tabPanelController->EnableTab(kFound);
    tabPanelController->ChangeTab(kFound);
    for (const int tab : {kRecommended, kBest}) tabPanelController->DisableTab(tab);
}

// The name of a new one is written into the same field. Founding costs too much for a slip of the finger.
void JoinConglomerateMenuPanel::SearchEntered() {
    if (searchButton->GetObject().IsActive()) SearchButtonPressed();
}

void JoinConglomerateMenuPanel::ClearTextButtonPressed() {
    inputField->SetText("");
    OnSearchValueChanged();
    for (const int tab : {kRecommended, kBest}) tabPanelController->EnableTab(tab);
    tabPanelController->ChangeTab(kRecommended);
    tabPanelController->DisableTab(kFound);
}

void JoinConglomerateMenuPanel::ConfirmCreatePressed() {
    const std::string name = Input();
    if (std::string reason; !game::QuorbitValidator::ConglomerateNameValidator(name, reason))
        return AlertController::ShowBasicAlert("Ouch", "This name cannot be used");
    const auto created = [this, name](bool success) {
        if (!success)
            return AlertController::ShowBasicAlert(
                "Can't create",
                "A server error occured when creating the Conglomerate. Please try again or contact support.");
        ShowGoodNews("Conglomerate Created!", "You are now the founder of " + name);
        CloseMenu();
    };
    const FlagHandler handler(*this, created);
    currentCreateCompletionHandler = handler;
    APIController::Instance()->CreateConglomerate(
        name, iconBaseScrollPanelController->SelectedAssetDesign->assetDesignId.str(), handler);
}

}  // namespace client
