#include "client/property/sheet/tenant_button.h"

#include "client/cells/tenant_sprites.h"
#include "client/frame/rules.h"
#include "client/property/tenants/tenant_application_menu_panel.h"
#include "model/user/user_side_tables.h"

namespace client {

void TenantButton::Bind(engine::Binder& binder) {
    BIND(binder, buttonImage, profileImage, tenantName, noTenantContainer, tenantContainer, tenantEventIcon,
         tenantStarsPopulator, tenantEmotion, hasTenantButtonSprite, noTenantButtonSprite, &TenantButton::OnClick);
}

void TenantButton::UpdateUI(game::Ref<game::ZVDivision> shown) {
    division = std::move(shown);
    const auto tenantDesign = division->TenantDesign(Rules());
    noTenantContainer->SetActive(!tenantDesign);
    tenantContainer->SetActive(tenantDesign != nullptr);
    if (const auto* kind = tenantDesign ? hasTenantButtonSprite : noTenantButtonSprite) buttonImage->SetKind(*kind);
    if (!tenantDesign) return;

    ApplyImageOn(*profileImage, *tenantDesign, division.get());
    tenantName->SetText(NameOfTenant(*tenantDesign, division.get()));
    if (tenantStarsPopulator) tenantStarsPopulator->Populate(static_cast<int>(tenantDesign->rarityType));
    if (tenantEventIcon) tenantEventIcon->SetActive(division->HasTenantEvents(Rules()));
    if (!tenantEmotion) return;
    game::ZVUserTenant* tenants = SeesTenantHappiness() ? Rules().UserTenant() : nullptr;
    tenantEmotion->GetObject().SetActive(tenants);
    if (tenants)
        tenantEmotion->SetPicture(TenantHappinessSpriteTable::GetSpriteForTenantHappiness(
            tenants->FindByTenantDesignId(division->tenantDesignId)->happiness));
}

void TenantButton::OnClick() {
    if (division) TenantApplicationMenuPanel::OpenFor(division);
}

}  // namespace client
