#include "client/property/tenants/tenant_application_menu_panel.h"

#include "base/game_time.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/analytics_manager.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/open_panel.h"
#include "client/frame/text/translate.h"
#include "client/map/guide/main_scene_guide_manager.h"
#include "client/net/api_controller.h"
#include "client/net/data_controller.h"
#include "client/net/tutorial.h"
#include "client/property/tenants/eviction_alert.h"
#include "design/config/default_config.h"
#include "design/config/player_defaults.h"
#include "design/formulas/formulas.h"
#include "model/division/division_applicants.h"
#include "model/others/social.h"
#include "model/user/user.h"
#include "model/user/user_audits.h"
#include "model/user/user_side_tables.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

const DataController& Store() { return *DataController::Instance(); }

int32_t TenantSeed() {
    const auto& today = Store().CurrentUser()->dailyResetData;
    return today ? today->tenantSeed : 0;
}

std::vector<Text> TenantsInUse() {
    const ZVUserTenant* tenants = Store().UserTenant();
    return tenants ? tenants->InUseTenantDesignIds(Store()) : std::vector<Text>();
}

double SecondsOfToday() {
    const UtcTime now = Store().UtcNow();
    return std::chrono::duration<double>(now - std::chrono::floor<std::chrono::days>(now)).count();
}

}  // namespace

// ---- The list

void TenantScrollPanelController::Bind(Binder& binder) {
    BaseScrollPanelController::Bind(binder);
    BIND(binder, updatingIndicator);
}

void TenantScrollPanelController::ShowLoadingState() {
    ++loads_;
    seed_.reset();
    updatingIndicator->GetObject().SetActive(true);
    updatingIndicator->EmptyString =
        Translate("No tenant applications found.") + "\n" + Translate("Maybe try switching to another building type.");
    updatingIndicator->ReloadPressedAction = [this] { QueryTenantCandidates(); };
    updatingIndicator->SetState(UpdatingIndicator::State::Loading);
    ClearAllCells();
}

void TenantScrollPanelController::QueryTenantCandidates() {
    ShowLoadingState();
    if (Store().IsTutorialRunning()) {
        List<Text> ids = Empty;
        ids.Edit().push_back(Store().Config().userDefault->tutorialTenantDesignId);
        TenantsReloaded(ids);
        return TutorialInterface::Current()->TutorialActionIn(TutorialPlayerAction::TapOnSelectTenantButton);
    }
    if (division->TenantDesign(Store())) return DisplayTenants({division});
    ShowApplicants();
}

void TenantScrollPanelController::RefreshTenantCandidates(std::function<void()> completion) {
    ShowLoadingState();
    APIController::Instance()->RefreshTenants({*this, [this, completion](auto, auto, bool, int) {
                                                   ShowApplicants();
                                                   completion();
                                               }});
}

bool TenantScrollPanelController::AreOfYesterday() const { return seed_ && seed_ != TenantSeed(); }

void TenantScrollPanelController::ShowApplicants() {
    seed_ = TenantSeed();
    List<Text> ids = Empty;
    for (const auto& design : division->GenerateNewNpcApplicants(Store(), TenantSeed(), TenantsInUse(),
                                                                 ZVTenantDesign::NpcTenantDesigns(Store())))
        ids.Edit().push_back(design->tenantDesignId);
    TenantsReloaded(ids);
}

void TenantScrollPanelController::TenantsReloaded(const List<Text>& tenantDesignIds) {
    if (tenantDesignIds.empty()) return DisplayTenants({});
    std::vector<Ref<const ITenant>> entries;
    for (const auto& design : ZVTenantDesign::FilterTenantApplications(Store(), tenantDesignIds))
        entries.push_back(design);
    FindFriendTenant([this, entries, load = loads_](Friend applicant) mutable {
        if (load != loads_) return;  // others have been asked for since
        if (applicant) entries.push_back(applicant);
        DisplayTenants(entries);
    });
}

void TenantScrollPanelController::FindFriendTenant(std::function<void(Friend)> completion) {
    const auto& friendships = Store().Friendships().All();
    const Text userId = friendships.empty()
                            ? Text()
                            : division->GenerateNewFriendTenantUserId(TenantSeed(), friendships, TenantsInUse());
    if (userId.empty()) return completion(nullptr);
    const auto fetched = [this, completion](const Ref<ZVUser>& user, auto, bool success, int) {
        if (!success || !user) return completion(nullptr);
        const auto design = division->GenerateNewFriendApplicants(Store(), TenantSeed(), TenantsInUse(), *user,
                                                                  ZVTenantDesign::FriendTenantDesigns(Store()));
        if (!design) return completion(nullptr);
        const auto applicant = std::make_shared<ZVFriendTenantDesign>();
        applicant->CopyFrom(*design);
        applicant->stickedFriendUser = user;
        completion(applicant);
    };
    APIController::Instance()->FetchUserPortalData(userId.str(), {*this, fetched});
}

void TenantScrollPanelController::DisplayTenants(std::vector<Ref<const ITenant>> entries) {
    data = std::move(entries);
    updatingIndicator->SetState(UpdatingIndicator::State::EmptyData);
    updatingIndicator->GetObject().SetActive(data.empty());
    ReloadData();
    UpdateRentalFee();
}

void TenantScrollPanelController::UpdateRentalFee() {
    for (auto* cell : contentContainer->FindInTree<TenantCandidateCellController>()) cell->UpdateRent(*division);
}

void TenantScrollPanelController::CellClicked(BaseScrollCellController& cell) {
    if (auto* tenant = dynamic_cast<TenantCandidateCellController*>(&cell))
        tenant->IsInUse() ? AskToEvict() : Assign(*tenant);
}

void TenantScrollPanelController::Assign(TenantCandidateCellController& cell) {
    cell.acceptButton->SetInteractable(false);
    GetRect().interactable = false;
    const auto answered = [this, button = cell.acceptButton, design = cell.TenantDesign](auto, bool success, int) {
        if (button) button->SetInteractable(true);
        GetRect().interactable = true;
        if (!success) return;
        AnalyticsManager::LogAssignTenant();
        tenantSelected.Raise();
        if (Store().IsTutorialRunning()) {
            MenuPanelController::CloseAllMenuPanels();
            TutorialInterface::Current()->TutorialActionIn(TutorialPlayerAction::TapOnFirstTenant);
        }
        design->soundAssetDesignId.empty() ? SoundManager::PlayConfirmTenantSound()
                                           : SoundManager::PlaySoundById(design->soundAssetDesignId);
    };
    const auto* applicant = dynamic_cast<const ZVFriendTenantDesign*>(cell.TenantDesign.get());
    APIController::Instance()->AssignTenantToDivision(division, cell.TenantDesign->tenantDesignId.str(),
                                                      applicant ? applicant->stickedFriendUser->userId.str() : "",
                                                      {*this, answered});
    TellGuides();
}

void TenantScrollPanelController::AskToEvict() {
    const auto cost = EvictionCost();
    const std::string price = cost->HasItems() ? cost->ToString(Store()) : Translate("free");
    ShowEvictionAlert(Translate("Do you want to evict the tenant for {0}?", price), [list = Handle(this)](bool agrees) {
        if (list && agrees) list->Evict();
    });
}

void TenantScrollPanelController::Evict() {
    GetRect().interactable = false;
    APIController::Instance()->EvictTenant(division->divisionId.str(), {*this, [this](auto, bool, int) {
                                                                            GetRect().interactable = true;
                                                                            tenantSelected.Raise();
                                                                        }});
}

// ---- The panel

void TenantApplicationMenuPanel::OpenFor(Ref<ZVDivision> division) {
    auto* panel = OpenPanel<TenantApplicationMenuPanel>("TenantApplicationMenuPanel");
    if (!panel) return;
    panel->Init(division);
    SoundManager::PlayTenantsPageSound();
}

void TenantApplicationMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, tenantScrollPanelController, reloadCostRewardCellController, reloadTimerContainer, panelTitleText,
         reloadTimer, reloadButton, countdown_, nobodyElse_, &TenantApplicationMenuPanel::ManualReloadClicked,
         &TenantApplicationMenuPanel::InfoButtonClicked);
}

void TenantApplicationMenuPanel::OnCreate() {
    MenuPanel::OnCreate();
    tenantScrollPanelController->tenantSelected.Connect(*this, [this] {
        if (IsShown()) HandleClose();
    });
}

void TenantApplicationMenuPanel::Init(Ref<ZVDivision> room) {
    tenantScrollPanelController->division = division = std::move(room);
    lastTotalSeconds = SecondsOfToday();
    ReloadUI();
}

// Each UTC day brings a new seed, and so new applicants.
void TenantApplicationMenuPanel::OnUpdate(const Frame& frame) {
    MenuPanel::OnUpdate(frame);
    if (!division) return;
    const double seconds = SecondsOfToday();
    constexpr double kClockCorrection = 60;  // game time may step back a little when the server sets it right
    const bool isNewDay = std::exchange(lastTotalSeconds, seconds) > seconds + kClockCorrection;
    if (isNewDay || tenantScrollPanelController->AreOfYesterday()) return ReloadUI();
    reloadTimer->SetText(
        base::DateTimeHelper::ToReadableDateString(Formulas::SecondsOfDay - seconds, false, true, true));
}

void TenantApplicationMenuPanel::ReloadUI() {
    UpdateUI();
    tenantScrollPanelController->QueryTenantCandidates();
}

void TenantApplicationMenuPanel::UpdateUI() {
    const auto tenant = division->TenantDesign(Store());
    reloadTimerContainer->SetActive(!tenant);
    panelTitleText->SetText(tenant ? "Current Tenant" : "Tenant Applications");
    if (tenant) SoundManager::PlaySoundById(tenant->soundAssetDesignId);
    const auto cost = Store().Config().tenantSetting->RefreshApplicantListCostObject(Store());
    if (cost) reloadCostRewardCellController->UpdateRewards(cost->allItems, {.showAffordState = true});
    const bool hasOthers = tenant || HasOtherApplicants(Store(), *division, Store().Friendships().All());
    countdown_->SetActive(hasOthers);  // the next day would bring nobody else either
    reloadButton->GetObject().SetActive(hasOthers);
    nobodyElse_->GetObject().SetActive(!hasOthers);
    reloadButton->SetInteractable(!cost || Store().CurrentUser()->HasEnoughResources(Store(), cost));
}

void TenantApplicationMenuPanel::ManualReloadClicked() {
    reloadButton->SetInteractable(false);
    GetRect().GetScreen().Renew(reloadButton->GetObject());  // soon it sends other applicants away
    tenantScrollPanelController->RefreshTenantCandidates([this] { UpdateUI(); });
}

void TenantApplicationMenuPanel::InfoButtonClicked() {
    AlertController::ShowBasicAlert(Translate("Tenant Applications"),
                                    Translate("Tenant applications are shown on this list. Pick a tenant from the list "
                                              "to rent the property to. New tenant applications daily."));
}

}  // namespace client
