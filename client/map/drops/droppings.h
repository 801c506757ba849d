#pragma once

#include <functional>
#include <vector>

#include "client/map/drops/dropping_item_component.h"
#include "client/map/drops/item_object_streamer.h"

namespace game {
struct ZVItemDesign;
}

namespace client {

class MainScene;

// Decides which of the server's drops come onto the map, and ties them to the scene and to the rest of the game.
class Droppings : public engine::Component {
public:
    inline static engine::Handle<Droppings> instance;  // empty outside the map scene

    engine::Handle<MainScene> scene;
    engine::Handle<ItemObjectStreamer> streamer;
    engine::Handle<engine::Object> droppingItemCollection;
    std::vector<engine::Handle<DroppingItemComponent>> allDroppingItems;  // without those that are fading away

    // Sends the drone for an item out of reach, and gives its object; none if it does not fly. The drone calls Picked.
    std::function<engine::Handle<engine::Object>(DroppingItemComponent&)> SendDrone;
    engine::Event<DroppingItemComponent&> MissionGiverTapped;
    engine::Event<const game::ZVItemDesign&> NewItemCollected;  // of a kind that the player has never had

    // With the streamer, the object comes when the player is near; without, at once. Null unless it was made at once.
    DroppingItemComponent* GenerateDroppingItemOnMap(const base::Ref<game::ZVDropping>& dropping, bool useStreamer);
    void DroppingItemQuit(DroppingItemComponent& item);  // for good

    void OnCreate() override;
    void OnUpdate(const engine::Frame& frame) override;

private:
    void FollowScene();
    void Deleted(std::string_view droppingId);
    void Clear();
    void Hide(bool isHidden);
    std::vector<const KeptInSight*> Essential() const;

    std::vector<base::Ref<game::ZVDropping>> cameDuringRide_;  // the store tells of each only once
};

}  // namespace client
