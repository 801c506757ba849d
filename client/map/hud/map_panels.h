// The panels that things on the map open. Each is a ModelPanel of its record.
#pragma once

#include <string_view>

#include "base/record.h"

namespace game {
struct ZVPlayableLocation;
}

namespace client {

void OpenPlayableEnterPanel(base::Ref<game::ZVPlayableLocation> location);
void OpenShopPanel(base::Ref<game::ZVPlayableLocation> location);
void OpenATMPanel(base::Ref<game::ZVPlayableLocation> location);
void OpenClothingStorePanel(base::Ref<game::ZVPlayableLocation> location);
void OpenCustomiseCharacterPanel(base::Ref<game::ZVPlayableLocation> location);
void OpenSellItemPanel(std::string_view userItemId);  // without an item if the player has it no more

}  // namespace client
