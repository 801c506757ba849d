#pragma once

#include "client/app/options.h"

namespace client {

// Runs the game to its end; returns the program's exit code.
int Run(const PlayOptions& options);

}  // namespace client
