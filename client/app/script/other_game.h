// The second of two games on one server, as the first sees it, or the first as the second does. A process holds one
// game, so the second is a process of its own; the two speak over a socket, which is its standard output.
#pragma once

#include <sys/types.h>

#include <filesystem>
#include <memory>
#include <string>

namespace client {

class ScriptedPlayer;

class OtherGame {
public:
    static std::unique_ptr<OtherGame> Start(ScriptedPlayer& first, const std::filesystem::path& script);
    static std::unique_ptr<OtherGame> ThatStartedUs();
    ~OtherGame();  // ends the one that we started
    OtherGame(const OtherGame&) = delete;

    // Plays on at the world's pace until the other script has come to the same meeting. Each then also knows what the
    // other has remembered, under the names that it has not used itself.
    void Meet(ScriptedPlayer& player, const std::string& meeting);
    void MeetAtTheEnd(ScriptedPlayer& player);  // throws if the other game has failed

private:
    OtherGame(int socket, pid_t process) : socket_(socket), process_(process) {}
    int AwaitEnd();  // its status

    const int socket_;
    pid_t process_;  // 0: not ours, or ended
};

}  // namespace client
