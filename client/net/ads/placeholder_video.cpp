#include "client/net/ads/placeholder_video.h"

#include "client/frame/alerts/standard_alerts.h"

namespace client {

void PlaceholderVideo::Play(std::function<void(bool)> ended) {
    AlertController::Instance().ShowAlert<PlaceholderVideo>("PlaceholderVideo", [&](PlaceholderVideo& video) {
        video.isOver_ = false;
        video.CloseAction = [&video, ended = std::move(ended)] { ended(video.isOver_); };
    });
}

void PlaceholderVideo::End() {
    isOver_ = true;
    HideAlert();
}

void PlaceholderVideo::Bind(engine::Binder& binder) {
    Alert::Bind(binder);
    BIND(binder, &PlaceholderVideo::End);
}

}  // namespace client
