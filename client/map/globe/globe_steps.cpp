// What scripts can ask of the globe.
#include "client/app/script/script.h"
#include "client/map/globe/earth_controller.h"

namespace client {

using Player = ScriptedPlayer;

void AddGlobeSteps(ScriptSteps& steps) {
    steps.AddCondition("COUNT pins on the globe", [](Player&, const Words& words) {
        const auto globe = ZVWEarthController::instance;
        return globe && globe->earth->FindInTree<EarthDivisionSignController>().size() == words.Number(0);
    });
    steps.AddCondition("the globe turned to LAT,LNG", [](Player&, const Words& words) {
        const auto globe = ZVWEarthController::instance;
        const Position place = ReadPosition(words[0]);
        const engine::LatLng middle = globe ? globe->wm->Middle() : engine::LatLng{90, 0};
        return std::hypot(middle.latitude - place.latitude, middle.longitude - place.longitude) < .5;
    });
}

}  // namespace client
