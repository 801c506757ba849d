// Steps of scripts that find drops on the screen. They remember the one they chose, as "the drop".
#include "client/app/script/script.h"
#include "client/map/drops/droppings.h"
#include "client/map/look_around.h"
#include "client/map/map_layer.h"
#include "client/net/data_controller.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

namespace client {

using namespace engine;
using namespace game;

namespace {

using Player = ScriptedPlayer;
using Suits = std::function<bool(const DroppingItemComponent&)>;

constexpr const char *kChosen = "the drop", *kItem = "the drop's item", *kExpected = "the count with the drop";
constexpr std::chrono::minutes kLongEnough{3};  // for the rest of a script

int64_t Held(const std::string& itemDesignId) {
    const ZVUser* user = DataController::Instance()->CurrentUser();
    const auto stack = user ? user->GetUserItemByItemDesignId(itemDesignId) : nullptr;
    return stack ? stack->count() : 0;
}

// Well inside the screen, and where a finger meets the drop itself.
std::optional<Vec2> PointOn(Game& game, const DroppingItemComponent& item) {
    const Vec2 size = game.screen.Size();
    const Vec3 seen = game.camera->OnScreen(item.look->Middle(), size.x / size.y);
    if (seen.z <= 0 || std::abs(seen.x - .5f) > .35f || std::abs(seen.y - .5f) > .35f) return {};
    const Vec2 point = Vec2{seen.x, seen.y} * size;
    if (game.screen.FindTarget(point)) return {};
    for (const Vec2 aside : {Vec2{0, 0}, Vec2{-3, -3}, Vec2{3, 3}})
        if (Droppings::instance->scene->touches->ObjectAt(point + aside) != &item.look->GetObject()) return {};
    return point;
}

const DroppingItemComponent* FindNearest(Game& game, const Suits& suits) {
    if (!Droppings::instance || !game.camera || !Droppings::instance->scene->touches->isPassing) return nullptr;
    const UtcTime until = DataController::Instance()->UtcNow() + kLongEnough;
    const DroppingItemComponent* nearest = nullptr;
    for (const auto& item : Droppings::instance->allDroppingItems)
        if (item && item->IsShown() && item->zvDroppingModel->expiredDate.Time() > until && suits(*item) &&
            (!nearest || item->thisFrameDistance < nearest->thisFrameDistance) && PointOn(game, *item))
            nearest = item.Get();
    return nearest;
}

// Where the drops lie depends on the hour, so the player turns until there is one.
const DroppingItemComponent& LookFor(Player& player, const std::string& what, const Suits& suits) {
    const DroppingItemComponent* item = nullptr;
    player.WaitUntil(what, [&] {
        item = FindNearest(player.GetGame(), suits);
        if (!item) LookAround();
        return item && player.HasLooked();
    });
    return *item;
}

void Tap(Player& player, const DroppingItemComponent& item) {
    player.remembered[kChosen] = item.zvDroppingModel->droppingId.str();
    if (const auto info = item.zvDroppingModel->GetAdditionalObject<DroppingItemInfo>()) {
        player.remembered[kItem] = info->itemDesignId.str();
        player.remembered[kExpected] = std::to_string(Held(info->itemDesignId.str()) + info->countPerPickup);
    }
    player.Tap(*PointOn(player.GetGame(), item));
}

// Whether a house stands in the drone's way.
bool IsBehindTower(const DroppingItemComponent& item) {
    constexpr float kHeight = 35, kWing = 5;  // metres
    const Vec3 from = Droppings::instance->scene->player->position;
    const Vec3 way = (item.GetObject().position - from) * Vec3(1, 0, 1), ahead = glm::normalize(way);
    const Vec3 side = Vec3(ahead.z, 0, -ahead.x) * kWing;
    return std::ranges::any_of(std::array{-side, Vec3(0), side}, [&](Vec3 wing) {
        return !Space::Of(item.GetObject())
                    .Cast({from + wing + Vec3(0, kHeight, 0), ahead}, glm::length(way) + kWing,
                          1u << MapLayer::Building)
                    .empty();
    });
}

bool IsItem(const DroppingItemComponent& item) { return item.zvDroppingModel->droppingType == DroppingType::Item; }

}  // namespace

void AddDropSteps(ScriptSteps& steps) {
    const auto add = [&](const std::string& what, const Suits& suits) {
        steps.Add("look for " + what, [=](Player& player, const Words&) { LookFor(player, what, suits); });
        steps.Add("tap " + what, [=](Player& player, const Words&) { Tap(player, LookFor(player, what, suits)); });
    };
    add("an item within reach", [](const auto& item) { return IsItem(item) && item.CanPick(); });
    add("an item out of reach", [](const auto& item) { return IsItem(item) && !item.CanPick(); });
    add("an item for the drone",
        [](const auto& item) { return IsItem(item) && !item.CanPick() && !IsBehindTower(item); });
    add("an item behind a tower",
        [](const auto& item) { return IsItem(item) && !item.CanPick() && IsBehindTower(item); });
    add("an item of my own", [](const auto& item) {
        return IsItem(item) && item.zvDroppingModel->droppingScopeType == DroppingScopeType::ToIndividual;
    });
    add("a character",
        [](const auto& item) { return item.zvDroppingModel->droppingType == DroppingType::MissionRelated; });
    add("a spirit", [](const auto& item) { return item.zvDroppingModel->droppingType == DroppingType::Spirit; });
    steps.Add("tap the drop of DESIGN", [](Player& player, const Words& words) {
        Tap(player, LookFor(player, "a drop of " + words[0], [&](const DroppingItemComponent& item) {
                const auto design = item.zvDroppingModel->droppingDeisng(*DataController::Instance());
                const auto* row = dynamic_cast<const DesignRow*>(design.get());
                return row && row->ModelId() == words[0] &&
                       (item.CanPick() || item.zvDroppingModel->droppingType == DroppingType::MissionRelated);
            }));
    });

    // What one finds for the first time is celebrated, and what lies there differs.
    steps.Add("admire what is new", [](Player& player, const Words&) {
        player.Wait(2);
        if (player.Sees("\"Tap to continue\"")) player.Do("tap \"Tap to continue\"\nwait 1");
    });

    steps.AddCondition("drops on the map", [](Player&, const Words&) {
        return Droppings::instance && std::ranges::any_of(Droppings::instance->allDroppingItems,
                                                          [](const auto& item) { return item && item->IsShown(); });
    });
    steps.AddCondition("the drop lies there", [](Player& player, const Words&) {
        return Droppings::instance && std::ranges::any_of(Droppings::instance->allDroppingItems, [&](const auto& item) {
                   return item && item->zvDroppingModel->ModelId() == player.remembered[kChosen];
               });
    });
    steps.AddCondition("the drop's item is mine", [](Player& player, const Words&) {
        return std::to_string(Held(player.remembered[kItem])) == player.remembered[kExpected];
    });
}

}  // namespace client
