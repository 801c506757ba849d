/*
 * Tries the channel client, partly against the practice server and partly against ScriptedServer,
 * which plays prepared connections and can close, stay silent or send errors at a chosen moment.
 * The client's callbacks run on the test's thread while RunUntil works off the main queue, so a
 * test has to keep calling it for anything to happen. Scripts run on the server's own thread and
 * write into variables of the test. The tests therefore wait for a counter or a client state that
 * comes after the script's last write before they read them.
 */
#include <doctest/doctest.h>

#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <set>

#include "engine/channels/client.h"
#include "server/network/channel_hub.h"
#include "tests/test_server.h"

namespace {

namespace websocket = boost::beast::websocket;
using boost::asio::ip::tcp;
using channels::State;
using server::RunUntil;

// Plays one script per connection.
class ScriptedServer {
public:
    using Line = websocket::stream<tcp::socket>;
    using Script = std::function<void(Line&)>;

    // The scripts share one thread, so the next connection is taken up when the script before it
    // has returned. A script that waits for the client holds up the ones behind it.
    explicit ScriptedServer(std::vector<Script> scripts) : scripts_(std::move(scripts)) {
        thread_ = std::thread([this] {
            for (const auto& script : scripts_) {
                Line line(acceptor_.accept());
                // The destructor connects just to end the accept above, and that connection must
                // not be played.
                if (isEnding_) return;
                try {
                    line.accept();
                    // Counted after the handshake and before the script, whereas played goes up
                    // after it. A test can so tell that a connection stands from that its script
                    // is through.
                    ++connections;
                    script(line);
                } catch (const boost::system::system_error&) {  // the client has gone
                }
                // Also reached when the client hung up in the middle, as the exception ends the
                // script and not the thread.
                ++played;
            }
        });
    }
    // The flag has to be set before connecting, or the woken thread would take this connection for
    // the next script's. If all scripts are through, the connection just waits at the open
    // acceptor and join returns at once.
    ~ScriptedServer() {
        isEnding_ = true;
        tcp::socket(context_).connect(acceptor_.local_endpoint());
        thread_.join();
    }

    // The timeout of 1 means that the client asks after one second of silence. The data is JSON
    // text within JSON, hence the escaped quotes.
    static void Greet(Line& line) {
        Send(line,
             R"({"event":"pusher:connection_established","data":"{\"socket_id\":\"1.1\",\"activity_timeout\":1}"})");
    }
    static void Send(Line& line, const std::string& text) { line.write(boost::asio::buffer(text)); }
    // Waits for one message. When the line has closed, the error is swallowed and the text is
    // empty, which scripts use as the sign that the client has gone.
    static std::string Receive(Line& line) {
        boost::beast::flat_buffer buffer;
        boost::system::error_code closed;
        line.read(buffer, closed);
        return boost::beast::buffers_to_string(buffer.data());
    }
    // The cast is needed because codes from 4000 on belong to applications and have no names in
    // the enumeration.
    static Script CloseWith(int code) {
        return [code](Line& line) {
            Greet(line);
            line.close(static_cast<websocket::close_code>(code));
        };
    }

    std::uint16_t Port() const { return acceptor_.local_endpoint().port(); }
    // Atomic, since the test reads them while the server's thread counts.
    std::atomic<int> connections = 0, played = 0;

private:
    const std::vector<Script> scripts_;
    boost::asio::io_context context_;
    // Port 0 lets the system choose a free one, which Port() then tells.
    tcp::acceptor acceptor_{context_, {boost::asio::ip::address_v4::loopback(), 0}};
    std::atomic<bool> isEnding_ = false;
    // Started in the constructor's body, when the acceptor and the flags it uses exist.
    std::thread thread_;
};

channels::Settings To(std::uint16_t port) { return {.address = {"127.0.0.1", port, false}, .key = "practice"}; }

}  // namespace

TEST_CASE("Subscribes before and after connecting, and hears each event once and in order") {
    server::TestFolder folder;
    server::TestServer server(folder);
    engine::MainQueue mainQueue;
    channels::Client client(To(server->Port()), mainQueue);
    std::vector<std::string> heard;
    client.Subscribe("before", [&](const std::string& event) { heard.push_back(event); });
    client.Connect();
    REQUIRE(RunUntil(mainQueue, [&] { return client.IsSubscribed("before"); }));
    client.Subscribe("after", [&](const std::string& event) { heard.push_back(event); });
    // The second subscription to the same channel must not double its events: with both handlers
    // at work, the 50 odd numbers would make 150 entries instead of 100.
    client.Subscribe("after", [&](const std::string& event) { heard.push_back(event); });
    REQUIRE(RunUntil(mainQueue, [&] { return client.IsSubscribed("after"); }));

    // Even numbers go to one channel and odd ones to the other, so the first and last entries also
    // show the order across channels.
    for (int i = 0; i < 100; ++i) server->Publish(i % 2 ? "after" : "before", std::to_string(i));
    REQUIRE(RunUntil(mainQueue, [&] { return heard.size() == 100; }));
    CHECK(heard[0] == R"({"event":"message","channel":"before","data":"0"})");
    CHECK(heard[99] == R"({"event":"message","channel":"after","data":"99"})");

    server->Publish("after", "late");
    // Gives the event time to arrive and wait in the main queue, which nobody runs now.
    // Unsubscribing then has to silence an event that is already on its way to the handler.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    client.Unsubscribe("after");
    // The condition is never true, so this just runs the queue for a short while to let a wrong
    // call show itself.
    RunUntil(mainQueue, [] { return false; }, 0.1);
    CHECK(heard.size() == 100);
}

TEST_CASE("A private channel needs the right answer for this very connection") {
    server::TestFolder folder;
    server::TestServer server(folder);
    engine::MainQueue mainQueue;
    // Serves for signing alone. The server checks the signature itself, so key and secret have to
    // be the same as the server's.
    server::ChannelHub signer("practice", "practice-secret");
    auto settings = To(server->Port());
    settings.authorise = [&](const auto& channel, const auto& socketId, const auto& reply) {
        // The other channel gets an answer of the right form with a wrong signature, so the
        // refusal has to come from the server.
        reply(channel == "private-mine" ? signer.Authorise(socketId, channel) : R"({"auth":"practice:00"})");
    };
    channels::Client client(settings, mainQueue);
    std::string complaint;
    client.onError = [&](const std::string& message) { complaint = message; };
    client.Subscribe("private-mine", [](const auto&) {});
    client.Subscribe("private-other", [](const auto&) {});
    client.Connect();
    // Waits for both outcomes, since the acceptance and the refusal may come in either order.
    CHECK(RunUntil(mainQueue, [&] { return client.IsSubscribed("private-mine") && !complaint.empty(); }));
    CHECK(complaint.starts_with("Refused private-other"));
    CHECK(!client.IsSubscribed("private-other"));
}

TEST_CASE("The game server's permission is passed on whole, or not at all") {
    std::string received;
    const ScriptedServer server({[&](ScriptedServer::Line& line) {
        ScriptedServer::Greet(line);
        // Takes a single message, the first one that the client sends after the greeting.
        received = ScriptedServer::Receive(line);
    }});
    auto settings = To(server.Port());
    settings.authorise = [](const auto& channel, const auto&, const auto& reply) {
        // For private-a the permission is a number instead of text, so nothing may be sent for it.
        // For private-b the extra channel_data has to reach the server with its escapes intact.
        reply(channel == "private-a" ? R"({"auth":5})" : R"({"auth":"key:1","channel_data":"{\"id\":1}"})");
    };
    engine::MainQueue mainQueue;
    channels::Client client(settings, mainQueue);
    for (const char* name : {"private-a", "private-b"}) client.Subscribe(name, [](const auto&) {});
    client.Connect();
    // The script has written received before played goes up, so it can be read from here on.
    REQUIRE(RunUntil(mainQueue, [&] { return server.played > 0; }));
    CHECK(received == R"({"event":"pusher:subscribe","data":{"channel":"private-b","auth":"key:1",)"
                      R"("channel_data":"{\"id\":1}"}})");
}

TEST_CASE("Comes back after the server was away, with all its channels") {
    server::TestFolder folder;
    auto server = std::make_unique<server::TestServer>(folder);
    // The client's settings hold this port, so the second server has to open on the same one.
    const auto port = (*server)->Port();
    engine::MainQueue mainQueue;
    channels::Client client(To(port), mainQueue);
    std::map<std::string, int> heard;
    const auto listen = [&](const std::string& name) {
        client.Subscribe(name, [&heard, name](const auto&) { ++heard[name]; });
    };
    for (int i = 0; i < 20; ++i) listen("region-" + std::to_string(i));
    client.Connect();
    REQUIRE(RunUntil(mainQueue, [&] { return client.IsSubscribed("region-19"); }));
    server.reset();
    REQUIRE(RunUntil(mainQueue, [&] { return client.GetState() == State::Waiting; }));
    // The client still knows the channel, but a subscription counts as confirmed just for the
    // connection that it was made on.
    CHECK(!client.IsSubscribed("region-19"));
    // One channel comes and one goes while nobody listens. The client has to tell the new server
    // about regions 1 to 20, which makes 20 again.
    listen("region-20");
    client.Unsubscribe("region-0");
    server = std::make_unique<server::TestServer>(folder, port);
    // Sorted as text, region-9 comes after region-20 and is the last of the names.
    REQUIRE(RunUntil(mainQueue, [&] { return client.IsSubscribed("region-9"); }));
    // Region-0 is published too, and would show up as a 21st name if the client had asked for it
    // again.
    for (int i = 0; i <= 20; ++i) (*server)->Publish("region-" + std::to_string(i), "{}");
    // Region-20 is published last, so when it is heard the others have been delivered before it.
    REQUIRE(RunUntil(mainQueue, [&] { return heard["region-20"] > 0; }));
    CHECK(heard.size() == 20);
    for (const auto& [name, count] : heard) CHECK(count == 1);
}

TEST_CASE("Subscribes exactly once for each connection, whatever the player does meanwhile") {
    std::multiset<std::string> asked;
    // Collects the requests of one connection until "last" is mentioned or the client goes, then
    // closes with the code that makes the client come back at once.
    const auto listen = [&](ScriptedServer::Line& line) {
        ScriptedServer::Greet(line);
        asked.clear();
        while (true) {
            const std::string text = ScriptedServer::Receive(line);
            // Stands before the insertion, so the request for "last" itself is not among those
            // collected.
            if (text.empty() || text.find("last") != text.npos) break;
            if (text.find("pusher:subscribe") != text.npos) asked.insert(text);
        }
        line.close(static_cast<websocket::close_code>(4200));
    };
    std::multiset<std::string> first;
    ScriptedServer server({listen, [&](auto& line) {
                               // Saved before listen clears the set for the second connection.
                               first = asked;
                               listen(line);
                           }});
    engine::MainQueue mainQueue;
    channels::Client client(To(server.Port()), mainQueue);
    client.Connect();
    // With 200 channels before "last" and 200 after it, the line can close while the client is
    // still busy subscribing.
    for (int i = 0; i < 200; ++i) client.Subscribe("region-" + std::to_string(i), [](const auto&) {});
    client.Subscribe("last", [](const auto&) {});
    for (int i = 200; i < 400; ++i) client.Subscribe("region-" + std::to_string(i), [](const auto&) {});
    REQUIRE(RunUntil(mainQueue, [&] { return server.connections == 2; }));
    // Dropped and asked for again during the second connection, which must not lead to repeated
    // requests for the others.
    client.Unsubscribe("last");
    client.Subscribe("last", [](const auto&) {});
    // Both scripts are through now, so neither set changes any more.
    REQUIRE(RunUntil(mainQueue, [&] { return server.played == 2; }));
    // A multiset keeps repeated texts, so a channel asked for twice on one connection would count
    // 2.
    for (const auto& text : first) CHECK(first.count(text) == 1);
    for (const auto& text : asked) CHECK(asked.count(text) == 1);
}

TEST_CASE("The close code decides about connecting again") {
    engine::MainQueue mainQueue;
    SUBCASE("4200: at once, but only the first time") {
        ScriptedServer server({ScriptedServer::CloseWith(4200), ScriptedServer::CloseWith(4200)});
        channels::Settings settings = To(server.Port());
        // With a pause of an hour, the second connection can only come from the attempt made at
        // once.
        settings.firstPause = std::chrono::hours(1);
        channels::Client client(settings, mainQueue);
        int pauses = 0;
        // Counts how often the client begins to wait: once after each of the two closings.
        client.onState = [&](State state) { pauses += state == State::Waiting; };
        client.Connect();
        REQUIRE(RunUntil(mainQueue, [&] { return pauses == 2; }));
        RunUntil(mainQueue, [] { return false; }, 0.1);
        CHECK(client.GetState() == State::Waiting);
    }
    SUBCASE("4100: after a second or more") {
        // The second script's 4001 makes the client give up, which gives the test an end to wait
        // for.
        ScriptedServer server({ScriptedServer::CloseWith(4100), ScriptedServer::CloseWith(4001)});
        channels::Client client(To(server.Port()), mainQueue);
        const auto start = std::chrono::steady_clock::now();
        client.Connect();
        CHECK(RunUntil(mainQueue, [&] { return client.GetState() == State::Refused; }));
        // The time includes both connections, so it can be longer than the pause but must not be
        // shorter.
        CHECK(std::chrono::steady_clock::now() - start >= std::chrono::seconds(1));
    }
    SUBCASE("An error message with a code counts as well") {
        ScriptedServer server({[](auto& line) {
            ScriptedServer::Greet(line);
            ScriptedServer::Send(line, R"({"event":"pusher:error","data":{"code":4009,"message":"No"}})");
            // Keeps the line open until the client leaves. The refusal has to follow from the
            // message, as no close code is sent.
            ScriptedServer::Receive(line);
        }});
        channels::Client client(To(server.Port()), mainQueue);
        client.Connect();
        CHECK(RunUntil(mainQueue, [&] { return client.GetState() == State::Refused; }));
    }
}

// The greeting allows one second of silence. After it the client has to send a ping of its own,
// which is the first text received, and then answer the server's ping with a pong.
TEST_CASE("Asks after a silence, and answers when asked") {
    std::vector<std::string> got;
    ScriptedServer server({[&](auto& line) {
        ScriptedServer::Greet(line);
        got.push_back(ScriptedServer::Receive(line));
        ScriptedServer::Send(line, R"({"event":"pusher:ping","data":{}})");
        got.push_back(ScriptedServer::Receive(line));
        line.close(static_cast<websocket::close_code>(4000));
    }});
    engine::MainQueue mainQueue;
    channels::Client client(To(server.Port()), mainQueue);
    client.Connect();
    // The closing with 4000 leads to this state, and by then the script has made its last entry in
    // got.
    REQUIRE(RunUntil(mainQueue, [&] { return client.GetState() == State::Refused; }));
    CHECK(got ==
          std::vector<std::string>{R"({"event":"pusher:ping","data":{}})", R"({"event":"pusher:pong","data":{}})"});
}

TEST_CASE("Tries again when the server accepts and does not greet") {
    // Accepts the handshake and then just listens, so the script ends when the client hangs up.
    ScriptedServer server({[](auto& line) { ScriptedServer::Receive(line); }});
    engine::MainQueue mainQueue;
    channels::Settings settings = To(server.Port());
    settings.greetingPatience = std::chrono::milliseconds(200);
    channels::Client client(settings, mainQueue);
    bool hasGivenUp = false;
    // Remembers that the client waited at some time, as the next attempt would change the state
    // again.
    client.onState = [&](State state) { hasGivenUp |= state == State::Waiting; };
    client.Connect();
    CHECK(RunUntil(mainQueue, [&] { return hasGivenUp; }));
}
