#include "client/map/hud/map_panels.h"

#include "client/frame/audio/sound_manager.h"
#include "client/frame/open_panel.h"
#include "client/net/current.h"
#include "model/user/user.h"

namespace client {

using Location = base::Ref<game::ZVPlayableLocation>;

void OpenPlayableEnterPanel(Location location) {
    OpenPanelFor("PlayableLocationEnterPanel", location);
    SoundManager::PlayShopEntranceSound();
}

void OpenShopPanel(Location location) { OpenPanelFor("ConvenienceStorePanel", location); }
void OpenATMPanel(Location location) { OpenPanelFor("ATMMenuPanel", location); }
void OpenClothingStorePanel(Location location) { OpenPanelFor("ClothingStorePanel", location); }
void OpenCustomiseCharacterPanel(Location location) { OpenPanelFor("CustomiseCharacterPanel", location); }

void OpenSellItemPanel(std::string_view userItemId) {
    const game::ZVUser* player = CurrentPlayer();
    OpenPanelFor("SellItemMenuPanel", player ? player->GetUserItemByIUserItemId(userItemId) : nullptr);
}

}  // namespace client
