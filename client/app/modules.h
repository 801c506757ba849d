#pragma once

#include "client/frame/module.h"

namespace client {

// All of the client, from its lowest floor up.
const std::vector<Module>& Modules();

}  // namespace client
