// Accounts that begin in the middle of the game, for scripts and tests. tests/players/README.md tells the files' form.
// No request leads here: only who starts the server can name a file.
#pragma once

#include <filesystem>

#include "server/player.h"

namespace server {

// The n-th account that logs in for the first time will begin as the n-th file says; each file serves once, also over
// restarts, and only while it is named. Throws std::runtime_error for a file that cannot be followed.
void AwaitPreparedPlayers(Call& call, const std::vector<std::filesystem::path>& files);

// At a player's first login, once it is known where the player stands.
void BeginAsPrepared(Player& player);

// Also before that login.
bool IsPrepared(const Player& player);

}  // namespace server
