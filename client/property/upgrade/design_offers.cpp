#include "client/property/upgrade/design_offers.h"

#include <algorithm>

#include "client/frame/rules.h"
#include "client/net/current.h"
#include "design/config/default_config.h"
#include "design/config/player_defaults.h"
#include "design/designs.h"
#include "design/formulas/formulas.h"
#include "model/division/rebuild.h"
#include "model/user/user.h"
#include "model/user/user_items.h"

namespace client {

using namespace game;

namespace {

constexpr std::string_view kConglomerate = "conglomerate";

bool Meets(const ZVDivision& division, std::string_view requirement) {
    return requirement.empty() || division.IsMeetRequirement(Rules(), requirement, Rules().CurrentUser());
}

bool IsReady(const ZVDivision& division, const ZVBuildingDesign& design) {
    return Rules().CurrentUser()->HasEnoughResourceToUpgrade(Rules(), division, design) &&
           Meets(division, design.usageRequirementString);
}

// A member may not give up the last room that the conglomerate has with them.
bool IsConglomerateOnly(const ZVBuildingDesign& current) {
    return current.HasDesignTag(kConglomerate) && !Rules().CurrentUser()->conglomerateId.empty() &&
           ZVDivisionExtensions::BusinessTypeCount(Rules(), Rules().CurrentUserDivisions(), kConglomerate) <= 1;
}

bool IsOffered(const ZVDivision& division, const ZVBuildingDesign& current, const ZVBuildingDesign& design) {
    if (!Meets(division, design.visualRequirementString)) return false;
    if (design.level > current.level && design.level != 1 &&
        design.upgradeFromBuildingDesignId != current.buildingDesignId)
        return false;
    if (!IsReady(division, design)) return design.level == 1;
    const auto better = design.UpgradeDesign(Rules());  // offered in its place
    return !better || better->level > current.level || !IsReady(division, *better);
}

struct Selection {
    BuildingDesigns kept;
    BuildingDesignRef next;
};

Selection Select(const ZVDivision& division, const ZVBuildingDesign& current) {
    const auto& table = Rules().GetDesigns().buildings;
    const bool conglomerateOnly = IsConglomerateOnly(current);
    Selection selection;
    selection.kept = table.FindAll([&](const ZVBuildingDesign& design) {
        return (!conglomerateOnly || design.HasDesignTag(kConglomerate)) && IsOffered(division, current, design);
    });
    const auto follows = [&](const ZVBuildingDesign& design) {
        return design.upgradeFromBuildingDesignId == division.buildingDesignId;
    };
    const auto next = std::ranges::find_if(selection.kept, [&](const auto& design) { return follows(*design); });
    if (next != selection.kept.end()) selection.next = *next;
    else if (const auto others = table.FindAll(follows); !others.empty()) selection.next = others.front();
    return selection;
}

void MoveToEnd(BuildingDesigns& designs, const std::function<bool(const ZVBuildingDesign&)>& goes) {
    std::ranges::stable_partition(designs, [&](const auto& design) { return !goes(*design); });
}

void MoveUnmetToEnd(BuildingDesigns& designs, const ZVDivision& division) {
    MoveToEnd(designs, [&](const auto& design) { return !Meets(division, design.usageRequirementString); });
}

void PutInFront(BuildingDesigns& designs, const BuildingDesignRef& design) {
    if (!design) return;
    std::erase(designs, design);
    designs.insert(designs.begin(), design);
}

bool IsOwnedSingleton(const ZVBuildingDesign& design) {
    return design.HasDesignTag("singleton") &&
           std::ranges::any_of(Rules().CurrentUserDivisions(),
                               [&](const auto& room) { return room->buildingDesignId == design.buildingDesignId; });
}

void PutFirstTutorialDesignInFront(BuildingDesigns& designs) {
    if (const auto first = FirstTutorialDesign(); std::ranges::count(designs, first)) PutInFront(designs, first);
}

}  // namespace

BuildingDesigns DesignsForPager(const ZVDivision& division) {
    const auto own = division.BuildingDesign(Rules());
    if (!own) return {};
    auto [designs, next] = Select(division, *own);
    std::ranges::stable_sort(designs, std::greater(), [](const auto& design) { return design->rarityType; });
    MoveUnmetToEnd(designs, division);
    MoveToEnd(designs, IsOwnedSingleton);
    if (IsTutorialRunning()) {
        const BuildingDesigns fitting = TutorialDesignsForFurniture(division);
        fitting.empty() ? PutFirstTutorialDesignInFront(designs) : PutInFront(designs, fitting.back());
    }

    std::erase(designs, own);
    std::erase(designs, next);
    PutInFront(designs, division.divisionSubLevel < own->maxSubLevel || !next ? own : next);

    const auto vacant = ZVBuildingDesign::DefaultBuildingDesign(Rules());
    if (std::erase(designs, vacant) && own != vacant) designs.push_back(vacant);
    return designs;
}

BuildingDesigns DesignsForChooser(const ZVDivision& division) {
    const auto own = division.BuildingDesign(Rules());
    if (!own) return {};
    auto [designs, next] = Select(division, *own);
    std::erase(designs, own);
    std::erase(designs, ZVBuildingDesign::DefaultBuildingDesign(Rules()));
    MoveUnmetToEnd(designs, division);
    PutInFront(designs, next);
    if (IsTutorialRunning()) PutFirstTutorialDesignInFront(designs);
    return designs;
}

bool IsNextInChain(const ZVDivision& division, const ZVBuildingDesign& design) {
    const auto current = division.BuildingDesign(Rules());
    return current && current->level != design.level && design.upgradeFromBuildingDesignId == division.buildingDesignId;
}

Ref<ZVDivision> Rebuilt(const ZVDivision& division, const ZVBuildingDesign& design) {
    const auto room = Clone(division);
    Rebuild(Rules(), *room, design.buildingDesignId);
    room->BoostUpdate(Rules(), Rules().CurrentUserDivisions());
    return room;
}

Ref<CostRewardObject> DailyRentOf(const ZVDivision& division) {
    Ref<CostRewardObject> rent;
    Formulas::DailyRentalValueOf(Rules(), division, division.BuildingDesign(Rules()).get(), rent, 1);
    return rent ? rent : std::make_shared<CostRewardObject>();
}

BuildingDesignRef FirstTutorialDesign() {
    const auto& mappings = Rules().Config().userDefault->tutorialItemBuildingDesignMappings;
    return mappings.empty() ? nullptr : Rules().GetDesigns().buildings.FindById((*mappings.begin())->buildingDesignId);
}

BuildingDesigns TutorialDesignsForFurniture(const ZVDivision& division) {
    BuildingDesigns designs;
    if (division.buildingItems.empty()) return designs;
    for (const auto& mapping : Rules().Config().userDefault->tutorialItemBuildingDesignMappings)
        if (mapping->itemDesignId == (*division.buildingItems.begin())->itemDesignId)
            if (const auto design = Rules().GetDesigns().buildings.FindById(mapping->buildingDesignId))
                designs.push_back(design);
    return designs;
}

}  // namespace client
