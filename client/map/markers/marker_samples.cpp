#include "client/app/samples.h"
#include "client/map/markers/playable_location_controller.h"
#include "client/map/markers/special_symbols.h"

namespace client {

void AddMarkerSamples(Samples& samples) {
    samples.Add("Markers over the map", [](engine::Object& parent, const SampleTexts&) {
        float height = 300;
        const auto show = [&](const char* symbol, const MarkerKind* kind) {
            for (const auto& [x, zoom] : {std::pair(120.f, 1.f), {240.f, .7f}}) {
                auto& floating = FloatingSignController::Make(parent, symbol);
                if (kind) floating.GetObject().FindInTree<PlayableLocationController>().front()->Dress(*kind);
                floating.Advance({x, height}, zoom, 1);
            }
            height -= 58;
        };
        for (const MarkerKind& kind : MarkerKinds()) show("PlaceSign", &kind);
        show(MapObjectSpecialSymbolManager::giveMissionSymbol, nullptr);
        show(MapObjectSpecialSymbolManager::missionInteractSymbol, nullptr);
    });
}

}  // namespace client
