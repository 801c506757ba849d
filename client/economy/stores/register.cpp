#include "client/frame/module.h"

namespace client {

Module StoresModule() { return {}; }

}  // namespace client
