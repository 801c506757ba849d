#include "client/frame/module.h"

namespace client {

Module MarketModule() { return {}; }

}  // namespace client
