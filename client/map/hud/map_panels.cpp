#include "client/map/hud/map_panels.h"

#include "client/frame/audio/sound_manager.h"
#include "client/frame/model_panel.h"
#include "client/map/hud/hud_session.h"

namespace client {

using Location = base::Ref<game::ZVPlayableLocation>;

void OpenPlayableEnterPanel(Location location) {
    OpenMenuPanelFor("PlayableLocationEnterPanel", location);
    SoundManager::PlayShopEntranceSound();
}

void OpenShopPanel(Location location) { OpenMenuPanelFor("ConvenienceStorePanel", location); }
void OpenATMPanel(Location location) { OpenMenuPanelFor("ATMMenuPanel", location); }
void OpenClothingStorePanel(Location location) { OpenMenuPanelFor("ClothingStorePanel", location); }
void OpenCustomiseCharacterPanel(Location location) { OpenMenuPanelFor("CustomiseCharacterPanel", location); }

void OpenSellItemPanel(std::string_view userItemId) {
    const game::ZVUser* player = CurrentPlayer();
    OpenMenuPanelFor("SellItemMenuPanel", player ? player->GetUserItemByIUserItemId(userItemId) : nullptr);
}

}  // namespace client
