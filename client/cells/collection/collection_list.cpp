#include "client/cells/collection/collection_list.h"

#include "client/cells/item_pictures.h"
#include "design/designs.h"
#include "model/division/tenants.h"
#include "model/user/user_side_tables.h"

namespace client {

using namespace engine;

namespace {

const game::ZVUserUnlock* UnlocksOf(CollectionKind kind) {
    switch (kind) {
        case CollectionKind::Item: return Rules().ItemDesignUnlocked();
        case CollectionKind::BuildingDesign: return Rules().BuildingDesignUnlocked();
        default: return Rules().CosmeticDesignUnlocked();
    }
}

// Merely looking at an applicant makes an entry, with nothing in it but the id.
bool HasBeenTenant(const game::Ref<game::ZVSingleUserTenant>& entry) {
    return entry && (entry->happiness != 0 || !entry->livedInDivision.empty() || !entry->leavingDate.empty());
}

}  // namespace

bool IsCollected(CollectionKind kind, const game::Text& designId) {
    if (kind == CollectionKind::Tenant) {
        const auto* entry = Rules().UserTenant() ? Rules().UserTenant()->tenants.Find(designId) : nullptr;
        return entry && HasBeenTenant(*entry);
    }
    const game::ZVUserUnlock* unlocks = UnlocksOf(kind);
    return unlocks && std::ranges::count(unlocks->unlockDesignIds, designId);
}

std::size_t CollectedCount(CollectionKind kind) {
    if (kind != CollectionKind::Tenant) return UnlocksOf(kind) ? UnlocksOf(kind)->unlockDesignIds.size() : 0;
    std::size_t count = 0;
    if (const game::ZVUserTenant* record = Rules().UserTenant())
        for (const auto& [id, entry] : record->tenants) count += HasBeenTenant(entry);
    return count;
}

void CollectionCell::Bind(Binder& binder) { BIND(binder, coverContainer_, coverColorImg_, bgColorImg_, unlockIcon_); }

void CollectionCell::UpdateCell(const game::Ref<const game::ZVItemDesign>& design, int) {
    Show(CollectionKind::Item, design->itemDesignId, design->ZvIconAssetDesign(Rules()));
}

void CollectionCell::UpdateCell(const game::Ref<const game::ZVBuildingDesign>& design, int) {
    Show(CollectionKind::BuildingDesign, design->buildingDesignId, design->IconImageDesign(Rules()));
}

void CollectionCell::UpdateCell(const game::Ref<const game::ZVTenantDesign>& design, int) {
    Show(CollectionKind::Tenant, design->tenantDesignId, design->ZvIconAssetDesign(Rules()));
}

void CollectionCell::UpdateCell(const game::Ref<const game::ZVCosmeticDesign>& design, int) {
    Show(CollectionKind::Cosmetic, design->cosmeticDesignId, design->IconAssetDesign(Rules()));
}

void CollectionCell::Show(CollectionKind kind, const game::Text& designId,
                          const game::Ref<const game::ZVAssetDesign>& icon) {
    ShowIcon(*unlockIcon_, icon);
    const Colour colour = ZVColor::GetCollectionColor(kind);
    bgColorImg_->SetColour(colour);
    coverColorImg_->SetColour(colour);
    GetObject().name = "Collection" + designId.str();
    coverContainer_->SetActive(!IsCollected(kind, designId));
}

}  // namespace client
