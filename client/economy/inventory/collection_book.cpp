#include "client/economy/inventory/collection_book.h"

#include "client/cells/collection/collection_list.h"
#include "client/frame/feature_manager.h"
#include "client/frame/text/translate.h"

namespace client {

using namespace engine;

void CollectionPanelController::Bind(Binder& binder) { BIND(binder, comingSoonContainer_, contentContainer_); }

void CollectionPanelController::OnEnable() {
    comingSoonContainer_->SetActive(!FeatureManager::EnableCollectionPage);
    contentContainer_->SetActive(FeatureManager::EnableCollectionPage);
}

void CollectionTabPanelController::Bind(Binder& binder) {
    BaseTabPanelController::Bind(binder);
    BIND(binder, layoutGroup_);
}

void CollectionTabPanelController::OnCreate() {
    for (const auto& button : tabButtons) {
        CollectionSubTypeTabCell& cell = *button->GetObject().FindInTree<CollectionSubTypeTabCell>(true).at(0);
        cell.tabPressedDelegate.Connect(*this, [this] { UpdateUILayout(); });
        cell.UpdateCountText(GetCountNumByIndex(static_cast<int>(tabCells_.size())));
        tabCells_.emplace_back(cell);
    }
}

std::string CollectionTabPanelController::GetCountNumByIndex(int index) {
    const game::Designs& designs = Rules().GetDesigns();
    const std::size_t totals[] = {designs.items.AllDesigns().size(), designs.buildings.AllDesigns().size(),
                                  designs.tenants.AllDesigns().size(), designs.cosmetics.AllDesigns().size()};
    if (index < 0 || index >= std::ssize(totals)) return "--/--";
    return Fill("{0}/{1}", CollectedCount(static_cast<CollectionKind>(index)), totals[index]);
}

void CollectionTabPanelController::ChangeTab(int index) {
    BaseTabPanelController::ChangeTab(index);
    for (int tab = 0; tab < std::ssize(tabCells_); ++tab) tabCells_[tab]->UpdateHighlightStatus(tab == SelectedTab());
}

}  // namespace client
