// The line on which the server announces what happens.
#pragma once

#include <memory>
#include <string>

#include "client/frame/game_scene_controller.h"
#include "engine/signal.h"

namespace channels {
class Client;
enum class State;
}  // namespace channels

namespace game {
struct PusherMessage;
}

namespace client {

class PusherManager : public SingletonBehaviour<PusherManager> {
public:
    static constexpr const char* MessageEvent = "message";

    PusherManager();
    ~PusherManager();

    engine::Event<const game::PusherMessage&> eventReceivedDelegate;

    // Connects as soon as the switches tell where to. From then on the line mends itself, and subscriptions stay.
    void SetupPusher();
    bool IsPusherInitialized() const { return _pusher != nullptr; }
    channels::State ConnectionState() const;
    std::size_t ChannelCount() const;

    void SubscribeUserChannels();  // all that concerns the player, once the game has loaded
    // At any time; a second subscription changes nothing.
    void SubscribeToChannel(const std::string& channelName);
    void UnsubscribeFromChannel(const std::string& channelName);
    void UnSubscribeFromAllChannels();

    std::string ToString() const;

private:
    engine::Routine Connect();
    void HandlePusherChannelEvent(const std::string& event);

    std::unique_ptr<channels::Client> _pusher;
    std::vector<std::string> _channels;  // in the order of their subscription
    std::string _lastErrorMessage;
};

}  // namespace client
