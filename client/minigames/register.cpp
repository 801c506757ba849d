#include "client/frame/module.h"

namespace client {

Module MinigamesModule() { return {}; }

}  // namespace client
