// A store on the map whose stock two players share.
#include <doctest/doctest.h>

#include "api/economy/item_service.h"
#include "api/property/playable_location_service.h"
#include "base/repeatable_run.h"
#include "client/app/script/scripted_player.h"
#include "client/economy/stores/shop_menu_panel.h"
#include "client/map/markers/marker_layer.h"
#include "tests/bare_player.h"

using namespace client;

TEST_CASE("what one player buys is gone from the shelf that another one sees") {
    server::TestFolder folder;
    base::RepeatableRun run{1, folder.path / "clock"};  // the offer stays
    server::TestServer server{folder, {PlayerFile("shopper"), PlayerFile("neighbour")}};
    ScriptedPlayer ann{{.server = server.Url(), .position = Position{51.175, 71.4392}, .isFast = true}};
    ann.Do("arrive on the map\ntap the marker of a grocery store\nwait for enterButtonBG\ntap enterButtonBG");
    ann.Do("wait for itemDesignName\nwait 1");
    server::BarePlayer bob{server};

    const auto& panel = *MenuPanelController::GetOpenMenuPanelOfType<ShopMenuPanel>();
    const auto& shelves = *panel.GetObject().FindInTree<ShopPanelInventoryController>().front();
    const StoreItemRef item = shelves.allCells.front()->Find<ShopItemCellController>()->StoreItem;
    const std::string purchase = "{'googlePlaceId':'" + shelves.myModel->googlePlaceId.str() +
                                 "','s2CellId':" + std::to_string(shelves.myModel->s2CellId) + ",'itemDesignId':'" +
                                 item->itemDesignId.str() + "','count':" + std::to_string(item->quantity) + '}';
    bob.Do(api::buyItemFromMapStore, purchase);
    ann.WaitUntil("the empty shelf", [&] { return item->quantity == 0; });
    ann.Do("wait for \"Sold Out\"");
    CHECK(bob.Try(api::buyItemFromMapStore, purchase)->status->info == "Sold Out");
}
