#include "client/frame/module.h"

namespace client {

Module RewardsModule() { return {}; }

}  // namespace client
