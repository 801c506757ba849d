#include "client/map/guide/tip_notification.h"

namespace client {

namespace {

constexpr float kShort = 5, kLong = 10;  // seconds

}  // namespace

TipNotification::TipNotification(std::string message, TipNotificationType type, int overridePriority,
                                 int overrideShowDuration)
    : NotificationMessage(std::move(message)),
      NotificationType(type),
      Priority(overridePriority >= 0 ? overridePriority : GetPriority(type)),
      ShowDuration(overrideShowDuration >= 0 ? static_cast<float>(overrideShowDuration) : GetDuration(type)) {}

TipNotification::TipNotification(std::string message, TipNotificationType type, int overridePriority,
                                 int overrideShowDuration, std::vector<TipNotificationAction> actions)
    : TipNotification(std::move(message), type, overridePriority, overrideShowDuration) {
    Actions = std::move(actions);
    if (!Actions.empty()) ShowDuration = kLong;
}

TipNotification::TipNotification(std::string message, TipNotificationType type, int overridePriority,
                                 int overrideShowDuration, std::vector<TipNotificationProgressAction> progressActions)
    : TipNotification(std::move(message), type, overridePriority, overrideShowDuration) {
    ProgressActions = std::move(progressActions);
    if (!ProgressActions.empty()) ShowDuration = kLong;
}

int TipNotification::GetPriority(TipNotificationType type) {
    return type == TipNotificationType::Account ? 2 : type == TipNotificationType::Tenant ? 1 : 0;
}

float TipNotification::GetDuration(TipNotificationType type) {
    return type == TipNotificationType::Account ? kLong : kShort;
}

}  // namespace client
