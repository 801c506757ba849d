#include "client/app/script/other_game.h"

#include <poll.h>
#include <signal.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "base/folders.h"
#include "base/json.h"
#include "base/record_table.h"
#include "client/app/child_process.h"
#include "client/app/script/scripted_player.h"
#include "client/net/data_controller.h"

using namespace base;

namespace client {

// clang-format off
struct Arrival : Record {
    FIELDS(Arrival, Record,
        (Text,       meeting)
        (Dict<Text>, remembered, Empty)
    )
};
// clang-format on
DEFINE_RECORD(Arrival)

std::unique_ptr<OtherGame> OtherGame::Start(ScriptedPlayer& first, const std::filesystem::path& script) {
    if (first.Line()) throw PlayFailure("two games cannot share the clock of --seed");
    // The server hands out its prepared players in the order of their first logins.
    if (!DataController::Instance() || !DataController::Instance()->CurrentUser())
        first.Fail("the other game starts after this one's login: arrive on the map first");
    Surroundings& surroundings = first.GetSurroundings();
    std::vector<std::string> words{ProgramFolder() / "play", "--second-game", "--script", script};
    words.insert(words.end(), {"--server", surroundings.ServerUrl(), "--data", surroundings.Folder() / "second"});
    words.insert(words.end(), {"--speed", std::to_string(first.GetGame().speed)});
    if (first.IsFast()) words.push_back("--fast");
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) throw PlayFailure("cannot make a socket");
    std::unique_ptr<OtherGame> other(new OtherGame(ends[0], Spawn(std::move(words), ends[1], STDERR_FILENO)));
    close(ends[1]);
    return other;
}

std::unique_ptr<OtherGame> OtherGame::ThatStartedUs() {
    const int socket = dup(STDOUT_FILENO);
    dup2(STDERR_FILENO, STDOUT_FILENO);  // what this game prints is not for the other
    return std::unique_ptr<OtherGame>(new OtherGame(socket, 0));
}

OtherGame::~OtherGame() {
    if (process_ > 0) {
        kill(process_, SIGKILL);
        TEMP_FAILURE_RETRY(waitpid(process_, nullptr, 0));
    }
    close(socket_);
}

// No limit is needed: each step of the other script has its own.
void OtherGame::Meet(ScriptedPlayer& player, const std::string& meeting) {
    constexpr int kFrameMilliseconds = 17;
    Arrival ours;
    ours.meeting = meeting;
    for (const auto& [name, text] : player.remembered) ours.remembered.Edit()[name] = text;
    std::string line = ToJson(ours) + '\n';
    send(socket_, line.data(), line.size(), MSG_NOSIGNAL);

    for (pollfd news{socket_, POLLIN}; poll(&news, 1, kFrameMilliseconds) <= 0;) player.Frame();
    if (!ReadLine(socket_, line)) {
        AwaitEnd();  // it may still have to say why
        throw PlayFailure("the other game has failed");
    }
    const auto theirs = FromJson<Arrival>(line);
    if (theirs->meeting != meeting) throw PlayFailure("the other game waits at " + theirs->meeting.str());
    for (const auto& [name, text] : theirs->remembered) player.remembered.emplace(name, text.str());
}

// Nothing is left to do for it. If it does not end by itself, it is ended.
int OtherGame::AwaitEnd() {
    using namespace std::chrono;
    const pid_t other = std::exchange(process_, 0);
    int status = 0;
    for (const auto limit = steady_clock::now() + 60s; other > 0 && waitpid(other, &status, WNOHANG) == 0;) {
        if (steady_clock::now() > limit) kill(other, SIGKILL);
        std::this_thread::sleep_for(2ms);
    }
    return status;
}

void OtherGame::MeetAtTheEnd(ScriptedPlayer& player) {
    Meet(player, "the end of its script");
    if (AwaitEnd() != 0) throw PlayFailure("the other game has failed at its end");
}

}  // namespace client
