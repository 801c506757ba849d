#include "client/social/conglomerate/conglomerate_menu_panel.h"

#include "client/cells/cost_reward_cells.h"
#include "client/frame/alerts/alert_elements.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/open_panel.h"
#include "client/frame/text/translate.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/social/conglomerate/conglomerate_info.h"
#include "client/social/conglomerate/conglomerate_search_page.h"
#include "client/social/conglomerate/join_conglomerate_menu_panel.h"
#include "design/names/name_validators.h"
#include "model/user/user.h"

using namespace engine;

namespace client {

void ConglomerateMenuPanel::Bind(Binder& binder) {
    using Self = ConglomerateMenuPanel;
    MenuPanel::Bind(binder);
    BIND(binder, nonCongloPage, searchCongloPage, createCongloPage, infoCongloPage, backButton_, nameInputField,
         createButton_, missingClubRoom_, createCost_, &Self::GoToPage, &Self::CreateButtonClicked, &Self::GoBack);
}

void ConglomerateMenuPanel::OnCreate() {
    MenuPanel::OnCreate();
    searchCongloPage->FindInTree<SearchConglomeratePanelController>(true)[0]->ConglomerateClickedDelegate =
        [this](const auto& conglomerate) { OpenInfo(conglomerate->conglomerateId.str()); };
}

void ConglomerateMenuPanel::OnStart() {
    const game::ZVUser& player = *CurrentPlayer();
    if (!shownId_.empty()) return;  // opened for one
    if (!player.conglomerateId.empty()) return OpenInfo(player.conglomerateId.str());
    if (!player.appliedConglomerateId.empty()) return OpenInfo(player.appliedConglomerateId.str());
    GoToPage("nonCongloPage");
}

void ConglomerateMenuPanel::OpenInfo(const std::string& conglomerateId) {
    shownId_ = conglomerateId;
    GoToPage("infoCongloPage");
    infoCongloPage->FindInTree<ConglomerateInfoDetailPanelController>(true)[0]->UpdateWithConglomerate(conglomerateId);
}

void ConglomerateMenuPanel::GoToPage(const std::string& name) {
    for (const auto& page : {nonCongloPage, searchCongloPage, createCongloPage, infoCongloPage})
        page->SetActive(page->name == name);
    if (!createCongloPage->IsActive()) return;
    missingClubRoom_->SetActive(!OwnsClubRoom());
    createButton_->SetInteractable(ShowFoundingCost(*createCost_) && OwnsClubRoom());
}

// Whoever has a conglomerate stays there.
void ConglomerateMenuPanel::OnUpdate(const Frame& frame) {
    MenuPanel::OnUpdate(frame);
    backButton_->SetActive(!nonCongloPage->IsActive() && CurrentPlayer() && CurrentPlayer()->conglomerateId.empty());
}

void ConglomerateMenuPanel::GoBack() { GoToPage("nonCongloPage"); }

void ConglomerateMenuPanel::CreateButtonClicked() {
    const std::string name = nameInputField->Text();
    if (std::string reason; !game::QuorbitValidator::ConglomerateNameValidator(name, reason))
        return AlertController::ShowBasicAlert(Translate("Ouch"), Translate("This name cannot be used"));
    createButton_->SetInteractable(false);
    const auto created = [this, name](bool success) {
        createButton_->SetInteractable(true);
        if (!success) return;
        ShowGoodNews(Translate("Huray !"), Translate("You are now the founder of ") + name);
        OpenInfo(CurrentPlayer()->conglomerateId.str());
    };
    APIController::Instance()->CreateConglomerate(name, "", {*this, created});
}

void ShowConglomerate(const std::string& conglomerateId) {
    if (auto* panel = OpenPanel<ConglomerateMenuPanel>("ConglomerateMenuPanel")) panel->OpenInfo(conglomerateId);
}

void ShowGoodNews(const std::string& title, const std::string& text) {
    AlertController::ShowOptionAlert([&](ZVAlertPanel& alert) {
        alert.DefaultIconType = AlertIconType::LovePig;
        AddTexts(alert, title, text);
        AddDismissActionElement(alert, Translate("Ok"));
    });
}

}  // namespace client
