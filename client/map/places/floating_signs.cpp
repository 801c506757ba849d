#include "client/map/places/floating_signs.h"

#include "client/map/places/place_state.h"

namespace client {

using namespace engine;

namespace {

constexpr float kStep = 0.1f, kFarthest = 50;  // in units
constexpr int kFewSigns = 20, kManySigns = 50;
constexpr double kPauseAfterStep = 4, kPause = 0.3;

}  // namespace

FloatingSign& FloatingSigns::AddSignToPlace(PlaceState& place, FloatingSignType type) {
    if (place.floatingSign && place.floatingSign->type == type) return *place.floatingSign;
    RemoveAllSigns(place);
    place.floatingSign = std::make_shared<FloatingSign>(FloatingSign{type, &place});
    place.floatingSign->index = signRecords.size();
    signRecords.push_back(place.floatingSign);
    RegisteredSignCount += type == FloatingSignType::PurchaseAble;
    return *place.floatingSign;
}

bool FloatingSigns::RemoveSign(PlaceState& place, FloatingSignType type) {
    if (!place.floatingSign || place.floatingSign->type != type) return false;
    RemoveAllSigns(place);
    return true;
}

void FloatingSigns::RemoveAllSigns(PlaceState& place) {
    const std::shared_ptr<FloatingSign> sign = std::exchange(place.floatingSign, nullptr);
    if (!sign) return;
    sign->place = nullptr;
    RegisteredSignCount -= sign->type == FloatingSignType::PurchaseAble;
    signRecords.back()->index = sign->index;
    signRecords[sign->index] = signRecords.back();
    signRecords.pop_back();
}

void FloatingSigns::Clear() {
    while (!signRecords.empty()) RemoveAllSigns(*signRecords.back()->place);
}

void FloatingSigns::StartCalculatingSignDistance() {
    if (!std::exchange(examing, true)) Run(CalculateSignDistance());
}

Routine FloatingSigns::CalculateSignDistance() {
    for (;;) {
        // A count is worth something only when all places within the radius have had their turn.
        co_await Until([this] { return checkedUpTo > Radius(); });
        const bool mayGrow = signDistance < kFarthest;
        if (RegisteredSignCount < MinSignCount && mayGrow) {
            signDistance += kStep;
            checkedUpTo = 0;
            co_await NextFrame();
        } else if (RegisteredSignCount < kFewSigns && mayGrow) {
            signDistance += kStep;
            co_await Seconds(kPauseAfterStep);
        } else if (RegisteredSignCount > kManySigns && signDistance > kStep) {
            signDistance -= kStep;
            co_await Seconds(kPauseAfterStep);
        } else {
            co_await Seconds(kPause);
        }
    }
}

}  // namespace client
