#include "client/net/answer_handling.h"

#include "client/frame/text/translate.h"
#include "model/division/tenants.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace client::answer_handling {

void ShowFailure(const game::ApiResponseBase& answer, ApiState state, AfterFailure afterLostLine) {
    APIController& api = *APIController::Instance();
    if (state != ApiState::HttpError) return api.ShowFailure(answer);
    const std::string text = Translate("A network error occurred, please check your internet connection.");
    api.ShowFailure(*game::ApiResponseBase::ErrorResponse(text), afterLostLine);
}

void ChangeUser(const std::function<void(game::ZVUser&)>& change) {
    game::ZVUser* user = Data().CurrentUser();
    if (!user) return;
    change(*user);
    ++user->ModelVersion;
}

void ChangeUserField(std::string_view name, const std::function<void(game::ZVUser&)>& change) {
    if (Data().answers.IsNews("field", name)) ChangeUser(change);
}

void TakeTenant(const game::Ref<game::ZVSingleUserTenant>& tenant) {
    game::ZVUserTenant* tenants = Data().UserTenant();
    if (tenants && tenant && Data().answers.IsNews("tenant", tenant->tenantDesignId)) tenants->CreateOrUpdate(*tenant);
}

void RememberInterest() {
    ChangeUser([](game::ZVUser& user) { user.lastInterestCollectDate = Data().UtcNow(); });
}

void TakeBoosts(const game::List<game::DivisionBoostedModifierUpdate>& updates) {
    if (updates.empty()) return;
    Data().NewDataReceived(updates);
    Data().boostsUpdatedDelegate.Raise(updates);
}

bool Divert(std::optional<game::TutorialPhase> phase, const game::ApiRequestBase& request,
            std::function<void(bool success)> done) {
    TutorialInterface* tutorial = TutorialInterface::Current();
    const auto current = tutorial ? tutorial->CurrentPhase() : std::nullopt;
    if (!current || (phase && phase != current)) return false;
    tutorial->UpdateTutorialPhase(ToJson(request, game::Absent::AsNull), std::move(done), false);
    return true;
}

}  // namespace client::answer_handling
