#include "client/frame/module.h"

namespace client {

Module GuideModule() { return {}; }

}  // namespace client
