#include "client/net/ads/watched_videos.h"

#include "api/economy/video_service.h"
#include "client/frame/rules.h"
#include "client/net/ads/ad_button.h"
#include "client/net/answer_handling.h"
#include "client/net/api_controller.h"
#include "client/net/data_controller.h"
#include "engine/app.h"
#include "model/user/user.h"

namespace client {

namespace {

engine::Settings& Settings() { return engine::App::Current().settings; }

// One setting for each video, with its purpose.
std::string NamesOf(const std::string& customer) { return "WatchedVideo " + customer + ' '; }

std::string PauseOf(const game::ZVUser& player, const std::string& purpose) {
    return "VideosEarnAgain " + player.userId.str() + ' ' + purpose;
}

// The server pays once for an id, however often it is told.
void Tell(const std::string& setting, const std::string& purpose) {
    DataController& data = *DataController::Instance();
    if (!data.BeginErrand(setting)) return;
    game::VideoWatchedRequest request;
    request.purpose = purpose;
    request.videoId = setting.substr(setting.rfind(' ') + 1);
    const auto told = [&data, setting, purpose, pause = PauseOf(*Rules().CurrentUser(), purpose)](
                          const game::VideoWatchedResponse& answer, ApiState state) {
        // Other servers hear of videos from those who sell them.
        const bool isUnknown = answer.httpStatus == 404, hasHeard = state != ApiState::HttpError || isUnknown;
        if (state != ApiState::Success && !isUnknown) answer_handling::ShowFailure(answer, state, AfterFailure::Reload);
        data.EndErrand(setting, hasHeard);
        if (!hasHeard) return;
        Settings().Remove(setting);
        // Refused: the day's last one was watched on another device. The login's reward has no such day.
        const bool isDaysLast = state == ApiState::Error && purpose != AdsPurpose::LoginDoubleReward;
        const game::UtcTime next =
            isDaysLast ? std::chrono::ceil<std::chrono::days>(data.UtcNow()) : answer.nextDate.Time();
        if (next > data.UtcNow()) Settings().SetText(pause, game::Date(next).str());
        Settings().Save();
    };
    APIController::Instance()->PrivateApiRoutine(api::videoWatched, request, WhileExists(data, told), [](auto&&) {});
}

}  // namespace

void WatchedVideos::Add(const std::string& customer, const std::string& purpose) {
    Settings().SetText(NamesOf(customer) + std::to_string(Rules().UtcNow().time_since_epoch().count()), purpose);
    Settings().Save();
}

void WatchedVideos::TellServer() {
    const std::string names = NamesOf(Rules().CurrentUser()->userId.str());
    const auto waiting = Settings().Texts();
    for (auto video = waiting.lower_bound(names); video != waiting.end() && video->first.starts_with(names); ++video)
        Tell(video->first, video->second);
}

bool WatchedVideos::MayEarn(const std::string& purpose) {
    const game::ZVUser* player = Rules().CurrentUser();
    return !player || Rules().UtcNow() >= game::Date(Settings().Text(PauseOf(*player, purpose))).Time();
}

}  // namespace client
