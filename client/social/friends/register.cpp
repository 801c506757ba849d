#include "client/frame/module.h"
#include "client/social/friends/follow_list.h"
#include "client/social/friends/user_search_menu_panel.h"

namespace client {

void AddFriendsSamples(Samples& samples);

namespace {

void RegisterComponents(engine::Templates& templates) {
    templates.Register<FollowCellController>("FollowCellController");
    templates.Register<FollowScrollPanelController>("FollowScrollPanelController");
    templates.Register<UserSearchMenuPanel>("UserSearchMenuPanel");
}

}  // namespace

Module FriendsModule() { return {.components = RegisterComponents, .samples = {AddFriendsSamples}}; }

}  // namespace client
