// Things for the made-up player of samples and tests.
#pragma once

#include "model/user/user_items.h"

namespace client {

// Some of every kind and rarity, most of them seen before. A second call changes nothing.
void UseSampleItems();
// The player's stack of that design, with `count` pieces from now on if that is given.
game::Ref<game::ZVUserItem> SampleItem(const std::string& itemDesignId, std::optional<int64_t> count = {});

}  // namespace client
