// The market and the auctions: what the practice server needs for an answer, without the line, and what the screens
// need without their pixels. All in CPU time.
#include <benchmark/benchmark.h>

#include "api/economy/market_service.h"
#include "api/property/property_auction_service.h"
#include "base/folders.h"
#include "base/testing/temp_folder.h"
#include "client/app/game.h"
#include "client/cells/items/sample_items.h"
#include "client/economy/market/item_market.h"
#include "client/economy/market/place_bid_panel.h"
#include "client/net/sample_data.h"
#include "design/designs.h"
#include "server/city/residents.h"
#include "server/subjects.h"

using namespace game;
using namespace std::chrono_literals;

namespace {

// A server with one player at home in Astana, and that many listings and a tenth as many auctions.
class Fair {
public:
    // The order matters: the operations and the player must exist before the login, and the copies
    // are modelled on what the store holds after it. With no listings the loop is skipped and the
    // store stays as the login left it.
    explicit Fair(int listings) {
        server::PrepareOperations(operations_, store_);
        server::Call call = MakeCall();
        session_ = std::make_shared<server::Session>();
        server::Device device;
        // The stored device and the session share key and user, so that the requests belong to the
        // player just created.
        device.deviceKeyHash = session_->deviceKeyHash = "device";
        device.userId = session_->userId = server::Player::Create(call);
        store_.Put(device);
        Ask(api::jwtLogin, kHere);
        // One transaction for all copies: 10,000 listings and 1,000 auctions make 11,000 records.
        server::Store::Transaction transaction(store_);
        for (int i = 0; i < listings; ++i) {
            // Both texts contain the end, so they have to change together with nextDate. The
            // second one is the item's design, a space and the end.
            Copy<server::Listing>(i, &server::Listing::marketSaleId, [&](server::Listing& one, const Text& end) {
                one.openUntil = end;
                one.kindOpenUntil = one.goods->itemDesignId.str() + ' ' + end.str();
            });
            // Zero passes this test too, so the auctions also get the call with number 0 that
            // loads their models.
            if (i % 10 == 0)
                Copy<server::Auction>(
                    i, &server::Auction::propertyAuctionId, [&](server::Auction& one, const Text& end) {
                        // Keeps everything up to the last space and replaces the rest: "KZ old"
                        // becomes "KZ " and the new end. Without a space rfind gives npos, npos +
                        // 1 is 0, and only the end remains.
                        one.countryUntil =
                            one.countryUntil.str().substr(0, one.countryUntil.str().rfind(' ') + 1) + end.str();
                    });
        }
        transaction.Commit();
    }

    // Hands the request straight to the operations, both as URL parameters and as body. Writing
    // the request and parsing the answer are part of the measured time. An unsuccessful answer
    // ends the program.
    template <class Operation>
    Ref<typename Operation::Response> Ask(const Operation& operation, const std::string& json) {
        typename Operation::Request request;
        ReadJson(request, json);
        server::Call call = MakeCall();
        const auto answer = operations_.Run(call, {.method = std::string(operation.method),
                                                   .path = std::string(operation.path),
                                                   .parameters = request.ToUrlParameters(),
                                                   .body = ToJson(request)});
        auto response = FromJson<typename Operation::Response>(answer.body);
        if (!response->IsSuccess()) std::abort();
        return response;
    }

    static constexpr const char* kHere = R"({"currentLocation":{"lat":51.1759,"lng":71.4386}})";
    // Noon on 10 May 2030, and it stands still unless a benchmark moves it. It is declared ahead
    // of designs_, whose initializer reads it.
    UtcTime now = std::chrono::sys_days(std::chrono::year(2030) / 5 / 10) + 12h;

private:
    // Made anew for each request, so a changed time takes effect with the next one.
    server::Call MakeCall() { return {store_, residents_, *designs_, now, session_}; }
    // Number 0 must come first: it loads the models from the store before any copy is put there,
    // and replaces those of an earlier Fair, which the static would otherwise keep.
    template <class T, class Change> void Copy(int number, Text T::* id, const Change& change) {
        static thread_local std::vector<Ref<T>> models;
        if (number == 0) models = store_.All<T>();
        // Cloned, so that the model stays as it is. With 30 models, number 31 copies model 1.
        const auto one = Clone(*models[static_cast<size_t>(number) % models.size()]);
        (*one).*id = "copy" + std::to_string(number);
        // Each copy gets an end of its own, a millisecond apart from midnight on: number 9,999
        // ends 9.999 seconds after it. As the clock stays at noon, no copy falls due during a
        // measurement.
        one->nextDate = now + 12h + std::chrono::milliseconds(number);
        change(*one, one->nextDate);
        store_.Put(*one);
    }

    // The folder comes before the store, which keeps its file in it and is closed first.
    TempFolder folder_;
    server::Store store_{folder_.path / "fair.db"};
    server::Residents residents_{base::FetchedFolder() / "tiles"};
    server::Operations operations_;
    Ref<const Designs> designs_ =
        ReadDesigns(ReadDesignFolder(base::ContentFolder() / "design", now), [](const auto&) {});
    Ref<server::Session> session_;
};

// Aim: 3 ms, merged into the client's store. The residents' thirty are the reference.
void MarketPage(benchmark::State& state) {
    Fair fair(static_cast<int>(state.range(0)));
    client::Game game{{}};
    for (auto _ : state) {
        const auto page = fair.Ask(api::searchMarketPlaceItem, R"({"FetchCount":20})");
        client::UseSampleData().NewDataReceived(page->marketPlaceItems);
    }
}
BENCHMARK(MarketPage)->Arg(0)->Arg(10'000)->Unit(benchmark::kMillisecond);

// The argument counts listings: 10,000 of them mean 1,000 additional auctions.
void AuctionPage(benchmark::State& state) {
    Fair fair(static_cast<int>(state.range(0)));
    for (auto _ : state) fair.Ask(api::searchAuction, R"({"FetchCount":6,"MaxArea":1000000})");
}
BENCHMARK(AuctionPage)->Arg(0)->Arg(10'000)->Unit(benchmark::kMillisecond);

// Aim: 1.5 ms with nothing due.
void HeartbeatAnswered(benchmark::State& state) {
    Fair fair(static_cast<int>(state.range(0)));
    for (auto _ : state) fair.Ask(api::heartBeat, R"({"location":{"lat":51.1759,"lng":71.4386}})");
}
BENCHMARK(HeartbeatAnswered)->Arg(0)->Arg(10'000)->Unit(benchmark::kMillisecond);

// Aim: 50 ms after thirty days away. The reference is a login after none.
void LoginAfterDays(benchmark::State& state) {
    Fair fair(0);
    for (auto _ : state) {
        // The days add up over the iterations: 20 times 30 days bring the clock to the end of
        // 2031. With 0 it does not move.
        fair.now += 24h * state.range(0);
        fair.Ask(api::jwtLogin, Fair::kHere);
    }
}
BENCHMARK(LoginAfterDays)->Arg(0)->Arg(30)->Iterations(20)->Unit(benchmark::kMillisecond);

constexpr double kFrame = 1.0 / 60;

// Up to its first frame. Aim: 5 ms.
void BidPanelOpens(benchmark::State& state) {
    client::Game game{{}};
    auto& data = client::UseSampleData();
    const auto auction = std::make_shared<ZVPropertyAuction>();
    auction->propertyAuctionId = "a";
    // An hour leaves room for the bids, which are a second apart: the last of 500 is 499 seconds
    // ahead, at a price of 4,990,000.
    auction->expiredDate = data.UtcNow() + 1h;
    for (int i = 0; i < state.range(0); ++i) {
        const auto& bid = auction->auctionHistory.Edit().emplace_back(std::make_shared<ZVAuctionHistory>());
        bid->userName = "Bidder " + std::to_string(i);
        bid->price = i * 10'000;
        bid->auctionDate = data.UtcNow() + std::chrono::seconds(i);
    }
    // A frame ahead of the loop, so the game's first one is not counted as the panel's.
    game.Step(kFrame);
    for (auto _ : state) {
        engine::Object& panel = *game.templates.Create("PlaceBidMenuPanel", game.screen.Root());
        panel.Find<client::PlaceBidMenuPanel>()->InitUI(auction);
        game.Step(kFrame);
        // Part of the measured time; without it the panels would pile up under the root.
        panel.Destroy();
    }
}
BENCHMARK(BidPanelOpens)->Arg(0)->Arg(500)->Unit(benchmark::kMillisecond);

// A frame of the whole game, in which the list moves by half a row or rests. Aim: 50 µs between the two.
void MarketFrame(benchmark::State& state) {
    client::Game game{{}};
    client::UseSampleItems();
    engine::Object& panel = *game.templates.Create("MarketMenuPanel", game.screen.Root());
    // Half a second of frames, so that the opening of the panel is over before the list is filled.
    for (int i = 0; i < 30; ++i) game.Step(kFrame);
    client::ItemMarketScrollPanelController::Listings listings;
    for (int i = 0; i < 10'000; ++i) {
        const auto& listing = listings.emplace_back(std::make_shared<ZVMarketPlaceItem>());
        listing->marketSaleId = std::to_string(i);
        listing->itemDesignId = i % 2 ? "sofa" : "crown";
        listing->currencyType = CurrencyType::Cash;
        listing->listedDate = client::UseSampleData().UtcNow();
    }
    auto& list = *panel.FindInTree<client::ItemMarketScrollPanelController>().at(0);
    list.SearchResults(&listings);
    double position = 0;
    for (auto _ : state) {
        list.scroller->SetPosition(position += static_cast<double>(state.range(0)));
        game.Step(kFrame);
        // Returns to the top before the list ends: in steps of 47, the 19,149th frame stands at
        // 900,003 and the next one at 47 again. With 0 the list rests at the top.
        if (position > 900'000) position = 0;
    }
}
BENCHMARK(MarketFrame)->Arg(0)->Arg(47)->Unit(benchmark::kMicrosecond);

}  // namespace
