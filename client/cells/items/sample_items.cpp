#include "client/cells/items/sample_items.h"

#include "client/net/sample_data.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

namespace client {

game::Ref<game::ZVUserItem> SampleItem(const std::string& itemDesignId, std::optional<int64_t> count) {
    game::ZVUser& player = *UseSampleData().CurrentUser();
    if (count) {
        const auto stack = std::make_shared<game::ZVUserItem>();
        stack->userItemId = "stack-" + itemDesignId;
        stack->itemDesignId = itemDesignId;
        stack->storedCount = *count;
        player.NewUserItemDataReceieve(game::List<game::ZVUserItem>{stack});
    }
    return player.GetUserItemByItemDesignId(itemDesignId);
}

void UseSampleItems() {
    constexpr std::pair<const char*, int> kStacks[] = {
        {"crown", 1},   {"diamond", 2}, {"grandpiano", 1}, {"pizzaoven", 1},       {"mirror", 3},        {"sofa", 2},
        {"laptop", 1},  {"guitar", 4},  {"ribbonbox", 2},  {"blueprintmuseum", 1}, {"trainedpigeon", 3}, {"magpie", 1},
        {"beanbag", 7}, {"plank", 12},  {"bike", 1},       {"toaster", 5},         {"apple", 3}};
    if (SampleItem(kStacks[0].first)) return;
    game::ZVUserUnlock& unlocks = *UseSampleData().ItemDesignUnlocked();
    for (int index = 0; const auto& [id, count] : kStacks) {
        SampleItem(id, count);
        unlocks.unlockDesignIds.Edit().push_back(id);
        if (index++ % 5 != 2) unlocks.checkedDesignIds.Edit().push_back(id);
    }
}

}  // namespace client
