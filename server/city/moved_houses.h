#pragma once

namespace server {

class Residents;
class Store;

// A newer map may know a house by another id, as where it was mapped twice. Then its rooms move to the one that stands
// there now, so that whoever owns, rents or bids for one still finds it. Once for each map, at the start.
void MoveRoomsOfRenamedHouses(Store& store, Residents& residents);

}  // namespace server
