#include "api/property/division_service.h"
#include "client/app/script/sight.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/open_panel.h"
#include "client/map/city/map_controller.h"
#include "client/property/quick_list/quick_list_panel.h"
#include "client/testing/map_stage.h"
#include "model/division/division.h"
#include "model/map/place.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

using namespace client;
using namespace engine;

TEST_CASE_FIXTURE(MapStage, "the quick list has each building once, sorts, and survives a building that is busy") {
    auto& panel = *OpenPanel<AssetQuickListPanel>("AssetQuickListMenuPanel");
    Wait(0.5);
    const auto& rows = panel.ScrollviewController().GetData();
    std::set<std::string> ids;
    for (const QuickListEntry& row : rows) ids.insert(row->place->PlaceId);
    CHECK(ids.size() == rows.size());
    REQUIRE(rows.size() > 100);

    const auto price = [](const QuickListEntry& row) { return row->Price; };
    CHECK((std::ranges::is_sorted(rows, {}, price) && rows.front()->Price > 0));
    panel.DistanceSortClicked();
    CHECK(std::ranges::is_sorted(rows, {}, [](const QuickListEntry& row) { return row->DistanceFromUser; }));
    panel.DistanceSortClicked();
    CHECK(std::ranges::is_sorted(rows, std::greater(), price));
    panel.CostSortClicked();
    CHECK(std::ranges::is_sorted(rows, {}, price));

    auto& cell = *panel.GetObject().FindInTree<AssetQuickScrollCellController>().at(0);
    const auto buyWith = [&](int64_t cash) {
        data.CurrentUser()->GetUserItemByItemDesignId("cash")->storedCount = cash;
        AlertController::Instance().HideAllAlerts();
        Wait(0.5);
        cell.BuyClicked();
    };
    buyWith(cell.Data()->Price - 1);
    Wait(0.5);
    CHECK(LookFor(screen, "\"Not enough cash\"").object);

    server.Refuse(api::explorePlace, "Not now.");
    for (int attempt = 1; attempt <= 2; ++attempt) {
        buyWith(cell.Data()->Price);
        cell.BuyClicked();
        Wait(0.5);
        CHECK(server.Count(api::explorePlace) == attempt);
        CHECK(LookFor(screen, "\"Current selected place is busy at the moment. Please try again!\"").object);
        AlertController::Instance().HideAllAlerts();
        CHECK(MenuPanelController::GetVisibleMenuPanel() == &panel);
    }
}

TEST_CASE_FIXTURE(MapStage, "a building that is sold out, or in which the player has a room, is not on offer") {
    const auto pieces = Controller().mapController->AllPlaceComponents();
    ZVPlaceComponent& piece = *pieces.front();
    const auto isOnOffer = [&] {
        return std::ranges::count(AssetQuickListPanel::FilterZVPlaceComponentsData(), Handle(piece)) > 0;
    };
    const auto place = std::make_shared<game::ZVPlace>();
    place->googlePlaceId = piece.PlaceId;
    place->buildingDesignId = "apartment1";
    place->floorCount = place->divisionPerFloor = 1;
    data.NewDataReceived(place);
    piece.TryAssignSelfZVPlaceId();
    CHECK(isOnOffer());

    piece.ZVPlace()->soldRooms.Edit().push_back(std::make_shared<game::ZVRoomCard>());
    CHECK_FALSE(isOnOffer());
    piece.ZVPlace()->floorCount = 2;
    CHECK(isOnOffer());

    const auto room = std::make_shared<game::ZVDivision>();
    room->divisionId = "room";
    room->googlePlaceId = piece.PlaceId;
    room->ownerId = data.CurrentUser()->userId;
    data.NewDataReceived(room);
    CHECK_FALSE(isOnOffer());
}
