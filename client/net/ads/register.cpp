#include "api/video_service.h"
#include "client/frame/module.h"
#include "client/net/ads/ad_button.h"
#include "client/net/ads/ad_manager.h"
#include "client/net/ads/placeholder_video.h"
#include "client/net/api_controller.h"

using namespace engine;

namespace client {

void AddAdSamples(Samples& samples);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<AdButton>("AdButton");
    templates.Register<PlaceholderVideo>("PlaceholderVideo");
}

// In the place of those who sell videos. They know the player by the session.
void TellServer(const std::string&, const std::string& purpose) {
    game::VideoWatchedRequest request;
    request.purpose = purpose;
    if (const auto api = APIController::Instance()) api->PrivateApiRoutine(api::videoWatched, request);
}

void JoinVideos(const GameSetup& game) {
    game.app.services.videos.play = PlaceholderVideo::Play;
    game.app.services.videos.watched = TellServer;
    game.app.services.videos.closed.Connect([] {
        if (const auto ads = AdManager::Instance()) ads->RequestRewardBasedVideo();  // the next one
    });
}

}  // namespace

Module AdsModule() { return {.components = RegisterComponents, .scenes = JoinVideos, .samples = {AddAdSamples}}; }

}  // namespace client
