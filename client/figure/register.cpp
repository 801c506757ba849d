#include "client/frame/module.h"

namespace client {

Module FigureModule() { return {}; }

}  // namespace client
