#include "client/frame/module.h"

namespace client {

Module AvatarModule() { return {}; }

}  // namespace client
