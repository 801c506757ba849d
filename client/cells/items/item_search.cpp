#include "client/cells/items/item_search.h"

#include "client/frame/thread_helper.h"
#include "client/net/data_controller.h"

namespace client {

void AsyncSearch(const std::string& query, int32_t maxCount, const std::string& searchId,
                 std::function<void(const ItemSearchResults&, const std::string& searchId)> results) {
    // The worker shares the designs, which may be replaced meanwhile.
    ThreadHelper::InvokeActionAsync([=, designs = DataController::Instance()->DesignsRecord()] {
        ItemSearchResults found = game::ZVItemDesign::Search(*designs, query, static_cast<size_t>(maxCount));
        ThreadHelper::SendToMainThread([=, found = std::move(found)] { results(found, searchId); });
    });
}

}  // namespace client
