#include <doctest/doctest.h>

#include "api/economy/item_service.h"
#include "api/messages.h"
#include "api/property/playable_location_service.h"
#include "client/economy/stores/atm_menu_panel.h"
#include "client/economy/stores/shop_menu_panel.h"
#include "client/frame/open_panel.h"
#include "client/net/channels/message_manager.h"
#include "client/net/channels/pusher_manager.h"
#include "client/testing/session_stage.h"
#include "design/tables/item_design.h"
#include "model/user/user_items.h"

using namespace client;
using engine::Label;

namespace {

struct StoreStage : SessionStage {
    StoreStage() {
        server.On(api::queryStoreDetail, [](const auto&, auto& answer) {
            answer.playableStore = std::make_shared<game::ZVPlayableStore>();
            for (const auto& [id, cost] : {std::pair{"plank", "cash=350"}, {"diamond", "gem=1"}}) {
                const auto item = std::make_shared<game::ZVStoreItem>();
                item->itemDesignId = id;
                item->costString = cost;
                item->quantity = 2;
                answer.playableStore->sellingItems.Edit().push_back(item);
            }
        });
        location->googlePlaceId = "corner";
    }

    void Open(const char* panel) {
        OpenPanelFor(panel, location);
        Frames(30);
    }
    void Give(const char* id, int64_t count) {
        const auto stack = std::make_shared<game::ZVUserItem>();
        stack->userItemId = stack->itemDesignId = id;
        stack->storedCount = count;
        Player().NewUserItemDataReceieve(game::List<game::ZVUserItem>{stack});
    }
    // What stands on the button, and whether it can be pressed.
    std::string Price(int cell) {
        const engine::Object& object = Cell(cell).GetObject();
        const bool isOn = Named<engine::Button>(object, "buyButton").GetRect().interactable;
        return Named<Label>(object, "priceText").Text() + (isOn ? "" : " off");
    }
    void Buy(int cell) { Named<engine::Button>(Cell(cell).GetObject(), "buyButton").clicked.Raise(); }
    void TellStock(const char* place, int32_t count) {
        game::ConvenienceStoreItemCountUpdateMessage message;
        message.googlePlaceId = place;
        message.itemDesignId = "plank";
        message.updatedCount = count;
        MessageManager::Instance()->convenienceStoreMessageReceivedDelegate.Raise(message);
        Frames(20);
    }
    ShopItemCellController& Cell(int index) { return *screen.Root().FindInTree<ShopItemCellController>().at(index); }
    template <class T> static T& Named(const engine::Object& parent, const std::string& name) {
        for (T* found : parent.FindInTree<T>())
            if (found->GetObject().name == name) return *found;
        throw std::runtime_error("no " + name);
    }

    base::Ref<game::ZVPlayableLocation> location = std::make_shared<game::ZVPlayableLocation>();
};

}  // namespace

TEST_CASE_FIXTURE(StoreStage, "a store follows its stock, and asks nobody who may not buy") {
    Give("cash", 100);
    Open("ConvenienceStorePanel");
    REQUIRE(Price(0) == "350");
    TellStock("elsewhere", 0);
    CHECK(Price(0) == "350");
    TellStock("corner", 0);
    CHECK(Price(0) == "Sold Out off");
    TellStock("corner", 1);
    CHECK(Price(0) == "350");

    Buy(0);  // too dear
    Buy(1);  // for members
    CHECK(AlertsShown(*this).size() == 2);
    CHECK(server.Count(api::buyItemFromMapStore) == 0);
    AlertController::Instance().DismissAllAlerts();

    Give("cash", 1000);  // since the price was drawn
    Buy(0);
    Buy(0);
    CHECK(server.Count(api::buyItemFromMapStore) == 1);
    CHECK(Price(0) == "350 off");
}

TEST_CASE_FIXTURE(StoreStage, "a refused purchase frees the button, an answer brings the stock") {
    Give("cash", 1000);
    Open("ConvenienceStorePanel");
    server.Refuse(api::buyItemFromMapStore, "Somebody was quicker.");
    Buy(0);
    Frames(5);
    CHECK(Price(0) == "350");
    server.On(api::buyItemFromMapStore, [](const auto& request, auto& answer) {
        answer.storeItem = std::make_shared<game::ZVStoreItem>();
        answer.storeItem->itemDesignId = request.itemDesignId;
        answer.storeItem->costString = "cash=350";
    });
    Buy(0);
    Frames(5);
    CHECK(Price(0) == "Sold Out off");
}

TEST_CASE_FIXTURE(StoreStage, "details stay while the line is mended, and go with the offer that they belong to") {
    const auto details = [&] { return screen.Root().FindInTree<ConvenienceStoreDetailsPanelExtension>().size(); };
    const auto mendLine = [&] {
        PusherManager::Instance()->Reconnected.Raise();
        Frames(60);
    };
    Open("ConvenienceStorePanel");
    Cell(0).itemDetailedClicked();
    mendLine();
    CHECK(details() == 1);
    server.On(api::queryStoreDetail, [this](const auto&, auto& answer) {
        answer.playableStore = std::make_shared<game::ZVPlayableStore>();
        answer.playableStore->expiredDate = data.UtcNow();
    });
    mendLine();
    CHECK(details() == 0);
}

TEST_CASE_FIXTURE(StoreStage, "the bank shows a move at once, takes it back on a refusal, and praises only a success") {
    Give("cash", 1000);
    Give("savings", 1);
    const auto deposit = [&](int64_t amount) {
        Open("ATMMenuPanel");
        screen.Root().FindInTree<ATMMenuPanel>().at(0)->DepositButtonClicked();
        auto& pad = *screen.Root().FindInTree<ATMNumpadInputController>().at(0);
        pad.numpadControl->SetValue(amount);
        pad.ConfirmBtClicked();
    };
    deposit(5000);  // no more than there is
    CHECK(std::pair(Player().Cash(), Player().Savings()) == std::pair<int64_t, int64_t>(0, 1001));
    CHECK_FALSE(MenuPanelController::IsMenuPanelOpen());
    CHECK(AlertsShown(*this).empty());
    api.AbortAll();
    Frames(60);

    server.Refuse(api::bankOperation, "The bank is closed.");
    deposit(400);
    Frames(5);
    CHECK(std::pair(Player().Cash(), Player().Savings()) == std::pair<int64_t, int64_t>(1000, 1));
    CHECK(AlertsShown(*this).at(0).find("Successful") == std::string::npos);

    Player().userItems.Edit().erase("savings");
    deposit(400);
    Frames(5);
    CHECK(Player().Cash() == 1000);
}
