#include "client/cells/rewards/gift_box.h"

#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/component_extensions.h"

namespace client {

using namespace engine;

namespace {
constexpr const char* kGreeting = "I've left some gifts for you!";
}

void GiftBoxUIController::Bind(Binder& binder) {
    BIND(binder, boxAnimator_, lidAnimator_, anchorPointReward_, &GiftBoxUIController::PlayCollectResourcesEffect,
         &GiftBoxUIController::ShutLid);
}

// Hiding has ended the routine. The animation goes on by itself: begun anew, it would let the rewards fly twice.
void GiftBoxUIController::OnEnable() {
    if (state_ == GiftState::Opening) Run(Thank());
}

void GiftBoxUIController::LiftLid() {
    lidAnimator_->SetEnabled(false);
    lidAnimator_->GetRect().turn = 0;
    boxAnimator_->Trigger(STATE_OPEN);
}

void GiftBoxUIController::OpenBoxWithTenantAvatar(game::Ref<const game::ZVTenantDesign> tenantDesign,
                                                  game::Ref<const game::ZVDivision> division, Rewards rewards,
                                                  float delay, Object* keeper) {
    LiftLid();
    if (keeper && rewards) {
        rewards_ = rewards;
        state_ = GiftState::Opened;
        return Later(*keeper, delay, [=] { ShowThanks(tenantDesign.get(), division.get(), *rewards); });
    }
    tenantDesign_ = std::move(tenantDesign);
    division_ = std::move(division);
    rewards_ = std::move(rewards);
    delay_ = delay;
    state_ = GiftState::Opening;
    if (GetObject().IsActiveInTree()) Run(Thank());
}

Routine GiftBoxUIController::Thank() {
    const auto tenant = tenantDesign_;
    const auto division = division_;
    const Rewards rewards = rewards_;
    co_await Seconds(delay_);
    if (rewards) ShowThanks(tenant.get(), division.get(), *rewards);
    state_ = GiftState::Opened;
}

void GiftBoxUIController::ShowThanks(const game::ZVTenantDesign* tenant, const game::ZVDivision* division,
                                     const game::CostRewardObject& rewards) {
    if (!tenant || !division) return AlertController::ShowRewardAlert(rewards, kGreeting);
    const std::string thanks = tenant->thankYouMessage.empty() ? kGreeting : tenant->thankYouMessage.str();
    AlertController::ShowTetantRewardAlert(*tenant, *division, rewards, thanks);
}

void GiftBoxUIController::OpenBox(Rewards rewards, float delay) {
    LiftLid();
    rewards_ = rewards;
    Run(ShowPlainAlert(std::move(rewards), delay));
}

Routine GiftBoxUIController::ShowPlainAlert(Rewards rewards, float delay) {
    co_await Seconds(delay);
    if (rewards) AlertController::ShowRewardAlert(*rewards, kGreeting);
}

void GiftBoxUIController::PlayCollectResourcesEffect() {
    if (rewards_) rewardsReleased.Raise(*anchorPointReward_->GetRect(), *rewards_);
}

}  // namespace client
