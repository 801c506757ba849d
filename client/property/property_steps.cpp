// What scripts can ask about the player's rooms and money.
#include "client/app/script/script.h"
#include "client/net/data_controller.h"
#include "model/user/user.h"

namespace client {

namespace {

using Player = ScriptedPlayer;

constexpr const char* kCash = "the cash";

const DataController& Store(Player& player) {
    if (!DataController::Instance() || !DataController::Instance()->CurrentUser()) player.Fail("nobody has signed in");
    return *DataController::Instance();
}

int64_t Gain(Player& player) {
    if (!player.remembered.contains(kCash)) player.Fail("the cash has not been counted");
    return Store(player).CurrentUser()->Cash() - std::stoll(player.remembered[kCash]);
}

}  // namespace

void AddPropertySteps(ScriptSteps& steps) {
    steps.Add("count the cash", [](Player& player, const Words&) {
        player.remembered[kCash] = std::to_string(Store(player).CurrentUser()->Cash());
    });
    steps.AddCondition("more cash", [](Player& player, const Words&) { return Gain(player) > 0; });
    steps.AddCondition("less cash", [](Player& player, const Words&) { return Gain(player) < 0; });
    steps.AddCondition("the same cash", [](Player& player, const Words&) { return Gain(player) == 0; });
    steps.AddCondition("COUNT rooms of my own", [](Player& player, const Words& words) {
        return static_cast<double>(Store(player).CurrentUserDivisions().size()) == words.Number(0);
    });
}

}  // namespace client
