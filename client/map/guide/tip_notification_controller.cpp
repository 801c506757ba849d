#include "client/map/guide/tip_notification_controller.h"

#include "client/map/guide/tip_notification_view.h"
#include "client/net/current.h"
#include "engine/app.h"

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
    } else if (App::Current().services.videos.IsReady() && TutorialWouldAllow(TouchTargetType::Outside) &&
               !TipNotificationView::IgnoreAdRewards()) {
        view.SetPigState(Pig::Reward);
    } else if (notifications.empty() && view.PigState != Pig::Sleeping) {
        view.SetPigState(Pig::Sleeping);
    }
}

}  // namespace client
