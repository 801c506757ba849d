#include "client/map/guide/tip_notification_controller.h"

#include "client/map/guide/tip_notification_view.h"
#include "client/net/ads/ad_manager.h"
#include "client/net/current.h"

using namespace engine;

namespace client {

void TipNotificationController::Bind(Binder& binder) { BIND(binder, tipNotificationView); }

void TipNotificationController::Hold(bool isHeld) {
    if (isHeld_ == isHeld) return;
    isHeld_ = isHeld;
    TipNotificationView& view = *tipNotificationView;
    if (!isHeld || !view.IsOpen()) return;
    if (view.IsBusy) notifications.insert(*said_);
    view.Hide();
}

void TipNotificationController::OnUpdate(const Frame&) {
    using Pig = TipNotificationView::Pig;
    TipNotificationView& view = *tipNotificationView;
    const auto isOutdated = [](const TipNotification& tip) { return tip.IsOutdated && tip.IsOutdated(); };
    std::erase_if(notifications, isOutdated);
    if (view.IsBusy && view.IsOpen() && isOutdated(*said_)) view.Hide();
    if (view.IsBusy || isHeld_) return;
    if (!notifications.empty() && (!Delegate || Delegate->ShouldShowTipNotification())) {
        view.SetPigState(Pig::Alert);
        said_ = notifications.extract(notifications.begin()).value();
        view.Show(*said_);
    } else if (TutorialWouldAllow(TouchTargetType::Outside) && !TipNotificationView::IgnoreAdRewards() &&
               AdManager::Instance() && AdManager::Instance()->AdReady()) {
        view.SetPigState(Pig::Reward);
    } else if (notifications.empty() && view.PigState != Pig::Sleeping) {
        view.SetPigState(Pig::Sleeping);
    }
}

}  // namespace client
