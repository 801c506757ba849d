#include "server/subjects/property/furnishing.h"

#include <algorithm>
#include <array>

#include "design/designs.h"
#include "design/formulas/building_factors.h"
#include "design/tables/building_design.h"
#include "design/tables/item_design.h"
#include "model/division/division.h"
#include "model/rule_context.h"

namespace server {

using namespace game;

namespace {

// In units of space. All that wishes and designs ask for fits into larger rooms, for which the search would take long.
constexpr int32_t kSmallRoom = 6;

using Points = std::array<double, 7>;

struct Piece {
    int32_t space;
    Points points;
};

std::vector<Piece> AllFurniture(const RuleContext& context) {
    std::vector<Piece> pieces;
    for (const auto& item :
         context.GetDesigns().items.FindAll([](const ZVItemDesign& design) { return design.CanPutInDivision(); }))
        pieces.push_back({std::max(item->itemSpace, 1),
                          {double(item->luxury), double(item->comfort), double(item->technology), double(item->food),
                           double(item->industry), double(item->entertainment), double(item->commerce)}});
    return pieces;
}

bool IsHelpful(const Piece& piece, const Points& missing) {
    for (size_t i = 0; i < missing.size(); ++i)
        if (missing[i] > 0 && piece.points[i] > 0) return true;
    return false;
}

bool Fits(const std::vector<Piece>& pieces, size_t first, int32_t space, const Points& missing) {
    if (std::ranges::all_of(missing, [](double points) { return points <= 0; })) return true;
    for (size_t i = first; i < pieces.size(); ++i) {
        if (pieces[i].space > space || !IsHelpful(pieces[i], missing)) continue;
        Points left = missing;
        for (size_t k = 0; k < left.size(); ++k) left[k] -= pieces[i].points[k];
        if (Fits(pieces, i, space - pieces[i].space, left)) return true;
    }
    return false;
}

}  // namespace

bool CanBeFurnishedFor(const RuleContext& context, const ZVDivision& room, std::string_view requirement) {
    const int32_t space = room.TotalSpace(context);
    const auto design = room.BuildingDesign(context);
    if (space > kSmallRoom || !design) return true;
    std::string all(requirement);
    if (!design->usageRequirementString.empty()) all += "&&" + design->usageRequirementString.str();
    const auto least = room.BaseRequirement(context, all);
    return Fits(AllFurniture(context), 0, space,
                {least.Luxury, least.Comfort, least.Technology, least.Food, least.Industry, least.Entertainment,
                 least.Commerce});
}

}  // namespace server
