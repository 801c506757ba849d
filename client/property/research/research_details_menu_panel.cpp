#include "client/property/research/research_details_menu_panel.h"

#include "client/cells/cost_reward_cells.h"
#include "client/frame/alerts/alert_elements.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/analytics_manager.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "design/formulas/formulas.h"
#include "model/user/user.h"

namespace client {

using namespace engine;
using namespace game;
using Panel = ResearchDetailsMenuPanel;

namespace {

// Tells the player if not.
bool HasGems(int64_t price) {
    if (CurrentPlayer()->Gem() >= price) return true;
    CostRewardObject cost;
    cost.allItems.Edit().push_back(std::make_shared<CostRewardItem>(CurrencyType::Gem, price));
    AlertController::ShowNotEnoughResourcesAlert(cost);
    return false;
}

// One at a time. Tells the player which.
bool IsOtherResearchRunning() {
    const ZVUserResearch* research = Rules().UserResearch();
    if (!research || research->underResearches.empty()) return false;
    const auto design = (*research->underResearches.begin())->ResearchDesign(Rules());
    AlertController::ShowBasicAlert(Translate("Research"),
                                    Translate("You are researching {0}, please wait until its done",
                                              design ? Translate(design->researchDesignName) : ""));
    return true;
}

}  // namespace

void Panel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, researchNameText, researchDescriptionText, researchButtonText, rushButtonText, researchDurationText,
         researchIconImage, researchButton, rushButton, rushCostRewardCellController, researchCostRewardCellController,
         &Panel::ResearchClicked, &Panel::RushClicked);
}

void Panel::OnEnable() {
    Run(FollowResearch([this] {
        if (researchDesign && !isSending_ && IsShown()) UpdateUI();
    }));
}

void Panel::Init(ResearchRef design) {
    researchDesign = std::move(design);
    AssetBundlerLoader::Show(*researchIconImage, researchDesign->ZvIconAssetDesign(Rules()));
    UpdateUI();
}

void Panel::UpdateUI() {
    const ZVResearchDesign& design = *researchDesign;
    researchNameText->SetText(Translate(design.researchDesignName));
    researchDurationText->SetText(Translate("Duration: {0}", ToCountdownString(design.researchDurationInSeconds)));
    researchCostRewardCellController->UpdateRewards(CostOf(design)->allItems);
    rushButtonText->SetText(Translate("Rush"));

    if (counting_) counting_->Stop();
    const bool isFinished = CurrentPlayer()->HasUnlockedResearch(Rules(), design.researchDesignId);
    const std::string more = isFinished ? NextLevelText(design.researchType) : "";
    researchDescriptionText->SetText(Translate(design.description) + (more.empty() ? "" : '\n' + more));
    researching = isFinished ? nullptr : FindRunning(design);
    rushButton->GetObject().SetActive(researching != nullptr);
    if (researching) counting_ = Run(Countdown());
    else ShowResearchButton(isFinished ? Translate("Researched") : Translate("Research"), !isFinished);
}

void Panel::ShowResearchButton(const std::string& text, bool canStart) {
    researchButtonText->SetText(text);
    researchButtonText->SetColour(GetRect().GetScreen().theme.GetColour(canStart ? "paper" : "slate"));
    researchButton->SetInteractable(canStart);
}

// The price of rushing falls with the time, and there is none at zero. The store then has the research finished.
Routine Panel::Countdown() {
    for (int64_t left; (left = SecondsLeft(*researching)) > 0; co_await Seconds(1)) {
        ShowResearchButton(ToCountdownString(left), false);
        rushCostRewardCellController->UpdateReward(
            CostRewardItem(CurrencyType::Gem, Formulas::RushResearchGemCost(Rules(), *researching)));
    }
    ShowResearchButton(Translate("Researched"), false);
    rushButton->GetObject().SetActive(false);
}

void Panel::ResearchClicked() {
    if (!researchDesign || isSending_ || IsOtherResearchRunning()) return;
    const ZVUser& player = *CurrentPlayer();
    if (player.HasEnoughResources(Rules(), researchDesign->costString)) return SendResearch(false);
    const auto cost = CostOf(*researchDesign);
    if (cost->allItems.size() != 1 || cost->ResearchPoint() == 0)
        return AlertController::ShowNotEnoughResourcesAlert(*cost);
    OfferToFillWithGems(cost->ResearchPoint() - player.ResearchPoint());
}

void Panel::OfferToFillWithGems(int64_t missingPoints) {
    const int64_t gems = Formulas::NeedGemForResearchPoint(Rules(), missingPoints);
    const auto fill = WhileExists(*this, [this, gems] {
        if (!isSending_ && HasGems(gems)) SendResearch(true);
    });
    researchButton->SetInteractable(false);
    AlertController::ShowOptionAlert([&](ZVAlertPanel& alert) {
        alert.DefaultIconType = AlertIconType::AlertPig;
        AddDescriptionElement(alert, Translate("You dont have enough research points, do you want to fill with gems?"));
        AddCostRewardElement(alert, Translate("You need:"), CostRewardItem("researchpoint", missingPoints));
        AddCostRewardActionElement(alert, Translate("Yes"), CostRewardItem(CurrencyType::Gem, gems), [fill, &alert] {
            fill();
            alert.DismissAlert();
        });
        AddDismissActionElement(alert, Translate("No Thanks"),
                                WhileExists(*this, [this] { researchButton->SetInteractable(!isSending_); }));
    });
}

void Panel::SendResearch(bool useGems) {
    isSending_ = true;
    researchButton->SetInteractable(false);
    const auto answered = [this](bool success) {
        isSending_ = false;
        if (!success) return UpdateUI();
        if (IsShown()) CloseMenu();
        if (!IsTutorialRunning()) return;
        TellTutorial(TutorialPlayerAction::TapOnStartResearch);
        MenuPanelController::CloseAllMenuPanels();
    };
    APIController::Instance()->DoResearch(researchDesign->researchDesignId.str(), {*this, answered}, useGems);
    SoundManager::PlayResearchSound();
    AnalyticsManager::LogCompleteResearch();
}

void Panel::RushClicked() {
    if (!researching || isSending_ || SecondsLeft(*researching) <= 0) return;
    if (!HasGems(Formulas::RushResearchGemCost(Rules(), *researching))) return;
    isSending_ = true;
    rushButton->SetInteractable(false);
    const auto answered = [this](bool success) {
        isSending_ = false;
        rushButton->SetInteractable(!success);
        if (!success) UpdateUI();
        else if (IsShown()) CloseMenu();
    };
    APIController::Instance()->RushResearch(researchDesign->researchDesignId.str(), {*this, answered});
}

}  // namespace client
