// Everything that the server says once per start about the game's things and rules. A set is complete before anybody
// sees it and never changes afterwards; the next load brings a new set. Keep the Ref while working with its rows.
#pragma once

#include "design/design_table.h"

namespace game {

struct ZVAchievementDesign;
struct ZVAssetDesign;
struct ZVBuildingDesign;
struct ZVCosmeticDesign;
struct ZVDefaultConfig;
struct ZVFileDesign;
struct ZVImprovementDesign;
struct ZVItemDesign;
struct ZVNpcDesign;
struct ZVResearchDesign;
struct ZVSpiritDesign;
struct ZVTagDesign;
struct ZVTaskDesign;
struct ZVTenantDesign;
struct ZVTenantEventDesign;
struct ZVUberJobDesign;

struct Designs {
    Ref<const ZVDefaultConfig> config;  // never null
    DesignTable<ZVAchievementDesign> achievements;
    DesignTable<ZVAssetDesign> assets;
    DesignTable<ZVBuildingDesign> buildings;
    DesignTable<ZVCosmeticDesign> cosmetics;
    DesignTable<ZVFileDesign> files;
    DesignTable<ZVImprovementDesign> improvements;
    DesignTable<ZVItemDesign> items;
    DesignTable<ZVNpcDesign> npcs;
    DesignTable<ZVResearchDesign> research;
    DesignTable<ZVSpiritDesign> spirits;
    DesignTable<ZVTagDesign> tags;
    DesignTable<ZVTaskDesign> tasks;
    DesignTable<ZVTenantDesign> tenants;
    DesignTable<ZVTenantEventDesign> tenantEvents;
    DesignTable<ZVUberJobDesign> uberJobs;
};

}  // namespace game
