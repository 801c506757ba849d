#include "client/social/friends/user_search_menu_panel.h"

#include "client/social/friends/follow_list.h"

namespace client {

void UserSearchMenuPanel::Bind(engine::Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, followScrollPanelController, inputField, &UserSearchMenuPanel::SearchButtonPressed);
}

void UserSearchMenuPanel::SearchButtonPressed() {
    followScrollPanelController->PopulateWithSearchQuery(inputField->Text());
}

}  // namespace client
