#include "client/social/conglomerate/conglomerate_icons.h"

#include "client/frame/rules.h"
#include "design/designs.h"

using namespace engine;

namespace client {

AssetHandler ShowConglomerateIcon(Image& image, std::string_view assetDesignId) {
    return AssetBundlerLoader::Show(image, Rules().GetDesigns().assets.FindById(assetDesignId));
}

void ConglomerateIconCell::Bind(Binder& binder) {
    BaseScrollCellController::Bind(binder);
    BIND(binder, iconImage);
}

void ConglomerateIconCell::UpdateCell(const base::Text& assetDesignId, int) {
    UpdateCell(Rules().GetDesigns().assets.FindById(assetDesignId));
}

void ConglomerateIconCell::UpdateCell(const base::Ref<const game::ZVAssetDesign>& design) {
    CellAssetDesign = design;
    if (loading_) loading_->Invalidate();
    loading_ = AssetBundlerLoader::Show(*iconImage, CellAssetDesign);
}

void ConglomerateIconScrollController::Bind(Binder& binder) {
    BaseScrollPanelController::Bind(binder);
    BIND(binder, selectionHighlight);
}

void ConglomerateIconScrollController::UpdateIcons(const base::List<base::Text>& assetDesignIds) {
    data = assetDesignIds.Get();
    ReloadData();
}

void ConglomerateIconScrollController::CellClicked(BaseScrollCellController& cell) {
    SelectedAssetDesign = static_cast<ConglomerateIconCell&>(cell).CellAssetDesign;
    selectionHighlight->SetActive(true);
    selectionHighlight->SetParent(*contentContainer);  // in front of the cells
    selectionHighlight->GetRect()->SetLocalPosition(cell.GetRect().LocalPosition());
}

}  // namespace client
