#include "client/map/guide/tip_notification_controller.h"

#include "client/map/guide/tip_notification_view.h"
#include "client/net/ads/ad_manager.h"
#include "client/net/current.h"

using namespace engine;

namespace client {

void TipNotificationController::Bind(Binder& binder) { BIND(binder, tipNotificationView); }

void TipNotificationController::OnUpdate(const Frame&) {
    using Pig = TipNotificationView::Pig;
    TipNotificationView& view = *tipNotificationView;
    if (view.IsBusy) return;
    if (!notifications.empty() && (!Delegate || Delegate->ShouldShowTipNotification())) {
        view.SetPigState(Pig::Alert);
        view.Show(notifications.extract(notifications.begin()).value());
    } else if (TutorialWouldAllow(TouchTargetType::Outside) && !TipNotificationView::IgnoreAdRewards() &&
               AdManager::Instance() && AdManager::Instance()->AdReady()) {
        view.SetPigState(Pig::Reward);
    } else if (notifications.empty() && view.PigState != Pig::Sleeping) {
        view.SetPigState(Pig::Sleeping);
    }
}

}  // namespace client
