// Where the game finds what it reads at run time.
#pragma once

#include <filesystem>

namespace base {

// The checkout or installation that the running program belongs to.
const std::filesystem::path& HomeFolder();

// Where the running program lies; its sister programs lie there, too.
const std::filesystem::path& ProgramFolder();

// Panels, theme, design tables, languages: content/, or what GAME_CONTENT names. ./test has a copy there, which nobody
// edits while the tests run.
const std::filesystem::path& ContentFolder();

// What set-up brings along from packages: fonts/, tiles/.
inline std::filesystem::path FetchedFolder() { return HomeFolder() / "fetched"; }

}  // namespace base
