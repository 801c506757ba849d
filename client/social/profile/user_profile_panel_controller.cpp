#include "client/social/profile/user_profile_panel_controller.h"

#include "client/net/current.h"
#include "client/net/data_controller.h"
#include "model/user/user.h"

namespace client {

void UserProfilePanelController::Bind(engine::Binder& binder) {
    BaseScrollPanelController::Bind(binder);
    BIND(binder, &UserProfilePanelController::CloseButtonClicked);
}

void UserProfilePanelController::OnEnable() {
    dataSource = this;
    ReloadData(0);
}

std::vector<base::Ref<game::ZVUserItem>> UserProfilePanelController::GetData(BaseScrollPanelController&) {
    const game::ZVUser* player = CurrentPlayer();
    return player ? player->GetUserInventoryItems(*DataController::Instance())
                  : std::vector<base::Ref<game::ZVUserItem>>();
}

}  // namespace client
