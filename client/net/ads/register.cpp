#include "client/frame/module.h"
#include "client/net/ads/ad_button.h"
#include "client/net/ads/ad_manager.h"
#include "client/net/ads/placeholder_video.h"
#include "client/net/ads/watched_videos.h"

using namespace engine;

namespace client {

void AddAdSamples(Samples& samples);

namespace {

void RegisterComponents(Templates& templates) {
    templates.Register<AdButton>("AdButton");
    templates.Register<PlaceholderVideo>("PlaceholderVideo");
}

void JoinVideos(const GameSetup& game) {
    game.app.services.videos.play = PlaceholderVideo::Play;
    game.app.services.videos.watched = WatchedVideos::Add;
    game.app.services.videos.closed.Connect([] {
        if (const auto ads = AdManager::Instance()) ads->RequestRewardBasedVideo();  // the next one
    });
}

}  // namespace

Module AdsModule() { return {.components = RegisterComponents, .scenes = JoinVideos, .samples = {AddAdSamples}}; }

}  // namespace client
