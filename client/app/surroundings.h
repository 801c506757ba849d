#pragma once

#include <memory>
#include <optional>

#include "base/repeatable_run.h"
#include "client/app/game.h"
#include "client/app/local_server.h"
#include "client/app/options.h"

namespace client {

// What outlasts a start of the game: its folder, its server, and where on earth the player is.
class Surroundings {
public:
    // Without `options.data`, the folder is a new one that goes with this object.
    explicit Surroundings(const PlayOptions& options);

    std::unique_ptr<Game> StartGame(bool hasSound);  // its first frame shows the loading scene
    LocalServer& Server();                           // throws std::runtime_error if it is not ours
    void KeepServerAlive() {                         // once a frame
        if (server_) server_->Revive();
    }
    std::string ServerUrl() { return server_ ? server_->Url() : options_.server; }
    const std::filesystem::path& Folder() const { return folder_.path; }

    Position position;  // of the next start

private:
    struct DataFolder {
        explicit DataFolder(const std::filesystem::path& wanted);
        ~DataFolder();
        std::filesystem::path path;
        bool isTemporary;
    };

    const PlayOptions options_;
    std::vector<engine::Fix> route_;  // for the first start
    const DataFolder folder_;
    std::optional<base::RepeatableRun> run_;
    std::optional<LocalServer> server_;
};

std::filesystem::path PlayersOwnFolder();
void TakeInMap(const PlayOptions& options);  // into `options.data`, ahead of the Surroundings

}  // namespace client
