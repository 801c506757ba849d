#include "api/economy/market_service.h"
#include "api/property/property_auction_service.h"
#include "client/cells/items/sample_items.h"
#include "client/economy/market/item_market.h"
#include "client/economy/market/place_bid_panel.h"
#include "client/economy/market/sell_item_details.h"
#include "client/frame/widgets/stepper_bar.h"
#include "client/net/channels/message_manager.h"
#include "client/net/channels/pusher_manager.h"
#include "client/testing/session_stage.h"
#include "model/user/reservations.h"

using namespace engine;
using namespace client;
using namespace game;

namespace {

struct Fair : SessionStage {
    Fair() {
        UseSampleItems();
        Player().isEmailVerified = true;
        Player().quorId = "registered";
    }

    MarketListing Listing(int number, const Text& seller = "other") {
        auto listing = std::make_shared<ZVMarketPlaceItem>();
        listing->marketSaleId = std::to_string(number);
        listing->itemDesignId = "sofa";
        listing->sellerUserId = seller;
        listing->quantity = 1;
        listing->price = number;
        listing->currencyType = CurrencyType::Cash;
        listing->listedDate = data.UtcNow() - std::chrono::minutes(1000 - number);
        listing->expiredTime = listing->listedDate.Time() + std::chrono::hours(24);
        return listing;
    }
    // Twenty a page, the latest first, down to number 1.
    void OpenMarket(int newest) {
        server.On(api::searchMarketPlaceItem, [=, this](const auto& request, auto& answer) {
            const auto from = request.LastQueryMinExpiredDate;
            for (int i = newest; i > 0 && answer.marketPlaceItems.size() < 20; --i)
                if (const auto one = Listing(i); from.empty() || one->expiredTime.str() < from.str())
                    answer.marketPlaceItems.Edit().push_back(one);
        });
        OpenPanel("MarketMenuPanel");
        Frames(40);
        list = screen.Root().FindInTree<ItemMarketScrollPanelController>().at(0);
    }
    std::string Shown() const {
        const auto rows = list->GetData();
        return rows.empty() ? "" : rows.front()->marketSaleId.str() + '-' + rows.back()->marketSaleId.str();
    }
    Object* Panel() { return &MenuPanelController::GetVisibleMenuPanel()->GetObject(); }
    std::string TextOf(const char* name) { return Panel()->FindByName(name)->Find<TextWidget>()->Text(); }
    bool IsOn(const char* name) { return Panel()->FindByName(name)->GetRect()->interactable; }

    Handle<ItemMarketScrollPanelController> list;
};

}  // namespace

TEST_CASE_FIXTURE(Fair, "older offers come from above, and a lost page can be asked for again") {
    OpenMarket(30);
    CHECK(Shown() == "11-30");
    server.Fail(api::searchMarketPlaceItem);
    list->scroller->SetPosition(0);
    list->LoadMore();
    Frames(5);
    CHECK(Shown() == "11-30");
    AlertController::Instance().DismissAllAlerts();
    MenuPanelController::CloseAllMenuPanels(AnimationMode::Instant);
    Frames(5);
    OpenMarket(30);
    list->LoadMore();
    Frames(5);
    CHECK(Shown() == "1-30");
}

TEST_CASE_FIXTURE(Fair, "a new offer shows at once, unless the player looks for something") {
    OpenMarket(15);
    const auto bottom = [&] { return list->scroller->NormalPosition(); };
    CHECK(bottom() == doctest::Approx(1));
    list->scroller->SetPosition(list->scroller->Position() - 20);                      // the newest is still in sight
    for (int i = 0; i < 2; ++i) list->ItemMarketMessageReceivedDelegate(Listing(16));  // also known from a page
    Frames(1);
    CHECK(list->GetData().size() == 16);
    CHECK(bottom() == doctest::Approx(1));

    list->scroller->SetPosition(100);
    list->ItemMarketMessageReceivedDelegate(Listing(17));
    Frames(1);
    CHECK(list->scroller->Position() == doctest::Approx(100));

    PusherManager::Instance()->Reconnected.Raise();  // something may have been offered meanwhile
    list->ItemMarketMessageReceivedDelegate(Listing(18));
    Frames(5);
    CHECK(Shown() == "1-15");
}

TEST_CASE_FIXTURE(Fair, "what the inventory has no space for is not even offered for a price") {
    OpenMarket(1);
    Player().userAbility->inventoryCapacity = 0;
    screen.Root().FindInTree<ItemMarketCell>().at(0)->BuyButtonClicked();
    CHECK(Contains(AlertsShown(*this).back(), "Not enough space"));
}

TEST_CASE_FIXTURE(Fair, "a bid has to be high enough and in the purse, and needs a place for the room") {
    const auto auction = std::make_shared<ZVPropertyAuction>();
    auction->propertyAuctionId = "a";
    auction->sellerUserId = "other";
    auction->currencyType = CurrencyType::Cash;
    auction->expiredDate = data.UtcNow() + std::chrono::hours(1);
    const struct {
        int64_t current, cash, held, entered;
        const char *winner, *text;
        bool isAllowed;
    } cases[] = {
        {50'000, 90'000, 0, 60'000, "", "Enter 60,000 or more.", true},
        {50'000, 90'000, 0, 59'999, "", "at least 60,000 for", false},
        {50'000, 90'000, 0, 90'001, "", "to make this bid!", false},
        {50'000, 59'999, 0, 60'000, "", "to bid on this auction", false},
        {50'000, 59'999, 1, 60'000, "", "Enter 60,000 or more.", true},
        {50'000, 90'000, 0, 70'000, kSampleUserId, "the top bid currently!", false},
        {9223372036854775000, 90'000, 0, 90'000, "", "at least 9,223,372,036,854,775,807 for", false},
    };
    OpenPanelFor("PlaceBidMenuPanel", auction);
    Frames(40);
    auto& panel = *Panel()->Find<PlaceBidMenuPanel>();
    auto& pad = *Panel()->FindInTree<NumpadControl>().at(0);
    for (const auto& one : cases) {
        INFO(std::string(one.text));
        auction->currentBidPrice = one.current;
        auction->currentWinnerUserId = one.winner;
        SampleItem("cash")->storedCount = one.cash;
        const auto hold = std::make_shared<ZVReservedResource>();
        hold->propertyAuctionId = "a";
        hold->amount = one.held;
        Player().reservedResources = {hold};
        pad.SetValue(one.entered);
        panel.InputValueChanged();
        CHECK(Contains(TextOf("infoText"), one.text));
        CHECK(IsOn("confirmKey") == one.isAllowed);
    }

    auction->currentWinnerUserId = "";
    for (const auto& [others, text] : {std::pair{5, "Reached Building Capacity"}, {10, "cannot bid for more"}}) {
        Player().reservedResources.Edit().resize(1 + others, std::make_shared<ZVReservedResource>());
        panel.InputValueChanged();
        CHECK(Contains(TextOf("infoText"), text));
        CHECK_FALSE(IsOn("confirmKey"));
    }
}

TEST_CASE_FIXTURE(Fair, "an auction asks for what this player has to pay, when it opens and after each bid") {
    Player().country = "Kazakhstan";
    const auto auction = std::make_shared<ZVPropertyAuction>();
    auction->propertyAuctionId = "a";
    auction->currencyType = CurrencyType::Cash;
    auction->expiredDate = data.UtcNow() + std::chrono::hours(1);
    auction->currentBidPrice = 50'000;
    server.On(api::searchAuction, [&](const auto& request, auto& answer) {
        if (request.LastQueryMinExpiredDate.Time() <= auction->expiredDate.Time()) return;
        answer.propertyAuctions.Edit().push_back(Clone(*auction));
        answer.propertyAuctions.Get().back()->currentBidPrice = 90'000;  // with the duty for the own rooms
    });
    const auto hear = [&](int64_t price) {
        AuctionUpdateMessage bid;
        bid.propertyAuction = Clone(*auction);
        bid.propertyAuction->currentBidPrice = price;
        MessageManager::Instance()->auctionMessageReceivedDelegate.Raise(bid);
    };
    OpenPanelFor("PlaceBidMenuPanel", auction);
    Frames(40);
    CHECK(auction->currentBidPrice == 90'000);
    CHECK(Panel()->FindInTree<NumpadControl>().at(0)->GetValue() == 100'000);
    hear(60'000);
    Frames(10);
    CHECK(auction->currentBidPrice == 90'000);

    PusherManager::Instance()->Reconnected.Raise();
    server.replies.clear();
    hear(120'000);  // overtakes the answer
    Frames(10);
    CHECK(auction->currentBidPrice == 120'000);
}

TEST_CASE_FIXTURE(Fair, "an offer is called listed only when it is, and markup in a name stays text") {
    const auto list = [&] {
        OpenPanelFor("SellItemDetailsPanel", SampleItem("sofa", 4));
        Frames(40);
        Panel()->Find<SellItemDetailsMenuPanelExtension>()->ConfirmPressed();
        Frames(40);
        const auto alerts = AlertsShown(*this);
        AlertController::Instance().DismissAllAlerts();
        Frames(40);
        return alerts.size() == 1 ? alerts[0] : "";
    };
    server.Refuse(api::putItemOnSale, "Nobody can pay this price.");
    CHECK(Contains(list(), "Nobody can pay this price."));
    server.Accept(api::putItemOnSale);
    CHECK(Contains(list(), "Item listed!"));

    const auto auction = std::make_shared<ZVPropertyAuction>();
    auction->sellerUserName = "<b>Bea";
    auction->expiredDate = data.UtcNow() + std::chrono::hours(1);
    Object& cell = *templates.Create("PropertyMarketCell", screen.Root());
    auto row = std::make_shared<PropertyMarketCell::CellData>();
    row->modelData = auction;
    cell.Find<PropertyMarketCell>()->SetData(row);
    CHECK(cell.FindByName("sellerText")->Find<Label>()->Text() == "<b>Seller:</b> " + TextBlock::Escape("<b>Bea"));
}

TEST_CASE_FIXTURE(Fair, "the recommended price is for all pieces, until the player types another") {
    OpenPanelFor("SellItemDetailsPanel", SampleItem("sofa", 4));
    Frames(40);
    auto& pad = *Panel()->FindInTree<NumpadControl>().at(0);
    auto& count = *Panel()->FindInTree<StepperBar>().at(0);
    const int64_t one = pad.GetValue();
    REQUIRE(one > 0);
    count.AddButtonOnClick();
    CHECK(pad.GetValue() == 2 * one);
    pad.SetValue(7);
    count.AddButtonOnClick();
    CHECK(pad.GetValue() == 7);
}

TEST_CASE_FIXTURE(Fair, "the plain pad takes up to twice the player's money, and sells one piece") {
    SampleItem("cash")->storedCount = 1'000'000'000;
    SampleItem("savings", 500'000'000);
    OpenPanelFor("SellItemMenuPanel", SampleItem("sofa", 4));
    Frames(40);
    auto& pad = *Panel()->FindInTree<SellItemDigiPadController>().at(0);
    for (int i = 0; i < 30; ++i) pad.KeyboardButtonClicked(8);
    CHECK(TextOf("displayText") == "3000000000");
    pad.KeyboardButtonClicked(9);
    pad.KeyboardButtonClicked(11);
    CHECK(server.Count(api::putItemOnSale) == 0);
    for (const int key : {6, 10}) pad.KeyboardButtonClicked(key);
    pad.KeyboardButtonClicked(11);
    CHECK(
        Contains(server.requests.back().body, R"("quantity":1,"expiredInHours":24,"currencyType":1,"totalPrice":70)"));
}
