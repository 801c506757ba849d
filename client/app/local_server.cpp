#include "client/app/local_server.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/file.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <stdexcept>
#include <thread>
#include <vector>

#include "base/files.h"
#include "base/folders.h"
#include "client/app/child_process.h"

namespace client {

namespace {

constexpr const char* kLog = "server.log";

}  // namespace

LocalServer::LocalServer(std::filesystem::path folder, double speed, std::vector<std::string> options)
    : folder_(std::move(folder)), speed_(speed), options_(std::move(options)) {
    Start();
}

LocalServer::~LocalServer() {
    using namespace std::chrono;
    if (IsRunning()) kill(process_, SIGTERM);
    for (const auto end = steady_clock::now() + 10s; IsRunning() && !HasEnded() && steady_clock::now() < end;)
        std::this_thread::sleep_for(2ms);
    Kill();
}

// The server inherits the lock on it and holds it for life: two servers must not share their data.
int LocalServer::OpenLog() const {
    constexpr std::chrono::milliseconds kPause{20};
    constexpr int kTries = 50;  // what the last server has left behind may still be on its way out
    const int log = open((folder_ / kLog).c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
    if (log < 0) throw std::runtime_error("cannot write into " + folder_.string());
    bool isOurs = false;
    for (int i = 0; i < kTries && !(isOurs = flock(log, LOCK_EX | LOCK_NB) == 0); ++i)
        std::this_thread::sleep_for(kPause);
    if (isOurs && (port_ != 0 || ftruncate(log, 0) == 0)) return log;
    close(log);
    throw std::runtime_error("The game in " + folder_.string() +
                             " is open already. Another player needs --data FOLDER.");
}

void LocalServer::Start(double skippedSeconds) {
    Kill();
    std::vector<std::string> words{base::ProgramFolder() / "practice_server", "--port", std::to_string(port_)};
    words.insert(words.end(), {"--data", folder_ / "practice.db", "--speed", std::to_string(speed_)});
    words.insert(words.end(), options_.begin(), options_.end());
    if (skippedSeconds > 0) words.insert(words.end(), {"--skip", std::to_string(std::int64_t(skippedSeconds))});
    const int log = OpenLog();
    int ends[2] = {-1, -1};
    if (pipe2(ends, O_CLOEXEC) == 0) process_ = Spawn(std::move(words), ends[1], log);
    output_ = ends[0];
    close(ends[1]);
    close(log);
    if (process_ <= 0) throw std::runtime_error("cannot start the practice server");
}

void LocalServer::AwaitPort() {
    for (std::string line; ReadLine(output_, line);)
        if ((isListening_ = std::sscanf(line.c_str(), "Listening on port %d", &port_) == 1)) return;
    Kill();
    std::string lastWords = base::ReadFile(folder_ / kLog).value_or("");
    if (lastWords.empty())
        lastWords =
            "It could not even write to " + (folder_ / kLog).string() + ". If the disk is full, make room on it.";
    throw std::runtime_error("the practice server did not start: " + lastWords);
}

std::string LocalServer::Url() {
    if (IsRunning() && !isListening_) AwaitPort();
    return "http://127.0.0.1:" + std::to_string(port_);
}

void LocalServer::Kill() {
    if (!IsRunning()) return;
    kill(process_, SIGKILL);
    TEMP_FAILURE_RETRY(waitpid(process_, nullptr, 0));
    Forget();
}

void LocalServer::Revive() {
    if (!IsRunning() || !HasEnded()) return;
    Start();
    AwaitPort();
}

bool LocalServer::HasEnded() {
    if (waitpid(process_, nullptr, WNOHANG) != process_) return false;
    Forget();
    return true;
}

void LocalServer::Forget() {
    close(output_);
    process_ = 0;
    isListening_ = false;
}

}  // namespace client
