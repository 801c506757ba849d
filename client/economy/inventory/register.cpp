#include "client/frame/module.h"

namespace client {

Module InventoryModule() { return {}; }

}  // namespace client
