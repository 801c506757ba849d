#pragma once

#include <string>
#include <vector>

#include "client/app/options.h"

namespace client {

class Script;

// Runs the game to its end, as the command line says; returns the program's exit code.
int Run(const std::vector<std::string>& arguments);

// What the script asks for, unless the command line has other words.
PlayOptions OptionsOf(const Script& script, const std::vector<std::string>& arguments);

}  // namespace client
