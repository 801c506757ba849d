#include "client/app/options.h"

#include <stdexcept>

namespace client {

const char* const kHelp = R"(./play                          the game in a window
./play --picture FILE.png       saves what a player would see, at 720 x 1280; needs no display
       --after SECONDS          ... after so much time of the game (3)
       --server URL             plays on this server instead of one on this machine
)";

PlayOptions ReadOptions(const std::vector<std::string>& arguments) {
    PlayOptions options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        const auto value = [&]() -> const std::string& {
            if (++i == arguments.size()) throw std::invalid_argument(name + " needs a value; see ./play --help");
            return arguments[i];
        };
        if (name == "--help") options.help = true;
        else if (name == "--picture") options.picture = value();
        else if (name == "--after") options.after = std::stod(value());
        else if (name == "--server") options.game.server = value();
        else throw std::invalid_argument("unknown option " + name + "; see ./play --help");
    }
    return options;
}

}  // namespace client
