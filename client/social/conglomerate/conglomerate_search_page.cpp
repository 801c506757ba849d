#include "client/social/conglomerate/conglomerate_search_page.h"

#include "client/net/api_controller.h"
#include "client/social/conglomerate/conglomerate_icons.h"

using namespace engine;

namespace client {

void ConglomerateListCellController::Bind(Binder& binder) {
    EnhancedScrollCellController::Bind(binder);
    BIND(binder, conNameLabel, icon_);
}

void ConglomerateListCellController::UpdateUI() {
    conNameLabel->SetText(cellData->modelData->conglomerateName.str());
    if (loading_) loading_->Invalidate();
    loading_ = ShowConglomerateIcon(*icon_, cellData->modelData->iconAssetDesignId);
}

void SearchConglomeratePanelController::Bind(Binder& binder) {
    EnhancedScrollPanelController::Bind(binder);
    BIND(binder, searchInputField, &SearchConglomeratePanelController::SearchInputChanged);
}

void SearchConglomeratePanelController::SearchInputChanged() {
    constexpr std::size_t kShortest = 2;  // characters
    const std::string& text = searchInputField->Text();
    if (base::ToUtf16(text).size() < kShortest) return;
    if (waiting_) waiting_->Stop();
    waiting_ = Run(SearchSoon(text));
}

// An answer to an earlier search does not replace that of a later one.
Routine SearchConglomeratePanelController::SearchSoon(std::string text) {
    co_await Seconds(0.5);
    if (searching_) searching_->Invalidate();
    const ListHandler<game::ZVConglomerate> handler(*this, [this](const auto& found, const std::string&, bool, int) {
        data = found.Get();
        ReloadData();
    });
    searching_ = handler;
    APIController::Instance()->SearchConglomerate(text, handler);
}

void SearchConglomeratePanelController::CellClicked(Cell& cell) {
    if (ConglomerateClickedDelegate) ConglomerateClickedDelegate(cell.cellData->modelData);
}

}  // namespace client
