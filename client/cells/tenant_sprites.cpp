#include "client/cells/tenant_sprites.h"

#include "client/frame/rules.h"
#include "design/names/vocabulary.h"
#include "model/user/user.h"

namespace client {

using namespace game;

int TenantHappinessSpriteTable::Band(int32_t happiness) {
    return happiness <= -100 ? 0 : happiness <= -50 ? 1 : happiness < 50 ? 2 : happiness < 100 ? 3 : 4;
}

std::string TenantHappinessSpriteTable::GetSpriteForTenantHappiness(int32_t happiness) {
    constexpr const char* kFaces[] = {"😡", "🙁", "😐", "🙂", "😍"};
    return kFaces[Band(happiness)];
}

std::string TenantTypeSpriteTable::GetSpriteForTenantType(TenantType type) {
    switch (type) {
        case TenantType::Couple: return "couple";
        case TenantType::Family: return "child";
        case TenantType::Brother:
        case TenantType::Sister:
        case TenantType::Siblings: return "twoPeople";
        case TenantType::Group: return "manyPeople";
        case TenantType::Creature: return "paw";
        default: return "person";
    }
}

bool SeesTenantGifts() {
    return Rules().CurrentUser()->HasUnlockedResearch(Rules(), SpecialResearchDesignIds::ShowTenantGift);
}

bool SeesTenantHappiness() {
    return Rules().CurrentUser()->HasUnlockedResearch(Rules(), SpecialResearchDesignIds::ShowTenantHappiness);
}

}  // namespace client
