#include "server/subjects/property/furnishing.h"

#include <algorithm>
#include <array>
#include <limits>
#include <map>

#include "base/texts.h"
#include "design/designs.h"
#include "design/formulas/building_factors.h"
#include "design/tables/building_design.h"
#include "design/tables/item_design.h"
#include "model/division/division.h"
#include "model/rule_context.h"
#include "model/statements.h"
#include "model/user/user.h"

namespace server {

using namespace game;

namespace {

using Points = std::array<double, 7>;

struct Piece {
    Ref<const ZVItemDesign> design;
    int32_t space;
    Points points;
};

Piece PieceOf(const Ref<const ZVItemDesign>& design) {
    const ZVItemDesign& item = *design;
    return {design,
            std::max(item.itemSpace, 1),
            {double(item.luxury), double(item.comfort), double(item.technology), double(item.food),
             double(item.industry), double(item.entertainment), double(item.commerce)}};
}

Points PointsIn(const BuildingDesignFactorRequirement& least) {
    return {least.Luxury,   least.Comfort,       least.Technology, least.Food,
            least.Industry, least.Entertainment, least.Commerce};
}

Points Less(Points points, const Points& taken) {
    std::ranges::transform(points, taken, points.begin(), std::minus());
    return points;
}

// Finds pieces that together have enough points and take no more than so much space.
class Search {
public:
    explicit Search(const RuleContext& context) {
        for (const auto& design : context.GetDesigns().items.FindAll([](const ZVItemDesign& item) {
                 return item.CanPutInDivision() && item.HasDesignTag("storesellable");
             })) {
            const Piece& piece = pieces_.emplace_back(PieceOf(design));
            for (size_t i = 0; i < densest_.size(); ++i)
                densest_[i] = std::max(densest_[i], piece.points[i] / piece.space);
        }
    }

    std::optional<Furniture> Fill(int32_t space, const Points& missing) const {
        if (IsNothing(missing)) return Furniture();
        // What fills two small rooms fills a large one, for which trying all pieces would take long.
        std::array<Furniture, kSmallRoom + 1> small;
        std::vector<int32_t> firstPart(size_t(space) + 1);  // 0: cannot be filled
        for (int32_t part = 1; part <= space; ++part) {
            Points share = missing;
            for (double& points : share) points = points * part / space;
            int32_t& first = firstPart[size_t(part)];
            if (part <= kSmallRoom && Try(0, part, share, small[size_t(part)])) first = part;
            for (int32_t one = 1; one <= part / 2 && first == 0; ++one)
                if (firstPart[size_t(one)] && firstPart[size_t(part - one)]) first = one;
        }
        Furniture all;
        for (int32_t left = space; left > 0; left -= firstPart[size_t(left)]) {
            if (firstPart[size_t(left)] == 0) return {};
            std::ranges::copy(small[size_t(firstPart[size_t(left)])], std::back_inserter(all));
        }
        return all.empty() ? std::nullopt : std::optional(all);
    }

private:
    static constexpr int32_t kSmallRoom = 8;  // units of space

    static bool IsNothing(const Points& missing) {
        return std::ranges::all_of(missing, [](double points) { return points <= 0; });
    }

    bool Try(size_t first, int32_t space, const Points& missing, Furniture& chosen) const {
        if (IsNothing(missing)) return true;
        for (size_t i = 0; i < missing.size(); ++i)
            if (missing[i] > densest_[i] * space) return false;
        for (size_t i = first; i < pieces_.size(); ++i) {
            const Piece& piece = pieces_[i];
            if (piece.space > space || !Helps(piece, missing)) continue;
            chosen.push_back(piece.design);
            if (Try(i, space - piece.space, Less(missing, piece.points), chosen)) return true;
            chosen.pop_back();
        }
        return false;
    }

    static bool Helps(const Piece& piece, const Points& missing) {
        for (size_t i = 0; i < missing.size(); ++i)
            if (missing[i] > 0 && piece.points[i] > 0) return true;
        return false;
    }

    std::vector<Piece> pieces_;
    Points densest_{};  // for each unit of space
};

}  // namespace

std::optional<Furniture> FurnitureFor(const RuleContext& context, const ZVDivision& room,
                                      std::string_view requirement) {
    int32_t space = room.TotalSpace(context);
    Furniture named;  // one piece of each thing that the requirement asks for by name
    for (const std::string& statement : FindStatements(requirement, "count")) {
        const std::string body = StatementBody(statement, "count");
        const auto parts = Split(body, ":");
        if (parts.size() != 2 || parts[0] != "divisionitem") continue;
        const auto item = context.GetDesigns().items.FindById(parts[1]);
        if (!item || !item->HasDesignTag("storesellable")) return {};
        space -= PieceOf(named.emplace_back(item)).space;
    }
    const Points wanted = PointsIn(room.BaseRequirement(context, requirement));
    if (named.empty() && wanted == Points{}) return named;

    Points missing = wanted;
    if (const auto design = room.BuildingDesign(context)) {
        const Points needed = PointsIn(room.BaseRequirement(context, design->usageRequirementString));
        std::ranges::transform(wanted, needed, missing.begin(), std::ranges::max);
    }
    if (space < 0) return {};
    for (const auto& item : named) missing = Less(missing, PieceOf(item).points);
    auto rest = Search(context).Fill(space, missing);
    if (rest) std::ranges::copy(named, std::back_inserter(*rest));
    return rest;
}

Ref<ZVDivision> FurnishedFor(const RuleContext& context, const ZVDivision& room, std::string_view requirement,
                             const ZVUser& owner) {
    const Points wanted = PointsIn(room.BaseRequirement(context, requirement));
    const auto helpOf = [&](const Piece& piece) {  // for each unit of space
        if (requirement.find("divisionitem:" + piece.design->itemDesignId.str() + ')') != requirement.npos)
            return std::numeric_limits<double>::infinity();
        double points = 0;
        for (size_t i = 0; i < wanted.size(); ++i)
            if (wanted[i] > 0) points += piece.points[i];
        return points / piece.space;
    };
    std::multimap<double, std::pair<Piece, int64_t>, std::greater<>> pieces;
    for (const auto& [id, stack] : owner.userItems) {
        const auto design = stack->ItemDesign(context);
        if (!design || !design->CanPutInDivision()) continue;
        const Piece piece = PieceOf(design);
        if (const double help = helpOf(piece); help > 0) pieces.emplace(help, std::pair(piece, stack->count()));
    }

    const auto furnished = Clone(room);
    furnished->buildingItems = Empty;  // copies share their lists
    furnished->buildingItems.Edit() = room.buildingItems.Get();
    int32_t space = room.AvailableSpace(context);
    for (const auto& [help, stock] : pieces) {
        const auto& [piece, held] = stock;
        const auto count = int32_t(std::min<int64_t>(held, space / piece.space));
        if (count <= 0) continue;
        space -= count * piece.space;
        const auto& stack = furnished->buildingItems.Edit().emplace_back(std::make_shared<ZVUserItem>());
        stack->itemDesignId = piece.design->itemDesignId;
        stack->storedCount = count;
    }
    furnished->CalculateAttributes(context);
    return furnished;
}

}  // namespace server
