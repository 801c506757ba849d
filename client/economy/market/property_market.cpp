#include "client/economy/market/property_market.h"

#include "client/cells/cost_reward_cells.h"
#include "client/cells/division_mini_profile.h"
#include "client/frame/open_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/countdown.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "client/property/room_texts.h"
#include "design/costs/cost_reward.h"
#include "model/user/user.h"

namespace client {

using namespace engine;
using namespace game;

using List = PropertyMarketScrollPanelController;

bool IsClosed(const ZVPropertyAuction& auction) { return auction.expiredDate.Time() < Rules().UtcNow(); }

std::string AddressOf(const ZVPropertyAuction& auction) {
    const auto& room = auction.roomCard;
    return Fill("{0}\n<b>Level {1}, Lot {2}</b>",
                TextBlock::Escape(Spaced(auction.DivisionReadableAddress(Rules()))),  // it comes from others
                room ? room->floor : 0, room ? room->roomNumber : 0);
}

// ---- The list

void List::Bind(Binder& binder) {
    EnhancedScrollPanelController::Bind(binder);
    BIND(binder, indicator, &List::LoadMore);
}

void List::OnStart() {
    EnhancedScrollPanelController::OnStart();
    dataFetchCount = FetchCount;
    indicator->ReloadPressedAction = [this] { StartSearch(); };
    StartSearch();
}

void List::RequestPage(Date from, std::function<void(const Auctions* page)> action) {
    if (page_) page_->Invalidate();  // an older answer must not replace a newer one
    page_ = {*this, [action](const game::List<ZVPropertyAuction>& page, const std::string&, bool success, int) {
                 Auctions auctions = page.Get();
                 std::erase(auctions, nullptr);
                 action(success ? &auctions : nullptr);
             }};
    const Text country = CurrentPlayer() ? CurrentPlayer()->country : Text();
    APIController::Instance()->SearchAuction(from, country, {}, 0, 0, {}, FetchCount, page_);
}

void List::StartSearch() {
    indicator->GetObject().SetActive(true);
    indicator->SetState(UpdatingIndicatorState::Loading);
    RestartPaging();
    RequestPage({}, [this](const Auctions* page) { SearchResults(page); });
}

void List::SearchResults(const Auctions* auctions) {
    if (!auctions) return indicator->SetState(UpdatingIndicatorState::Error);
    indicator->GetObject().SetActive(auctions->empty());
    if (auctions->empty()) indicator->SetState(UpdatingIndicatorState::EmptyData);
    UpdateList(*auctions);
}

void List::UpdateList(Auctions auctions) {
    _data = std::move(auctions);
    ReloadData(0);
}

void List::LoadMore() {
    if (_data.empty()) return;
    RequestPage(_data.back()->expiredDate, [this](const Auctions* page) {
        LoadMoreDataReceived(_data, page ? std::optional(*page) : std::nullopt);
    });
}

// ---- Its cell

void PropertyMarketCell::Bind(Binder& binder) {
    EnhancedScrollCellController::Bind(binder);
    BIND(binder, divisionMiniProfile, addressText, biddingStatusText, bidCostRewardCellController, bidCountText,
         expiredCountdown, sellerText, bidButton, closedStamp_, cashColor, gemsColor,
         &PropertyMarketCell::AuctionEndedEvent, &PropertyMarketCell::BidButtonClicked);
}

void PropertyMarketCell::UpdateUI() {
    _auction = cellData->modelData;
    _modelUpdateTracker.Cleanup();
    _modelUpdateTracker.AddTracker(_auction, [this] { UpdateUI(); });

    divisionMiniProfile->UpdateUI(*_auction);
    addressText->SetText(AddressOf(*_auction));
    bidCostRewardCellController->UpdateReward(CostRewardItem(_auction->currencyType, _auction->currentBidPrice));
    bidCountText->SetText(Fill("<color=#7bc5f6>{0}</color> bids", _auction->auctionHistory.size()));
    sellerText->SetText("<b>Seller:</b> " + TextBlock::Escape(_auction->sellerUserName.str()));
    expiredCountdown->SetDateTime(_auction->expiredDate.Time(), false, {}, "Auction Closed!");
    ShowState();
}

void PropertyMarketCell::ShowState() {
    const bool isClosed = IsClosed(*_auction), isSold = !_auction->currentWinnerUserId.empty();
    bidButton->GetObject().SetActive(!isClosed);
    closedStamp_->GetObject().SetActive(isClosed);
    closedStamp_->SetText(Translate(isSold ? "SOLD" : "NOT SOLD"));
    biddingStatusText->SetText(!isClosed ? "Current bid:" : isSold ? "Winning bid:" : "Passed in");
    bidCostRewardCellController->GetObject().SetActive(!isClosed || isSold);
    if (_auction->currencyType == CurrencyType::Gem) bidButton->SetKind(*gemsColor);
    if (_auction->currencyType == CurrencyType::Cash) bidButton->SetKind(*cashColor);
}

void PropertyMarketCell::BidButtonClicked() { OpenPanelFor("PlaceBidMenuPanel", _auction); }

}  // namespace client
