// Pictures for a tenant's mood and kind, and how much of a tenant the player's research lets them see.
#pragma once

#include <string>

#include "model/enums.h"

namespace client {

struct TenantHappinessSpriteTable {
    static int Band(int32_t happiness);  // 0, furious, to 4, in love
    static std::string GetSpriteForTenantHappiness(int32_t happiness);
};

struct TenantTypeSpriteTable {
    static std::string GetSpriteForTenantType(game::TenantType type);
};

bool SeesTenantGifts();
bool SeesTenantHappiness();

}  // namespace client
