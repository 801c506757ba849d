#pragma once

namespace server {

class Store;

// Puts into today's words what an older server has stored. Once, at the start.
void BringUpToDate(Store& store);

}  // namespace server
