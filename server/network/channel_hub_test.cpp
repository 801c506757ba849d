#include "server/network/channel_hub.h"

#include <doctest/doctest.h>

using namespace server;

TEST_CASE("the hub keeps only channels that somebody listens to") {
    struct : Peer {
        void Send(std::string) override {}
        void Close(int, std::string) override {}
    } peer;
    ChannelHub hub("key", "secret");
    hub.Join(peer, "/app/key");
    hub.Receive(peer, R"({"event":"pusher:subscribe","data":{"channel":"news"}})");
    hub.Receive(peer, R"({"event":"pusher:unsubscribe","data":{"channel":"made up"}})");
    CHECK(hub.ChannelCount() == 1);
    hub.Receive(peer, R"({"event":"pusher:unsubscribe","data":{"channel":"news"}})");
    CHECK(hub.ChannelCount() == 0);
}
