// Everything that the server says once per start about the game's things and rules. A set is complete before anybody
// sees it and never changes afterwards; the next load brings a new set. Keep the Ref while working with its rows.
#pragma once

#include <functional>
#include <map>

#include "design/design_table.h"

namespace game {

struct CombineDetail;
struct RuleError;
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

using ErrorReport = std::function<void(const RuleError&)>;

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

    // What follows from the rows and is asked for often. Rules reach it through the rows' own functions.
    struct Derived {
        std::map<std::string, Rows<CombineDetail>, std::less<>> combineFormulas;        // by ingredient
        Rows<ZVItemDesign> robTruckItems;                                               // by id
        std::map<std::string, Dict<ZVImprovementDesign>, std::less<>> improvementSets;  // by building design
        Rows<ZVTenantEventDesign> generalEvents, otherEvents;
    } derived;

    // After filling the tables by hand, as tests do.
    void Derive(const ErrorReport& report = [](const RuleError&) {});
};

// Checks a set that has all its tables, and derives what follows from them. What design strings get wrong is reported;
// the set is whole all the same. Throws JsonError when a list or table holds null or the configuration is missing.
Ref<const Designs> Completed(Designs designs, const ErrorReport& report);

// From the server's answer.
template <class Answer> Ref<const Designs> MakeDesigns(const Answer& answer, const ErrorReport& report) {
    Designs designs;
    designs.config = answer.defaultConfig;
    designs.achievements = DesignTable(answer.achievementDesigns);
    designs.assets = DesignTable(answer.assetDesigns);
    designs.buildings = DesignTable(answer.buildingDesigns);
    designs.cosmetics = DesignTable(answer.cosmeticDesigns);
    designs.files = DesignTable(answer.fileDesigns);
    designs.improvements = DesignTable(answer.improvementDesigns);
    designs.items = DesignTable(answer.itemDesigns);
    designs.npcs = DesignTable(answer.npcDesigns);
    designs.research = DesignTable(answer.researchDesigns);
    designs.spirits = DesignTable(answer.spiritDesigns);
    designs.tags = DesignTable(answer.tagDesigns);
    designs.tasks = DesignTable(answer.taskDesigns);
    designs.tenants = DesignTable(answer.tenantDesigns);
    designs.tenantEvents = DesignTable(answer.tenantEventDesigns);
    designs.uberJobs = DesignTable(answer.uberJobDesigns);
    return Completed(std::move(designs), report);
}

// The same from the answer's JSON.
Ref<const Designs> ReadDesigns(std::string_view json, const ErrorReport& report);

// The answer's JSON from a folder with a file for each member, as in content/design. Throws JsonError when one is
// missing. Its dates are relative: "@day -1" is the midnight before today's, "@month 5" the fifth of this month.
std::string ReadDesignFolder(const std::string& folder, UtcTime today);

}  // namespace game
