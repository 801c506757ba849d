#include "client/avatar/stores/outfit_lists.h"

#include "client/frame/rules.h"
#include "client/net/api_controller.h"
#include "client/net/current.h"
#include "design/designs.h"
#include "model/lists.h"
#include "model/user/look_parts.h"
#include "model/user/user.h"
#include "model/user/user_side_tables.h"

using namespace engine;
using namespace game;

namespace client {

namespace {

std::string WornId(CosmeticType type, SubCosmeticType subType = {}) {
    const LookPart* part = FindLookPart(type, subType);
    return part && CurrentPlayer() ? ((*CurrentPlayer()->GetUserLookConfig()).*part->field).str() : "";
}

}  // namespace

StoreCosmetic OwnedCosmetic(const Text& cosmeticDesignId) {
    const auto cosmetic = std::make_shared<ZVStoreCosmetic>();
    cosmetic->cosmeticDesignId = cosmeticDesignId;
    return cosmetic;
}

// ---- The cell

void OutfitCellController::Bind(Binder& binder) {
    ChoiceCell::Bind(binder);
    BIND(binder, iconImage, cosmeticName, cosmeticNameContainer, vipContainer, locker, _costRewardCellController);
}

void OutfitCellController::UpdateCell(const StoreCosmetic& cosmetic, int) {
    _zvStoreCosmetic = cosmetic;
    GetObject().name = cosmetic->cosmeticDesignId.str();
    const auto design = cosmetic->zvCosmeticDesign(Rules());
    cosmeticName->SetText(design ? Translate(design->cosmeticName) : "");
    vipContainer->SetActive(design && design->IsVipOnly());
    if (loadingIcon_) loadingIcon_->Invalidate();
    if (design) loadingIcon_ = AssetBundlerLoader::Show(*iconImage, design->IconAssetDesign(Rules()));
    ShowCost(!cosmetic->costString.empty());
    InteractCell();
}

void OutfitCellController::InteractCell() {
    ChoiceCell::InteractCell();
    cosmeticNameContainer->SetActive(!interactable);
}

void OutfitCellController::ShowCost(bool isSelling) {
    _costRewardCellController->GetObject().SetActive(isSelling);
    locker->SetActive(isSelling);
    if (isSelling) _costRewardCellController->UpdateRewards(_zvStoreCosmetic->Cost(Rules())->allItems);
}

// ---- What both lists do

void OutfitList::Bind(Binder& binder) {
    ChoiceList::Bind(binder);
    BIND(binder, updatingIndicator);
}

void OutfitList::OnStart() {
    if (updatingIndicator) updatingIndicator->SetActive(!isFilled_);
}

std::vector<StoreCosmetic> OutfitList::Entries(Rows<ZVCosmeticDesign> owned, const CosmeticRef& inAnyCase) {
    if (inAnyCase && !std::ranges::count(owned, inAnyCase)) owned.push_back(inAnyCase);
    std::vector<StoreCosmetic> entries;
    for (const auto& design : owned) entries.push_back(OwnedCosmetic(design->cosmeticDesignId));
    return entries;
}

void OutfitList::Show(const std::vector<Ref<ZVStoreCosmetic>>& offer, const std::vector<StoreCosmetic>& owned) {
    isFilled_ = true;
    if (updatingIndicator) updatingIndicator->SetActive(false);
    const ZVUserUnlock* unlocked = Rules().CosmeticDesignUnlocked();
    _data.clear();
    for (const auto& cosmetic : offer) {
        const Text& id = cosmetic->cosmeticDesignId;
        const bool isHis = std::ranges::any_of(owned, [&](const auto& own) { return own->cosmeticDesignId == id; });
        if (!isHis && !(unlocked && Contains(unlocked->unlockDesignIds, id))) _data.push_back(cosmetic);
    }
    _data.insert(_data.end(), owned.begin(), owned.end());
    if (GetObject().IsActiveInTree()) ReloadData();  // a hidden list makes its cells when it is shown
}

void OutfitList::ReloadData(float position) {
    ChoiceList::ReloadData(position);
    MarkSelected();
}

void OutfitList::MarkSelected() {
    MarkWhere([this](const auto& cell) { return cell._zvStoreCosmetic->cosmeticDesignId == selectedCosmeticId; });
}

// ---- The list of a store's tab

void CosmeticStoreScrollPanelController::Bind(Binder& binder) {
    OutfitList::Bind(binder);
    BIND(binder, CosmeticType, subCosmeticType);
}

void CosmeticStoreScrollPanelController::OnEnable() {
    if (!_data.empty()) ReloadData();
}

CosmeticRef CosmeticStoreScrollPanelController::GetCurrentCosmetic() const {
    return CurrentPlayer() ? Rules().GetDesigns().cosmetics.FindById(WornId(CosmeticType, subCosmeticType)) : nullptr;
}

std::vector<StoreCosmetic> CosmeticStoreScrollPanelController::GetOwnedOutfit() const {
    return Entries(CosmeticType == game::CosmeticType::Makeup
                       ? ZVCosmeticDesign::findAllOwnedSubDesignsByType(Rules(), CosmeticType, subCosmeticType)
                       : ZVCosmeticDesign::findAllOwnedDesignsByType(Rules(), CosmeticType),
                   GetCurrentCosmetic());
}

void CosmeticStoreScrollPanelController::GetStoreData(const ZVPlayableStore& store) {
    Show(CosmeticType == game::CosmeticType::Makeup
             ? store.FindStoreCosmeticsBySubType(Rules(), CosmeticType, subCosmeticType)
             : store.FindStoreCosmeticsByType(Rules(), CosmeticType),
         GetOwnedOutfit());
}

void CosmeticStoreScrollPanelController::ResetScrollPanel() {
    selectedCosmeticId = WornId(CosmeticType, subCosmeticType);
    MarkSelected();
}

void CosmeticStoreScrollPanelController::Chosen(const OutfitCellController& cell) {
    selectedCosmeticId = cell._zvStoreCosmetic->cosmeticDesignId.str();
    changeCosmeticDesignDelegate.Raise(cell._zvStoreCosmetic, subCosmeticType);
}

// ---- The list that asks by itself

void OutfitScrollPanelController::Bind(Binder& binder) {
    OutfitList::Bind(binder);
    BIND(binder, cosmeticType);
}

std::string OutfitScrollPanelController::GetDefaultOutfit() const {
    return cosmeticType == CosmeticType::HairStyle ? "" : WornId(cosmeticType);
}

std::vector<StoreCosmetic> OutfitScrollPanelController::GetOwnedOutfit() const {
    return Entries(ZVCosmeticDesign::findAllOwnedDesignsByType(Rules(), cosmeticType),
                   ZVCosmeticDesign::GetDefaultCosmeticDesigns(Rules(), CurrentPlayer()->genderType)[cosmeticType]);
}

void OutfitScrollPanelController::GetStoreData() {
    if (!_myModel || !CurrentPlayer()) return;
    const auto show = [this](Ref<ZVPlayableStore> store, std::string, bool success, int) {
        if (success && store) ShowStore(*store);
    };
    APIController::Instance()->QueryDressingStore(_myModel->googlePlaceId.str(), _myModel->s2CellId, {*this, show});
}

void OutfitScrollPanelController::ShowStore(const ZVPlayableStore& store) {
    Show(store.FindStoreCosmeticsByType(Rules(), cosmeticType), GetOwnedOutfit());
}

void OutfitScrollPanelController::Chosen(const OutfitCellController& cell) {
    selectedCosmeticId = cell._zvStoreCosmetic->cosmeticDesignId.str();
    changeOutfitDelegate.Raise(cell._zvStoreCosmetic);
}

}  // namespace client
