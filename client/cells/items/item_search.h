#pragma once

#include <functional>
#include <string>
#include <vector>

#include "design/tables/item_design.h"

namespace client {

using ItemSearchResults = std::vector<game::Ref<const game::ZVItemDesign>>;

// Looks for tradable items by their names on a worker thread, the closest names first. `results` gets them on the main
// thread together with the id, by which the caller knows an answer that is no longer wanted.
void AsyncSearch(const std::string& query, int32_t maxCount, const std::string& searchId,
                 std::function<void(const ItemSearchResults&, const std::string& searchId)> results);

}  // namespace client
