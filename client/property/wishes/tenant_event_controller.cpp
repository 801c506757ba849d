#include "client/property/wishes/tenant_event_controller.h"

#include <algorithm>

#include "api/property/division_service.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/map/guide/tip_notification_controller.h"
#include "client/map/hud/main_scene_ui_controller.h"
#include "client/map/main_scene_controller.h"
#include "client/net/answer_handling.h"
#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "client/property/upgrade/sub_level_steps.h"
#include "design/config/default_config.h"
#include "design/config/player_defaults.h"
#include "model/division/tenants.h"
#include "model/user/user_side_tables.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

constexpr int kMostRoomsWithEvents = 4;
constexpr double kFirstPause = 30;  // seconds after a report has failed; each further failure doubles it

bool HasLeft(const ZVDivision& division) { return division.tenantLeavingDate.Time() < Rules().UtcNow(); }
bool HasEvent(const Ref<ZVDivision>& division) { return !division->ongoingTenantEventDesignIds.empty(); }
std::string KeyOf(const ZVDivision& division, const Text& eventId) {
    return division.divisionId.str() + ' ' + eventId.str();
}

// One chance in so many. Newcomers get wishes more often, and each tenant has fewer with time.
int32_t Odds(const ZVDivision& division, bool isEligible) {
    const auto finished = static_cast<int32_t>(division.currentTenantFinishedEvents.size());
    const int32_t level = std::max(CurrentPlayer()->Level(), 1);
    return level < 10 && isEligible ? (finished * 10 + 4) * level : finished * 600 + 60;
}

Handle<TipNotificationController> Tips() {
    const auto hud = MainSceneUIController::instance;
    return hud ? hud->tipNotificationController : Handle<TipNotificationController>();
}

void Say(const ZVDivision& division, const Text& saying) {
    const auto tenant = division.TenantDesign(Rules());
    if (!tenant || !Tips()) return;
    TipNotification tip(Translate(tenant->tenantDesignName) + " : " + Translate(saying), TipNotificationType::Tenant, 1,
                        5);
    tip.IsOutdated = [room = division.divisionId, lodger = division.tenantDesignId] {
        const auto now = DataController::Instance()->FindDivision(room);
        return !now || now->tenantDesignId != lodger;
    };
    Tips()->ShowNotification(std::move(tip));
}

// A newer record of the room may have come first, so each of these three checks what is there.
void Begin(ZVDivision& division, const Text& eventId) {
    if (std::ranges::count(division.ongoingTenantEventDesignIds, eventId)) return;
    division.ongoingTenantEventDesignIds.Edit().push_back(eventId);
    ++division.ModelVersion;
}

void End(ZVDivision& division, const Text& eventId) {
    if (!std::ranges::count(division.ongoingTenantEventDesignIds, eventId)) return;
    std::erase(division.ongoingTenantEventDesignIds.Edit(), eventId);
    ++division.ModelVersion;
}

void RecordFinished(ZVDivision& division, const Text& eventId) {
    End(division, eventId);
    const auto& known = division.currentTenantFinishedEvents;
    if (!known.empty() && known.Get().back()->tenantEventDesignId == eventId) return;
    const auto finished = std::make_shared<ZVFinishedTenantEvent>();
    finished->tenantEventDesignId = eventId;
    finished->finishedDate = Rules().UtcNow();
    division.currentTenantFinishedEvents.Edit().push_back(finished);
    ++division.ModelVersion;
}

bool IsMet(const ZVTenantEventDesign& event, const ZVDivision& division) {
    return event.tenantEventType != TenantEventType::MissionEvent && event.tenantDivisionEventDesign &&
           division.IsMeetRequirement(Rules(), event.tenantDivisionEventDesign->divisionTargetRequirementString,
                                      CurrentPlayer());
}

// While the player reads of one failure, no request of ours adds the next.
bool MaySend() { return CurrentPlayer() && !APIController::Instance()->failureAlerts.IsShown(); }

}  // namespace

void TenantEventController::OnStart() {
    const auto scene = MainSceneController::instance;
    if (!scene) return;
    scene->TimeTicked.Connect(*this, [this] { TimeTick(); });
    scene->TenantEventDue.Connect(*this, [this] { CheckForTenantEvent(); });
}

// ---- A wish is met

void TenantEventController::CheckAllActivatingEventDesign() {
    if (!MaySend()) return;
    for (const Division& division : Rules().CurrentUserDivisions())
        if (!SubLevelSteps::IsUnsettled(division)) ReportMetWish(division);
}

bool TenantEventController::ReportMetWish(const Division& division) {
    const auto tenant = HasEvent(division) && !HasLeft(*division) ? division->TenantDesign(Rules()) : nullptr;
    if (!tenant) return false;
    for (const Text& id : division->ongoingTenantEventDesignIds) {
        const auto event = tenant->FindTenantEventDesignById(Rules(), id);
        if (!event || !IsMet(*event, *division) || !MayReport(KeyOf(*division, id))) continue;
        SendFinishedEvent(event, division);
        return true;
    }
    return false;
}

void TenantEventController::ReportBefore(const Division& division, std::function<void()> next) {
    while (MaySend() && !IsTutorialRunning() && ReportMetWish(division)) continue;
    Run(WhenAnswered(KeyOf(*division, ""), std::move(next)));
}

Routine TenantEventController::WhenAnswered(std::string room, std::function<void()> next) {
    const auto isUnderWay = [&](const auto& report) {
        return report.second.isUnderWay && report.first.starts_with(room);
    };
    while (std::ranges::any_of(reports_, isUnderWay)) co_await NextFrame{};
    next();
}

bool TenantEventController::MayReport(const std::string& key) const {
    const auto report = reports_.find(key);
    return report == reports_.end() ||
           (!report->second.isUnderWay && GetWorld().GetFrame().now >= report->second.notBefore);
}

void TenantEventController::SendFinishedEvent(const Ref<const ZVTenantEventDesign>& event, const Division& division) {
    const Text& id = event->tenantEventDesignId;
    const std::string key = KeyOf(*division, id);
    reports_[key].isUnderWay = true;
    End(*division, id);

    // The room hears of it also when the player has left the map meanwhile.
    const auto answered = [events = Handle(*this), event, division, key, tenant = division->tenantDesignId](
                              const auto&, ApiState state) {
        const bool isSameTenant = division->tenantDesignId == tenant;
        if (state != ApiState::Success && isSameTenant) {
            if (events) events->Postpone(key);
            return Begin(*division, event->tenantEventDesignId);
        }
        if (events) events->reports_.erase(key);
        if (!isSameTenant) return;
        Say(*division, event->tenantDivisionEventDesign->completePopupSaying);
        DataController::Instance()->Change(
            division, [id = event->tenantEventDesignId](ZVDivision& room) { RecordFinished(room, id); });
    };
    CompleteTenantEventRequest request;
    request.divisionId = division->divisionId;
    request.eventDesignid = id;
    APIController::Instance()->PrivateApiRoutine(api::completeTenantEvent, request, answered);
}

void TenantEventController::Postpone(const std::string& key) {
    Report& report = reports_[key];
    report.isUnderWay = false;
    report.notBefore = GetWorld().GetFrame().now + kFirstPause * std::exp2(report.failures++);
}

// ---- A wish begins

void TenantEventController::CheckSendEventRequest() {
    if (!MaySend()) return;
    const auto divisions = Rules().CurrentUserDivisions();
    if (std::ranges::count_if(divisions, HasEvent) > kMostRoomsWithEvents) return;
    for (const Division& division : divisions) {
        if (HasLeft(*division)) continue;
        // The tutorial's tenant never misses.
        const bool isEligible =
            division->HasTenant() && division->tenantDesignId != Rules().Config().userDefault->tutorialTenantDesignId;
        if (draw(Odds(*division, isEligible)) > 0 && isEligible) return;
        if (!HasEvent(division) && division->TenantDesign(Rules())) SendTryGetEventRequest(division);
    }
}

void TenantEventController::SendTryGetEventRequest(const Division& division) {
    if (!asking_.insert(division->divisionId.str()).second) return;
    const auto answered = [events = Handle(*this), division, tenant = division->tenantDesignId](const auto& answer,
                                                                                                ApiState state) {
        if (events) events->asking_.erase(division->divisionId.str());
        if (state == ApiState::Success && division->tenantDesignId == tenant) TakeEvent(answer, division);
    };
    TryGetTenantEventRequest request;
    request.divisionId = division->divisionId;
    APIController::Instance()->PrivateApiRoutine(api::tryGetTenantEvent, request, answered);
}

void TenantEventController::TakeEvent(const TryGetTenantEventResponse& answer, const Division& division) {
    const auto change = [&division, id = answer.tenantEventDesignId](auto make) {
        DataController::Instance()->Change(division, [id, make](ZVDivision& room) { make(room, id); });
    };
    if (answer.tenantEventType == TenantEventType::MissionEvent) return change(Begin);
    const auto wish = answer.tenantEventType == TenantEventType::DivisionEvent ? answer.DivisionEventDetail() : nullptr;
    if (!wish || wish->tenantEventTitle.empty()) return;
    Say(*division, answer.isFinished ? wish->completePopupSaying : wish->startPopupSaying);
    if (!answer.isFinished) return change(Begin);
    change(RecordFinished);
    answer_handling::TakeTenant(answer.singleUserTenant);
}

}  // namespace client
