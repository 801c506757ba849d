#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace client {

struct Position {
    double latitude = 51.1759, longitude = 71.4386;  // where the city's data are best
};

struct WindowSize {
    int width = 720, height = 1280;  // pixels
};

// What the command line asks for; `./play --help` prints it.
struct PlayOptions {
    std::filesystem::path data;        // empty: the player's own folder in a window, else one that goes with the run
    std::string server;                // without a closing slash; empty: a practice server of our own
    double speed = 1;                  // of that server's game time
    std::filesystem::path map;         // an OpenStreetMap extract to take into the data folder
    std::optional<Position> position;  // none: in the middle of that map, else in Astana
    std::filesystem::path route;       // a recorded track to follow instead
    // What that server begins the new accounts of this game and of a second one as. Empty: as anybody's in a window,
    // else as the settled player's.
    std::filesystem::path player, secondPlayer;
    std::map<std::string, std::string> switches;  // remote values

    std::filesystem::path script;
    std::string picture;  // file to save what the player sees, without a display
    double after = -1;    // seconds of the game before that; below 0: not given
    WindowSize size;
    bool hasRoughEdges = false;
    bool isFast = false;
    bool isSecondGame = false;          // another game's script has started this one
    std::optional<std::uint32_t> seed;  // of a run that goes the same way each time
    bool help = false;
};

// These throw std::invalid_argument with words for the one who typed it.
PlayOptions ReadOptions(const std::vector<std::string>& arguments);
double ReadNumber(const std::string& text);
Position ReadPosition(const std::string& text);             // "51.1759,71.4386"
WindowSize ReadSize(const std::string& text);               // "1920x1080"
std::filesystem::path PlayerFile(const std::string& name);  // of tests/players, unless it ends in ".json"

extern const char* const kHelp;

}  // namespace client
