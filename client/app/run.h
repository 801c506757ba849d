#pragma once

#include <string>
#include <vector>

namespace client {

// Runs the game to its end, as the command line says; returns the program's exit code.
int Run(const std::vector<std::string>& arguments);

}  // namespace client
