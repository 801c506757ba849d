#include "client/net/ads/watched_videos.h"

#include "api/economy/video_service.h"
#include "client/frame/rules.h"
#include "client/net/api_controller.h"
#include "client/net/data_controller.h"
#include "engine/app.h"
#include "model/user/user.h"

namespace client {

namespace {

constexpr double kPause = 30;  // seconds between two tries

engine::Settings& Settings() { return engine::App::Current().settings; }

// One setting for each video, with its purpose.
std::string NamesOf(const std::string& customer) { return "WatchedVideo " + customer + ' '; }

int Today() {
    return static_cast<int>(std::chrono::floor<std::chrono::days>(Rules().UtcNow()).time_since_epoch().count());
}
std::string LastDayOf(const std::string& purpose) {
    const game::ZVUser* player = Rules().CurrentUser();
    return "LastVideo " + (player ? player->userId.str() : "") + ' ' + purpose;
}

}  // namespace

void WatchedVideos::Add(const std::string& customer, const std::string& purpose) {
    Settings().SetText(NamesOf(customer) + std::to_string(Rules().UtcNow().time_since_epoch().count()), purpose);
    Settings().Save();
}

bool WatchedVideos::DoMoreEarn(const std::string& purpose) { return Settings().Int(LastDayOf(purpose)) != Today(); }

void WatchedVideos::OnUpdate(const engine::Frame& frame) {
    const auto api = APIController::Instance();
    const game::ZVUser* player = Rules().CurrentUser();
    if (frame.realNow < notBefore_ || !player || player->userId.empty() || !api || api->failureAlerts.IsShown()) return;
    notBefore_ = frame.realNow + 1;
    const std::string names = NamesOf(player->userId.str());
    const auto waiting = Settings().Texts();
    const auto first = waiting.lower_bound(names);
    if (first != waiting.end() && first->first.starts_with(names)) Tell(first->first, first->second);
}

void WatchedVideos::Tell(const std::string& setting, const std::string& purpose) {
    notBefore_ += kPause;
    game::VideoWatchedRequest request;
    request.purpose = purpose;
    request.videoId = setting.substr(setting.rfind(' ') + 1);
    const auto told = [this, setting, purpose](const game::VideoWatchedResponse& answer, ApiState state) {
        if (state == ApiState::HttpError) return;
        notBefore_ = 0;
        Settings().Remove(setting);
        if (answer.isLastToday) Settings().SetInt(LastDayOf(purpose), Today());
        Settings().Save();
    };
    APIController::Instance()->PrivateApiRoutine(api::videoWatched, request, WhileExists(*this, told));
}

}  // namespace client
