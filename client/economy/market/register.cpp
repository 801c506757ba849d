#include "client/economy/market/item_market.h"
#include "client/economy/market/place_bid_panel.h"
#include "client/economy/market/property_market.h"
#include "client/economy/market/sell_item_details.h"
#include "client/frame/module.h"

namespace client {

void AddMarketSamples(Samples& samples);

namespace {

void RegisterComponents(engine::Templates& templates) {
    templates.Register<AuctionSoldPanel>("AuctionSoldPanel");
    templates.Register<BidHistoryCell>("BidHistoryCell");
    templates.Register<BidHistoryScrollPanelController>("BidHistoryScrollPanelController");
    templates.Register<ItemMarketCell>("ItemMarketCell");
    templates.Register<ItemMarketScrollPanelController>("ItemMarketScrollPanelController");
    templates.Register<MarketMenuPanel>("MarketMenuPanel");
    templates.Register<PlaceBidMenuPanel>("PlaceBidMenuPanel");
    templates.Register<PropertyMarketCell>("PropertyMarketCell");
    templates.Register<PropertyMarketScrollPanelController>("PropertyMarketScrollPanelController");
    templates.Register<SellItemDigiPadController>("SellItemDigiPadController");
    templates.Register<SellItemMenuPanel>("SellItemMenuPanel");
    templates.Attach<SellItemDetailsMenuPanelExtension>("SellItemDetailsMenuPanelExtension");
}

}  // namespace

Module MarketModule() { return {.components = RegisterComponents, .samples = {AddMarketSamples}}; }

}  // namespace client
