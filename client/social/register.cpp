#include "client/frame/module.h"

namespace client {

Module SocialModule() { return {}; }

}  // namespace client
