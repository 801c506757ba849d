#include "server/subjects.h"

namespace server {

void PrepareOperations(Operations& operations, Store& store) {
    Places::Prepare(store);
    store.Index<Session>("userId");
    store.Index<Presence>("region");
    for (const auto add : {AddAccountOperations, AddLoginOperations, AddProfileOperations, AddAchievementOperations,
                           AddRegionOperations, AddDropOperations, AddPropertyOperations, AddRentOperations,
                           AddTenantOperations, AddDeliveryOperations, AddResearchOperations, AddTutorialOperations})
        add(operations);
}

}  // namespace server
