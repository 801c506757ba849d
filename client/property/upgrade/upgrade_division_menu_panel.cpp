#include "client/property/upgrade/upgrade_division_menu_panel.h"

#include "base/texts.h"
#include "client/cells/property_alerts.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/analytics_manager.h"
#include "client/frame/rules.h"
#include "client/frame/text/formatting.h"
#include "client/frame/text/translate.h"
#include "client/frame/widgets/pages.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "client/property/tenants/eviction_alert.h"
#include "client/property/upgrade/upgrade_celebration.h"
#include "client/property/wishes/tenant_event_controller.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

struct ComboTip {
    std::string_view token;  // in the design's id
    UserHintType hint;
    const char *kind, *range;
};
constexpr ComboTip kComboTips[] = {
    {"apartment1", UserHintType::BuyMoreApartment, "apartment", "building"},
    {"house1", UserHintType::BuyMoreHouse, "house", "street"},
    {"cafe1", UserHintType::BuyMoreRestaurant, "restaurant", "suburb"},
    {"office1", UserHintType::BuyMoreOffice, "office", "vicinity"},
};

void LogUpgrade(const ZVBuildingDesign& design, const ZVDivision& room) {
    constexpr const char* kRarities[] = {"None", "Common", "Elite", "Unique", "Epic", "Hero", "Special", "Legendary"};
    const auto rarity = static_cast<std::size_t>(design.rarityType);
    AnalyticsManager::LogUpgradePropertyEvent(
        design.buildingDesignName.str(), kRarities[rarity < std::size(kRarities) ? rarity : 0],
        static_cast<float>(room.divisionSubLevel) * .1f + static_cast<float>(design.level));
}

// Of some designs a player may have one room only: the one before closes. Null if none does.
Ref<ZVDivision> RoomThatCloses(const ZVDivision& room, const ZVBuildingDesign& design) {
    const auto others = room.BuildingDesignSingletonCheck(Rules(), design, Rules().CurrentUserDivisions());
    return others.empty() ? nullptr : others.front();
}

// A paragraph for each loss.
std::string QuestionAbout(int64_t lostValue, bool losesTenant, const ZVDivision* closing) {
    std::string question;
    const auto add = [&](const std::string& loss) { question += (question.empty() ? "" : "\n\n") + loss; };
    if (lostValue > 0)
        add(Translate("What you have built here is lost: the room will be worth {0} less.",
                      "💵 " + ToFormattedString(lostValue)));
    const bool closesLet = closing && closing->HasTenant();
    if (closing)
        add(Translate(closesLet ? "You can have only one of these: your {0} closes, and its tenant has to leave."
                                : "You can have only one of these: your {0} closes.",
                      Translate(closing->BuildingDesign(Rules())->buildingDesignName)));
    if (losesTenant)
        add(
            Translate("You can't undertake upgrades while the tenant is still occupying the property. Do you want to "
                      "evict them?"));
    else if (closesLet) question += " " + Translate("Do you want to evict them?");
    return question;
}

bool CanPay(const Ref<CostRewardObject>& cost) { return Rules().CurrentUser()->HasEnoughResources(Rules(), cost); }

}  // namespace

// ---- The pages

void UpgradeDivisionPanelController::Bind(Binder& binder) {
    BaseScrollPanelController::Bind(binder);
    BIND(binder, pagingScroller);
}

std::vector<UpgradeDivisionCell*> UpgradeDivisionPanelController::Pages() const {
    std::vector<UpgradeDivisionCell*> pages;
    for (std::size_t i = 0; i < _data.size(); ++i) pages.push_back(allCells[i]->Find<UpgradeDivisionCell>());
    return pages;
}

void UpgradeDivisionPanelController::UpdateBuildingDesigns(bool wasUpgrade, bool preserveCurrentPage) {
    const int page = pagingScroller->ComputeCurrentPageIndex();
    const BuildingDesignRef shown = preserveCurrentPage && page < std::ssize(_data) ? _data[page] : nullptr;
    _data = DesignsForPager(*GetDivision());
    ReloadData();
    const auto pages = Pages();
    for (UpgradeDivisionCell* cell : pages) {
        cell->GetCurrentDivisionDelegate = [this] { return GetDivision(); };
        cell->CheckAvailability(!wasUpgrade);
    }
    if (wasUpgrade && !pages.empty()) pages.front()->PlayMajorUpgradeAni();
    const auto found = std::ranges::find(_data, shown);
    pagingScroller->ScrollToPage(found == _data.end() ? 1 : static_cast<int>(found - _data.begin()) + 1, true);
}

void UpgradeDivisionPanelController::RedrawPagesAtRest() {
    for (UpgradeDivisionCell* cell : Pages())
        if (cell->IsAtRest()) cell->CheckAvailability(true);
}

void UpgradeDivisionPanelController::CellClicked(BaseScrollCellController& cell) {
    auto* page = dynamic_cast<UpgradeDivisionCell*>(&cell);
    if (page && UpgradeCellClickedDelegate) UpgradeCellClickedDelegate(*page);
}

// ---- The panel

void UpgradeDivisionMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, upgradeDivisionPanelController);
}

void UpgradeDivisionMenuPanel::OnStart() {
    if (!ZvDivision || !CurrentPlayer()) return;
    const auto list = upgradeDivisionPanelController;
    steps_ = SubLevelSteps::Of(ZvDivision);
    steps_->takenBack = [list] {
        if (list) list->UpdateBuildingDesigns(false, true);
    };
    list->GetCurrentDivisionDelegate = [this] { return ZvDivision; };
    list->UpdateBuildingDesigns(false, false);
    list->UpgradeCellClickedDelegate = [this](UpgradeDivisionCell& cell) { BuildingDesignCellClicked(cell); };

    // A step, a truck or rent that comes in changes what the other pages would bring and cost.
    const auto redraw = [this, list] {
        if (IsIdle()) list->RedrawPagesAtRest();
    };
    tracker_.AddTracker(ZvDivision, redraw);
    tracker_.AddTracker(DataController::Instance()->CurrentUserRecord(), redraw);
    Run(tracker_.CheckEnumerator());
    TellTutorial(TutorialPlayerAction::TapOnUpgradeButton);
}

void UpgradeDivisionMenuPanel::CloseMenu() {
    if (steps_ && steps_->IsOpen())
        FinaliseSubLevelUpgrade([](bool success) {
            if (success && IsTutorialRunning()) MenuPanelController::CloseAllMenuPanels();
        });
    if (const auto steps = std::exchange(steps_, nullptr)) steps->isChangingDesign = false;
    MenuPanel::CloseMenu();
}

// It has gone with its scene, without being closed.
void UpgradeDivisionMenuPanel::OnDestroy() {
    if (steps_) steps_->DropUnsent();
}

void UpgradeDivisionMenuPanel::BuildingDesignCellClicked(UpgradeDivisionCell& thisCell) {
    if (!IsIdle()) return;
    if (!thisCell.HasEnoughAttributes()) return ShowRenovationAlert(thisCell);
    if (!CanPay(thisCell.UpgradeCost))
        return AlertController::ShowNotEnoughResourcesAlert(
            *thisCell.UpgradeCost,
            Translate("You don't have enough resources to upgrade! Come back once you have enough."));
    if (thisCell.IsSubLevelUpgrade) {
        steps_->Take();
        thisCell.CheckAvailability(false);
        return thisCell.PlaySubUpgradeAni();
    }
    const bool losesTenant = thisCell.IsSwitchDesign && ZvDivision->HasTenant();
    const auto closing = RoomThatCloses(*ZvDivision, *thisCell.BuildingDesign);
    if (closing && closing->IsInAuction())
        return AlertController::ShowBasicAlert(Translate("Sorry"),
                                               Translate("The one that you have is in an auction."));
    losesTenant || closing || thisCell.LostValue() > 0 ? AskForLosses(thisCell, losesTenant, closing)
                                                       : ChangeDesign(thisCell, thisCell.BuildingDesign, false);
}

void UpgradeDivisionMenuPanel::ShowRenovationAlert(const UpgradeDivisionCell& thisCell) {
    const Handle panel(this);
    RenovateSettings settings{
        .Division = ZvDivision,
        .FilterAttributeTypes = thisCell.RequirementFactor().GetRequiredAttributeTypes(Rules(), *ZvDivision),
        .RefreshRequestAction =
            WhileExists(*this, [this] { upgradeDivisionPanelController->UpdateBuildingDesigns(false, true); }),
        .PreProcessDelegate = [panel](SubLevelSteps::Done done) {
            panel ? panel->PreProcessItemEdited(std::move(done)) : done(true);
        }};
    AlertController::ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddDescriptionElement(alert,
                              Translate("This property is not available to upgrade. Would you like to renovate?"));
        AddAttributeElement(alert, Translate("You still need:"), ZvDivision, thisCell.RequirementFactor());
        AddRenovateActionElement(alert, std::move(settings), [&alert] { alert.DismissAlert(); });
        AddDismissActionElement(alert, Translate("Cancel"));
    });
}

void UpgradeDivisionMenuPanel::AskForLosses(Cell thisCell, bool losesTenant, const Ref<ZVDivision>& closing) {
    const bool closesLet = closing && closing->HasTenant(), evicts = losesTenant || closesLet;
    const auto cost = evicts ? Multiply(EvictionCost(), losesTenant + closesLet) : thisCell->UpgradeCost;
    const std::string change = Translate(thisCell->IsSwitchDesign ? "Switch" : "Upgrade");
    const auto all = std::make_shared<CostRewardObject>();
    all->Merge(*thisCell->UpgradeCost);
    if (evicts) all->Merge(*cost);
    // By the answer the page may show another design.
    const auto agree = WhileExists(*this, [this, thisCell, design = thisCell->BuildingDesign, all, evicts] {
        CanPay(all) ? ChangeDesign(thisCell, design, evicts) : AlertController::ShowNotEnoughResourcesAlert(*all);
    });
    AlertController::ShowOptionAlert([&](ZVAlertPanel& alert) {
        AddTexts(alert, evicts ? Translate("Evict Tenant") : change,
                 QuestionAbout(thisCell->LostValue(), losesTenant, closing.get()));
        AddCostRewardActionElement(alert, evicts ? Translate("Evict") : change, *cost, [agree, &alert] {
            agree();
            alert.DismissAlert();
        });
        AddDismissActionElement(alert, Translate("Cancel"));
    });
}

// ---- Requests

void UpgradeDivisionMenuPanel::SetProcessing(Cell thisCell, bool isProcessing) {
    if (steps_) steps_->isChangingDesign = isProcessing;
    thisCell->SetProcessing(isProcessing);
}

// Only after the steps, since the server asks for them.
void UpgradeDivisionMenuPanel::ChangeDesign(Cell thisCell, BuildingDesignRef design, bool evictTenant) {
    if (!IsIdle()) return;
    SetProcessing(thisCell, true);
    FinaliseSubLevelUpgrade([this, thisCell, design, evictTenant](bool success) {
        if (!success) return SetProcessing(thisCell, false);
        const auto change =
            WhileExists(*this, [=, this] { ProcessTransferBuildingDesign(thisCell, design, evictTenant); });
        // A new design begins without steps, and may ask for other things.
        const auto wishes = TenantEventController::instance;
        wishes ? wishes->ReportBefore(ZvDivision, change) : change();
    });
}

void UpgradeDivisionMenuPanel::FinaliseSubLevelUpgrade(SubLevelSteps::Done endAction) {
    steps_->Send(WhileExists(*this, std::move(endAction)));
}

void UpgradeDivisionMenuPanel::PreProcessItemEdited(SubLevelSteps::Done endHandler) {
    steps_ ? steps_->Send(std::move(endHandler)) : endHandler(true);
}

void UpgradeDivisionMenuPanel::ProcessTransferBuildingDesign(Cell thisCell, BuildingDesignRef design,
                                                             bool evictTenant) {
    const auto answered = [this, thisCell, design, isNext = IsNextInChain(*ZvDivision, *design)](bool success) {
        SetProcessing(thisCell, false);
        if (!success) return;
        UpgradeCompletionHandler(design, isNext);
        ShowCombosTip(*design);
    };
    APIController::Instance()->PlaceTransferBuildingDesign(ZvDivision, design->buildingDesignId.str(), evictTenant,
                                                           {*this, answered});
}

void UpgradeDivisionMenuPanel::UpgradeCompletionHandler(const BuildingDesignRef& design, bool wasNextDesign) {
    if (IsTutorialRunning()) return MenuPanelController::CloseAllMenuPanels();
    upgradeDivisionPanelController->UpdateBuildingDesigns(true, false);
    LogUpgrade(*design, *ZvDivision);
    if (wasNextDesign && IsShown()) UpgradeAnimateViewPanelController::OpenFor(*design);
}

void UpgradeDivisionMenuPanel::ShowCombosTip(const ZVBuildingDesign& design) {
    TutorialInterface* tutorial = TutorialInterface::Current();
    const std::string id = Lowered(design.buildingDesignId);
    for (const auto& [token, hint, kind, range] : kComboTips) {
        if (!tutorial || id.find(token) == std::string::npos || CurrentPlayer()->IsHintFinished(hint)) continue;
        return tutorial->ShowHint(
            {Translate("Congrats on purchasing your first {0} in the area", Translate(kind)),
             Translate("Try buying more in the same {0}, and maximise your returns!", Translate(range))},
            hint, TutorialGuideAction::None);
    }
}

}  // namespace client
