/*
 * Sends web::Requests to servers on this machine and checks what comes back when all goes well,
 * when the line breaks, after an abort and with many requests at once. Answers are delivered
 * through a MainQueue, so a callback runs only while the test runs that queue. Fixture wraps this
 * wait in Get; the tests of aborting and of the end of Requests drive the queue themselves to
 * control the moment of delivery.
 */
#include "engine/web/requests.h"

#include <doctest/doctest.h>

#include <atomic>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/write.hpp>
#include <fstream>
#include <iterator>
#include <optional>

#include "tests/faulty_line.h"
#include "tests/test_server.h"

namespace {

namespace fs = std::filesystem;
using boost::asio::ip::tcp;
using server::RunUntil;
using web::Outcome;

// A file that cannot be opened reads as empty text.
std::string Content(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// The stream is a temporary, so the file is written out and closed by the time this returns.
void Write(const fs::path& path, const std::string& content) {
    fs::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary) << content;
}

// Answers the first request of each connection and hangs up without an answer after the second.
class RudeServer {
public:
    RudeServer() {
        // The thread starts in the constructor's body, when the acceptor and the flag it uses are
        // already built.
        thread_ = std::thread([this] {
            while (true) {
                // One connection is served at a time. The socket belongs to this round of the
                // loop, so the end of the round is what hangs up.
                tcp::socket socket = acceptor_.accept();
                if (isStopping_) return;
                if (Read(socket)) boost::asio::write(socket, boost::asio::buffer(answer_));
                Read(socket);
            }
        });
    }
    // The thread sleeps in accept(), where it cannot see the flag. Connecting to ourselves wakes
    // it, and the flag has to be set before that, or it would take the connection for a client.
    ~RudeServer() {
        isStopping_ = true;
        tcp::socket(context_).connect(acceptor_.local_endpoint());
        thread_.join();
    }

    std::string Url() const { return "http://127.0.0.1:" + std::to_string(acceptor_.local_endpoint().port()); }

    std::atomic<int> requests = 0;

private:
    // Reads until the text contains "end", which the tests send as the body, and counts the
    // request only then. The parts are collected in one string, so a mark split between two reads
    // is still found. False means that the client closed the line or it failed.
    bool Read(tcp::socket& socket) {
        std::string text;
        char part[1000];
        boost::system::error_code error;
        while (text.find("end") == text.npos && !error)
            text.append(part, socket.read_some(boost::asio::buffer(part), error));
        if (!error) ++requests;
        return !error;
    }

    // The length matches "ok", and nothing announces a close, so an HTTP/1.1 client may send its
    // next request on the same connection.
    const std::string answer_ = "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok";
    boost::asio::io_context context_;
    // Port 0 lets the system pick a free port; Url() asks the acceptor which one it got.
    tcp::acceptor acceptor_{context_, {boost::asio::ip::address_v4::loopback(), 0}};
    std::atomic<bool> isStopping_ = false;
    std::thread thread_;
};

struct Fixture {
    // Turns the callback into a return value: the queue runs until the answer is there, and the
    // test ends if none comes in time.
    web::Answer Get(web::Request request) {
        std::optional<web::Answer> answer;
        requests.Send(std::move(request), [&](web::Answer got) { answer = std::move(got); });
        REQUIRE(RunUntil(mainQueue, [&] { return answer.has_value(); }));
        return *answer;
    }

    // Destruction goes from the bottom up, so requests ends before the queue it was given, and the
    // server before its folder.
    server::TestFolder folder;
    server::TestServer server{folder};
    engine::MainQueue mainQueue;
    web::Requests requests{mainQueue};
};

}  // namespace

TEST_CASE_FIXTURE(Fixture, "The outcome tells what happened") {
    Write(folder.path / "files/a.json", "{}");
    const auto found = Get({.url = server.Url() + "/a.json"});
    CHECK(found.outcome == Outcome::Success);
    CHECK(found.status == 200);
    CHECK(found.body == "{}");

    const auto missing = Get({.url = server.Url() + "/b.json"});
    CHECK(missing.outcome == Outcome::ProtocolError);
    CHECK(missing.status == 404);

    // Nothing is expected to listen on port 1. Without an HTTP answer there is no status, hence 0
    // and a text in error.
    const auto unreachable = Get({.url = "http://127.0.0.1:1/"});
    CHECK(unreachable.outcome == Outcome::ConnectionError);
    CHECK(unreachable.status == 0);
    CHECK(!unreachable.error.empty());
}

TEST_CASE_FIXTURE(Fixture, "Unencrypted requests stay on this machine") {
    // Two of these only look local: in one the loopback address is the beginning of a longer host
    // name, in the other it is the user name before the @. Comparing the beginning of the address
    // would let both through.
    for (const auto* url : {"http://example.com/", "http://127.0.0.1.example.com/", "http://127.0.0.1@example.com/",
                            "file:///etc/hostname", "nonsense://x", ""}) {
        CAPTURE(url);
        CHECK(Get({.url = url}).outcome == Outcome::ConnectionError);
    }
}

TEST_CASE_FIXTURE(Fixture, "An aborted request calls back once, as aborted, even if its answer has arrived") {
    Write(folder.path / "files/a", "a");
    int calls = 0;
    const auto id = requests.Send({.url = server.Url() + "/a"}, [&](const web::Answer& answer) {
        ++calls;
        CHECK(answer.outcome == Outcome::Aborted);
    });
    // Leaves time for the answer to arrive. It cannot be delivered yet, since nobody runs the
    // queue.
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    requests.Abort(id);
    requests.Abort(id);
    // Abort itself does not call back; the one call comes later through the queue, although Abort
    // was called twice.
    CHECK(calls == 0);
    CHECK(RunUntil(mainQueue, [&] { return calls > 0; }));

    for (int i = 0; i < 100; ++i) requests.Send({.url = server.Url() + "/a"}, [&](const auto&) { ++calls; });
    requests.AbortAll();
    CHECK(requests.UnderWay() == 0);
    // The condition is never true, so the queue runs for the full time and a surplus call would
    // show up. The sum is 1 call from above and 100 from the loop.
    RunUntil(mainQueue, [] { return false; }, 0.2);
    CHECK(calls == 101);
}

TEST_CASE_FIXTURE(Fixture, "A file changes only once the download is whole") {
    const auto target = folder.path / "kept/picture.png";
    // Three times the limit used below, so that download is stopped after part of the file could
    // have been written.
    const std::string picture(3'000'000, 'x');
    Write(folder.path / "files/picture", picture);
    CHECK(Get({.url = server.Url() + "/picture", .file = target}).body.empty());
    CHECK(Content(target) == picture);

    CHECK(Get({.url = server.Url() + "/none", .file = target}).outcome == Outcome::ProtocolError);
    CHECK(Get({.url = server.Url() + "/picture", .file = target, .sizeLimit = 1'000'000}).outcome ==
          Outcome::ConnectionError);
    CHECK(Content(target) == picture);
    // The target is the only file in its directory, so the failed downloads have left no partial
    // file beside it.
    CHECK(std::distance(fs::directory_iterator(target.parent_path()), {}) == 1);

    // No directory can be made under /proc, so the file cannot be written. This too has to come
    // back as an answer.
    CHECK(Get({.url = server.Url() + "/picture", .file = "/proc/none/picture"}).outcome == Outcome::ConnectionError);
}

TEST_CASE_FIXTURE(Fixture, "A request that changes something is not repeated when the line breaks") {
    RudeServer rude;
    CHECK(Get({.url = rude.Url(), .method = "POST", .body = "end"}).body == "ok");
    // The second request on a kept connection gets no answer. A repeat would open a new
    // connection, be answered with "ok" and raise the count to 3.
    CHECK(Get({.url = rude.Url(), .method = "POST", .body = "end"}).outcome == Outcome::ConnectionError);
    CHECK(rude.requests == 2);
}

TEST_CASE_FIXTURE(Fixture, "A thousand requests at once") {
    Write(folder.path / "files/a", "a");
    int good = 0;
    for (int i = 0; i < 1000; ++i) {
        requests.Send({.url = server.Url() + "/a"}, [&](const auto& answer) { good += answer.body == "a"; });
    }
    // The count is checked as soon as nothing is under way, so an answered request must have
    // called back by then.
    CHECK(RunUntil(mainQueue, [&] { return requests.UnderWay() == 0; }));
    CHECK(good == 1000);
}

TEST_CASE("Answers that come after the end of Requests are dropped") {
    server::TestFolder folder;
    server::TestServer server(folder);
    engine::MainQueue mainQueue;
    {
        web::Requests requests(mainQueue);
        requests.Send({.url = server.Url()}, [](const auto&) { FAIL("called"); });
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        // Two kinds of leftover are prepared: an answer that had time to arrive and an aborted
        // request. Neither callback may run once the queue does, after Requests is gone.
        requests.Abort(requests.Send({.url = server.Url()}, [](const auto&) { FAIL("called"); }));
    }
    mainQueue.Run();
}

TEST_CASE_FIXTURE(Fixture, "a server that takes a request and stays silent counts as a lost line") {
    FaultyLine line("");
    // The request is held and no answer is sent, so only silenceLimit can end it, and it must do
    // so before Get gives up.
    line.HoldNext("/silent", false);
    CHECK(Get({.url = line.Url() + "/silent", .silenceLimit = 1}).outcome == Outcome::ConnectionError);
}
