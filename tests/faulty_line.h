// Stands between the game and its server, and spoils the requests that a test names.
#pragma once

#include <atomic>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/read.hpp>
#include <boost/asio/read_until.hpp>
#include <boost/asio/write.hpp>
#include <condition_variable>
#include <functional>
#include <map>
#include <mutex>
#include <thread>

#include "base/texts.h"

// One thread accepts connections and gives each a thread of its own, where Talk reads the request,
// looks up a fault by its path and writes the answer. A test registers faults from its own thread,
// so faults_ is touched under mutex_.
class FaultyLine {
public:
    // Gets what asks the server, and gives the bytes that go to the game; after them the line closes.
    using Fault = std::function<std::string(const std::function<std::string()>& askServer)>;

    explicit FaultyLine(std::string serverUrl) : serverUrl_(std::move(serverUrl)) {}
    ~FaultyLine() {
        // The order matters: the flag first, then Release to wake a held answer, then a connection
        // to wake the accept. Joining comes last, and it also waits for the talks under way.
        isEnding_ = true;
        Release();
        Tcp::socket(context_).connect(acceptor_.local_endpoint());
        listener_.join();
    }

    std::string Url() const { return "http://127.0.0.1:" + std::to_string(acceptor_.local_endpoint().port()); }

    // A fault serves one request and is then gone. The path is given without its query, and a
    // second fault for the same path replaces the first.
    void SpoilNext(std::string_view path, Fault fault) {
        const std::lock_guard lock(mutex_);
        faults_[std::string(path)] = std::move(fault);
    }
    // The next answer stays on the line until Release, and is lost then. The server has done what was asked, or never
    // hears of it.
    void HoldNext(std::string_view path, bool reachesServer) {
        SpoilNext(path, [=, this](const auto& askServer) {
            // Asked before isHolding_ is set, so once IsHolding() is true the server has already
            // answered.
            if (reachesServer) askServer();
            std::unique_lock lock(mutex_);
            isHolding_ = true;
            released_.wait(lock, [this] { return !isHolding_ || isEnding_; });
            // Nothing is written for an empty text, so the game sees the line close without an
            // answer.
            return "";
        });
    }
    bool IsHolding() const { return isHolding_; }
    void Release() {
        // Under the lock the flag cannot change between the waiting thread's look at it and its
        // falling asleep, which would lose the wake-up.
        const std::lock_guard lock(mutex_);
        isHolding_ = false;
        released_.notify_all();
    }

    static std::string Http(int status, const std::string& body) {
        return "HTTP/1.1 " + std::to_string(status) +
               " X\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
    }
    // Expects a whole answer with the blank line after its headers.
    static std::string BodyOf(const std::string& http) { return http.substr(http.find("\r\n\r\n") + 4); }

private:
    using Tcp = boost::asio::ip::tcp;

    void Listen() {
        // Their destructors join, so Listen returns after the last talk has ended.
        std::vector<std::jthread> talks;
        for (;;) {
            Tcp::socket game = acceptor_.accept();
            if (isEnding_) return;
            talks.emplace_back([this, game = std::move(game)]() mutable { Talk(game); });
        }
    }

    // One request a connection; the channels need another way to the server.
    void Talk(Tcp::socket& game) {
        const std::string request = ReadRequest(game);
        if (request.empty() || request.find("Sec-WebSocket-Key") != request.npos) return;
        const auto askServer = [&] { return Ask(request); };
        const Fault fault = TakeFault(request);
        boost::system::error_code ignored;
        boost::asio::write(game, boost::asio::buffer(fault ? fault(askServer) : askServer()), ignored);
    }

    static std::string ReadRequest(Tcp::socket& game) {
        std::string request;
        boost::system::error_code error;
        // This may read part of the body along with the headers; head counts the bytes up to and
        // including the blank line.
        const std::size_t head = boost::asio::read_until(game, boost::asio::dynamic_buffer(request), "\r\n\r\n", error);
        if (error) return "";
        const std::size_t length = base::Lowered(request.substr(0, head)).find("content-length:");
        // The 15 is the length of "content-length:". With head 120 and a length of 30 the whole is
        // 150; if 130 bytes have come, 20 are still to be read.
        const std::size_t whole = head + (length == request.npos ? 0 : std::stoul(request.substr(length + 15)));
        boost::asio::read(game, boost::asio::dynamic_buffer(request),
                          boost::asio::transfer_exactly(whole - request.size()), error);
        // Put in before the blank line, as the last header. It makes the server close after
        // answering, which is how Ask knows the end.
        return error ? "" : request.insert(head - 2, "Connection: close\r\n");
    }

    Fault TakeFault(const std::string& request) {
        const std::size_t start = request.find(' ') + 1;
        const std::lock_guard lock(mutex_);
        // For "GET /v1/x?a=1 HTTP/1.1" this looks for "/v1/x". Extracting finds and removes the
        // fault in one step.
        const auto fault = faults_.extract(request.substr(start, request.find_first_of(" ?", start) - start));
        return fault ? fault.mapped() : nullptr;
    }

    std::string Ask(const std::string& request) {
        const auto port = static_cast<std::uint16_t>(std::stoi(serverUrl_.substr(serverUrl_.rfind(':') + 1)));
        Tcp::socket server(context_);
        std::string answer;
        boost::system::error_code error;
        server.connect({boost::asio::ip::address_v4::loopback(), port}, error);
        if (!error) boost::asio::write(server, boost::asio::buffer(request), error);
        // Reads until the server closes, so an error is the normal end here. If the server cannot
        // be reached, the answer stays empty.
        if (!error) boost::asio::read(server, boost::asio::dynamic_buffer(answer), error);
        return answer;
    }

    const std::string serverUrl_;
    boost::asio::io_context context_;
    Tcp::acceptor acceptor_{context_, {boost::asio::ip::address_v4::loopback(), 0}};
    std::mutex mutex_;
    std::condition_variable released_;
    std::map<std::string, Fault> faults_;
    std::atomic<bool> isHolding_ = false, isEnding_ = false;
    // The last member, because the thread starts here and uses those above.
    std::thread listener_{[this] { Listen(); }};
};
