#include "client/app/samples.h"
#include "client/map/places/sign_views.h"

namespace client {

void AddPlaceSamples(Samples& samples) {
    samples.Add("Signs over the map", [](engine::Object& parent, const SampleTexts& texts) {
        using Type = FloatingSignType;
        const FloatingSign signs[] = {{Type::PurchaseAble, nullptr, 950},
                                      {Type::PurchaseAble, nullptr, 34'600},
                                      {Type::PurchaseAble, nullptr, 99'900'000},
                                      {Type::RentalCollectable, nullptr, 1500},
                                      {Type::UserOwned},
                                      {Type::OwnerFace, nullptr, 0, texts.person}};
        float height = 520;
        for (const FloatingSign& sign : signs) {
            for (const auto& [x, zoom] : {std::pair(120.f, 1.f), {240.f, .72f}})
                FloatingSignController::Make(parent, std::make_shared<FloatingSign>(sign))
                    .Advance({x, height}, zoom, 1);
            height -= 70;
        }
    });
}

}  // namespace client
