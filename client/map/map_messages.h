#pragma once

#include <string_view>

#include "base/values.h"
#include "engine/component.h"
#include "engine/signal.h"

namespace game {
struct AdRewardMessage;
struct ItemBeingUsedOnPlayerMessage;
struct PlaceVerifyMessage;
struct PusherMessage;
struct UsingItemDefendedMessage;
struct UsingItemOnPlayerTriggeredMessage;
struct ZVLocation;
struct ZVSharedUserData;
struct ZVUserItem;
}  // namespace game

namespace client {

// Reads the server's messages that concern the map. It acts on those about the player, and passes the others on to
// whoever shows such things. Sits beside MainSceneController.
class MapMessages : public engine::Component {
public:
    engine::Event<std::string_view> DroppingDeleted;                    // its id
    engine::Event<std::string_view, const game::ZVLocation&> UserMove;  // the player's id
    engine::Event<base::Ref<game::ZVSharedUserData>> UserJumpedIn;
    engine::Event<const game::PlaceVerifyMessage&> VerifyPlace;
    engine::Event<const game::ItemBeingUsedOnPlayerMessage&> SendCasterFromPlayer;
    engine::Event<const game::UsingItemOnPlayerTriggeredMessage&> ItemCasterHit;
    engine::Event<const game::UsingItemDefendedMessage&> ItemCasterGotKilled;
    engine::Event<const base::List<game::ZVUserItem>&> DoubleRewardsCollectedDelegate;

    void NewMessageReceived(const game::PusherMessage& message);  // what cannot be read is ignored
    void VerifyFromMessage(base::Ref<game::PlaceVerifyMessage> message);

    void OnCreate() override;

private:
    void Hit(const game::UsingItemOnPlayerTriggeredMessage& message);
    void Reward(const game::AdRewardMessage& message);
    engine::Routine RandomDelayVerify(base::Ref<game::PlaceVerifyMessage> message);
};

}  // namespace client
