#include "client/property/sheet/collect_rent_button.h"

#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "design/formulas/formulas.h"

namespace client {

using namespace engine;

void CollectRentButton::Bind(Binder& binder) {
    GenericButton::Bind(binder);
    BIND(binder, rent, shine);
}

void CollectRentButton::Show(game::Ref<game::ZVDivision> division) {
    division_ = std::move(division);
    GetObject().SetActive(division_ != nullptr);
    ShowRent();
}

void CollectRentButton::SetBusy(bool isBusy) {
    isBusy_ = isBusy;
    ShowRent();
}

void CollectRentButton::ShowRent() {
    if (!division_) return;
    game::Ref<game::CostRewardObject> waiting;
    game::Formulas::RentalOf(Rules(), *division_, Rules().UtcNow(), waiting);
    const int64_t amount = waiting->allItems.empty() ? 0 : waiting->allItems.Get().front()->count;
    // The last collection of a lease also sees the tenant off, even if it brings nothing.
    const bool isFull = division_->HasTenant() && division_->IsRentalReachMaximum(Rules());
    const bool isReady = amount > 0 || isFull;

    UpdateButton(Translate(isReady ? "Collect" : "Collect rent"));
    SetSupplementaryText(
        isReady ? "" : Translate(division_->HasTenant() ? "Nothing has come in yet" : "Find a tenant first"));
    SetInteractable(isReady && !isBusy_);
    shine->SetActive(isFull && !isBusy_);
    rent->GetObject().SetActive(amount > 0);
    if (std::exchange(shown_, amount) != amount)
        rent->UpdateRewardsWithColor(GetRect().GetScreen().theme.GetButton("collectRent").colour, waiting->allItems);
}

Routine CollectRentButton::Tick() {
    for (;;) {
        co_await Seconds(0.5);
        ShowRent();
    }
}

}  // namespace client
