#include "client/frame/module.h"

namespace client {

Module StoryModule() { return {}; }

}  // namespace client
