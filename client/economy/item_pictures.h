#pragma once

#include <string>

#include "design/cost_reward.h"

namespace client {

/// What an Image shows for an asset of the design tables; empty when there is none.
std::string PictureOfAsset(std::string_view assetDesignId);

/// What an Image shows for an item or currency. Some look richer the more there are.
std::string PictureOf(const game::CostRewardItem& item);

}  // namespace client
