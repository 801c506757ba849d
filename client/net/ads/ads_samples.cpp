#include "client/app/samples.h"
#include "client/net/ads/placeholder_video.h"

namespace client {

void AddAdSamples(Samples& samples) {
    samples.Add("Placeholder video", [](engine::Object&, const SampleTexts&) { PlaceholderVideo::Play([](bool) {}); });
}

}  // namespace client
