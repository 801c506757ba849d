#include "client/frame/module.h"
#include "client/map/badges/badges.h"

namespace client {

namespace {

void RegisterComponents(engine::Templates& templates) {
    templates.Attach<BadgeController>("BadgeController");
    templates.Attach<BadgeListener>("BadgeListener");
}

}  // namespace

Module BadgesModule() { return {.components = RegisterComponents}; }

}  // namespace client
