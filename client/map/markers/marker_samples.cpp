#include "client/app/samples.h"
#include "client/map/markers/special_symbols.h"
#include "client/map/places/sign_views.h"

namespace client {

void AddMarkerSamples(Samples& samples) {
    samples.Add("Markers over the map", [](engine::Object& parent, const SampleTexts&) {
        using Symbols = MapObjectSpecialSymbolManager;
        float height = 330;
        for (const char* symbol :
             {Symbols::storeSign, Symbols::bankSign, Symbols::outfitSign, Symbols::cosmeticStoreSign,
              Symbols::giveMissionSymbol, Symbols::missionInteractSymbol}) {
            for (const auto& [x, zoom] : {std::pair(120.f, 1.f), {240.f, .7f}})
                FloatingSignController::Make(parent, symbol).Advance({x, height}, zoom, 1);
            height -= 62;
        }
    });
}

}  // namespace client
