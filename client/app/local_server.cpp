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

FolderLock::FolderLock(const std::filesystem::path& folder) {
    constexpr std::chrono::milliseconds kPause{20};
    constexpr int kTries = 50;  // what the last server has left behind may still be on its way out
    log = open((folder / kLog).c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
    if (log < 0) throw std::runtime_error("cannot write into " + folder.string());
    for (int i = 0; i < kTries; ++i) {
        if (flock(log, LOCK_EX | LOCK_NB) == 0) return;
        std::this_thread::sleep_for(kPause);
    }
    close(log);
    throw std::runtime_error("The game in " + folder.string() +
                             " is open already. Another player needs --data FOLDER.");
}

FolderLock::~FolderLock() { close(log); }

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

void LocalServer::Start(double skippedSeconds) {
    Kill();
    std::vector<std::string> words{base::ProgramFolder() / "practice_server", "--port", std::to_string(port_)};
    words.insert(words.end(), {"--data", folder_ / "practice.db", "--speed", std::to_string(speed_)});
    words.insert(words.end(), options_.begin(), options_.end());
    if (skippedSeconds > 0) words.insert(words.end(), {"--skip", std::to_string(std::int64_t(skippedSeconds))});
    const FolderLock lock(folder_);
    if (port_ == 0) std::filesystem::resize_file(folder_ / kLog, 0);
    int ends[2] = {-1, -1};
    if (pipe2(ends, O_CLOEXEC) == 0) process_ = Spawn(std::move(words), ends[1], lock.log);
    output_ = ends[0];
    close(ends[1]);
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
