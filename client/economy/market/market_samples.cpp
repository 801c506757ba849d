#include "client/app/samples.h"
#include "client/cells/items/sample_items.h"
#include "client/economy/market/item_market.h"
#include "client/economy/market/place_bid_panel.h"
#include "client/economy/market/sell_item_details.h"
#include "client/frame/widgets/tabs.h"
#include "client/net/sample_data.h"
#include "client/property/sample_building.h"

namespace client {

using namespace engine;
using namespace game;
using namespace std::chrono_literals;

namespace {

std::vector<MarketListing> Listings(const SampleTexts& texts) {
    const struct {
        const char* item;
        int32_t quantity;
        int64_t price;
        std::chrono::minutes age;
        PurchaseState state = PurchaseState::None;
        bool isOwn = false;
        CurrencyType currency = CurrencyType::Cash;
    } offers[] = {
        {"brick", 3, 1560, 1400min},
        {"crown", 1, 198'000, 620min, PurchaseState::Sold},
        {"noodlebar", 1, 5850, 190min},
        {"moneytree", 1, 60, 75min, PurchaseState::None, false, CurrencyType::Gem},
        {"sofa", 2, 7200, 12min, PurchaseState::None, true},
        {"grandpiano", 1, 46'400, 3min, PurchaseState::PurchaseProcessing},
    };
    const UtcTime now = UseSampleData().UtcNow();
    std::vector<MarketListing> listings;
    for (const auto& offer : offers) {
        const auto& listing = listings.emplace_back(std::make_shared<ZVMarketPlaceItem>());
        listing->marketSaleId = offer.item;
        listing->itemDesignId = offer.item;
        listing->quantity = offer.quantity;
        listing->price = offer.price;
        listing->currencyType = offer.currency;
        listing->sellerUserId = offer.isOwn ? kSampleUserId : "other";
        listing->sellerUsername = texts.person;
        listing->listedDate = now - offer.age;
        listing->expiredTime = now - offer.age + 24h;
        listing->purchaseState = offer.state;
    }
    return listings;
}

AuctionRef Auction(const SampleTexts& texts, std::chrono::minutes left, int bids, const char* design = "familyflat",
                   CurrencyType currency = CurrencyType::Cash) {
    const SampleBuilding house("t t t t", texts);
    const auto room = house.Room(3, 1);
    auto auction = std::make_shared<ZVPropertyAuction>();
    auction->propertyAuctionId = "auction" + std::to_string(left.count());
    auction->sellerUserId = "other";
    auction->sellerUserName = texts.person;
    auction->currencyType = currency;
    auction->currentBidPrice = 84'500 + 10'000 * bids;
    auction->divisionBuildingDesignId = design;
    auction->area = room->Area();
    auction->roomCard = room->roomCard;
    auction->placeAddress = room->address;
    auction->placeName = room->placeName;
    auction->expiredDate = house.data.UtcNow() + left;
    for (int i = 1; i <= bids; ++i) {
        const auto& bid = auction->auctionHistory.Edit().emplace_back(std::make_shared<ZVAuctionHistory>());
        bid->userId = auction->currentWinnerUserId = "bidder";
        bid->userName = auction->currentWinnerUserName = i % 2 ? texts.person : "Olzhas";
        bid->price = 84'500 + 10'000 * i;
        bid->auctionDate = house.data.UtcNow() - std::chrono::minutes(60 - i);
    }
    return auction;
}

// The lists ask the server as they start, so the sample comes after that.
template <class List, class Rows> void AddMarket(Samples& samples, const std::string& name, int tab, Rows rowsOf) {
    samples.Add("MarketMenuPanel " + name, [=](MarketMenuPanel& panel, const SampleTexts& texts) {
        UseSampleItems();
        ShowWithoutScene(panel);
        panel.Run(
            After(0.3, [=, &panel] { panel.GetObject().FindInTree<BaseTabPanelController>()[0]->TabPressed(tab); }));
        panel.Run(After(0.6, [=, &panel] {
            const auto rows = rowsOf(texts);
            panel.GetObject().FindInTree<List>(true)[0]->SearchResults(&rows);
        }));
    });
}

void AddBid(Samples& samples, const std::string& name, std::chrono::minutes left, int bids, const char* seller,
            const char* winner) {
    samples.Add("PlaceBidMenuPanel " + name, [=](PlaceBidMenuPanel& panel, const SampleTexts& texts) {
        const auto auction = Auction(texts, left, bids);
        auction->sellerUserId = seller;
        if (*winner) auction->currentWinnerUserId = winner;
        ShowWithoutScene(panel);
        panel.InitUI(auction);
    });
}

}  // namespace

void AddMarketSamples(Samples& samples) {
    AddMarket<ItemMarketScrollPanelController>(samples, "items", 0, Listings);
    AddMarket<ItemMarketScrollPanelController>(samples, "nothing", 0,
                                               [](const SampleTexts&) { return std::vector<MarketListing>(); });
    AddMarket<PropertyMarketScrollPanelController>(samples, "rooms", 1, [](const SampleTexts& texts) {
        return std::vector{Auction(texts, 1340min, 3), Auction(texts, 44min, 0, "house1", CurrencyType::Gem),
                           Auction(texts, -20min, 2, "apartment1"), Auction(texts, -90min, 0)};
    });
    AddBid(samples, "open", 95min, 4, "other", "");
    AddBid(samples, "without bids", 95min, 0, "other", "");
    AddBid(samples, "my own", 95min, 1, kSampleUserId, "");
    AddBid(samples, "won", -5min, 5, "other", kSampleUserId);
    const auto show = [](Object& parent, const char* name) {
        UseSampleItems();
        Object& panel = *parent.GetRect()->GetScreen().templates.Create(name, parent);
        panel.Find<ModelPanel<ZVUserItem>>()->InitPanel(SampleItem("sofa", 4));
        Animator::Of(panel).Play("instant");
    };
    for (const char* name : {"SellItemDetailsPanel", "SellItemMenuPanel"})
        samples.Add(name, [=](Object& parent, const SampleTexts&) { show(parent, name); });
}

}  // namespace client
